// Building blocks of the lobby's coroutines: server requests, and opening windows. Code after one of these calls runs
// only on success; on failure the player sees an error and the whole task ends.
//
//   const auto detail = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, account);
//   co_await ShowWindow<UIUserInfo>("USER_WINDOW", detail.data());
#pragma once

#include "app/login_helpers.h"
#include "engine/ui/pointers.h"
#include "lobby/chest_reveal.h"
#include "net/client/account_cache.h"
#include "net/client/c_network_manager.h"
#include "net/client/numbered_attempt.h"
#include "ui/windows/window_manager.h"

#include <type_traits>

// Retries until the server answers, reconnecting silently unless that fails too. The caller handles a refusal.
template <class Operation, class... Params>
RoutineOf<Operation> RequestAnswer(Operation (*request)(Params...), std::type_identity_t<std::decay_t<Params>>... with)
{
    if (WLClientAssistant::IsLoginPending())
        co_await WLClientAssistant::Reconnect(WLClient::ErrorCode::DISCONNECTED);
    while (true) {
        Operation operation = request(with...);
        co_await operation;
        if (!operation.isLostConnection())
            co_return operation;
        co_await WLClientAssistant::Reconnect(operation.error());
    }
}

// Reconnects if needed and refetches the player's records.
Routine FetchRecords(WLClient::ErrorCode lastError);

// The same for a request that spends or grants something: it takes effect once, wherever the link breaks. If only the
// answer was lost, the server sends it again, with the rewards that belong to it.
//
// This one is for a button that counts quick taps, such as "Give", and for what the game asks by itself.
template <class Operation, class... Params>
RoutineOf<Operation> RequestAnswerOnceForTaps(Operation (*request)(Params...),
                                              std::type_identity_t<std::decay_t<Params>>... with)
{
    const std::int64_t number = WLClient::NumberedAttempt::NewNumber();
    const auto send = [&] {
        const WLClient::NumberedAttempt attempt(number);
        return request(with...);
    };
    if (WLClientAssistant::IsLoginPending())
        co_await FetchRecords(WLClient::ErrorCode::DISCONNECTED);
    KSGameTools::AccountCache(true);
    while (true) {
        Operation operation = send();
        co_await operation;
        if (!operation.isLostConnection())
            co_return operation;
        co_await FetchRecords(operation.error()); // Stored answers carry none.
    }
}
// For all others, a double-click is one tap.
template <class Operation, class... Params>
RoutineOf<Operation> RequestAnswerOnce(Operation (*request)(Params...),
                                       std::type_identity_t<std::decay_t<Params>>... with)
{
    Operation operation = co_await RequestAnswerOnceForTaps(request, std::move(with)...);
    World::Current().Get<Pointers>().ReplacePressed(); // The button may have another price now, or another row.
    co_return operation;
}

// Doesn't wait for the player to close it.
void ShowRequestError(ClientErrors request);

// The same two, but a refusal is shown and ends the task.
template <class Operation, class... Params>
RoutineOf<Operation> Request(ClientErrors name, Operation (*request)(Params...),
                             std::type_identity_t<std::decay_t<Params>>... with)
{
    Operation operation = co_await RequestAnswer(request, std::move(with)...);
    if (operation.isError()) {
        ShowRequestError(name);
        co_await EndTask();
    }
    co_return operation;
}
template <class Operation, class... Params>
RoutineOf<Operation> RequestOnce(ClientErrors name, Operation (*request)(Params...),
                                 std::type_identity_t<std::decay_t<Params>>... with)
{
    Operation operation = co_await RequestAnswerOnce(request, std::move(with)...);
    if (operation.isError()) {
        ShowRequestError(name);
        co_await EndTask();
    }
    co_return operation;
}

// Loads the window unless it is cached, and forwards the other arguments to its Show(). Awaits Show() if it is a
// routine.
template <class Window = UIGenericWindow, class... Args> Routine ShowWindow(std::string name, Args... with)
{
    const UIWindowAsyncOperation<Window> load = UIWindowManager::LoadWindowAsync<Window>(name);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<Window> window = load->result();
    if (!window)
        co_await EndTask(); // The missing content has been logged.
    if constexpr (std::is_void_v<decltype(window->Show(with...))>)
        window->Show(with...);
    else
        co_await window->Show(with...);
}

// Waits until the window has closed and faded out, or is destroyed.
Routine WaitWhileDisplayed(Ref<UIGenericWindow> window);

// ShowWindow(), then WaitWhileDisplayed(), for what opens by itself. It doesn't cover a chest that the player has just
// opened: the chest holds the lobby's slot, which this window may need before it can be closed.
template <class Window = UIGenericWindow, class... Args> Routine ShowWindowUntilClosed(std::string name, Args... with)
{
    co_await KESTOVA::Threadings::Async::WaitForCompletion(UIWindowManager::LoadWindowAsync<Window>(name));
    co_await ChestReveal::WaitForEnd();
    co_await ShowWindow<Window>(name, with...);
    co_await WaitWhileDisplayed(UIWindowManager::FindWindow(name));
}
