// Building blocks of the lobby's coroutines: server requests, and opening windows. Code after one of these calls runs
// only on success; on failure the player sees an error and the whole task ends.
//
//   const auto detail = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, account);
//   co_await ShowWindow<UIUserInfo>("USER_WINDOW", detail.data());
#pragma once

#include "app/login_helpers.h"
#include "net/client/c_network_manager.h"
#include "ui/windows/window_manager.h"

#include <type_traits>

// Retries until the server answers, reconnecting silently unless that fails too. The caller handles a refusal. Only for
// idempotent requests: see RequestOnce().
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

// Doesn't wait for the player to close it.
void ShowRequestError(ClientErrors request);

// The same, but a refusal is shown and ends the task.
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

// The outcome of a send-once request.
struct RequestOutcome
{
    WLClient::ErrorCode Error; // SUCCEED, the server's refusal, or the connection error when it didn't get through.
    bool AnswerLost;           // The outcome was inferred from the records. No reward message will come.
};

// Reconnects if needed and refetches the player's records.
Routine FetchRecords(WLClient::ErrorCode lastError);

// For non-idempotent requests, which a retry would pay twice. After a lost connection it reconnects and refetches the
// records, and `happened` infers from them whether the server executed the request:
//
//   const auto happened = [card, level = card->Lv()] { return card->Lv() > level; };
//   co_await RequestOnce(ClientErrors::CardEvolution, happened, WLClient::CardEvolution, card->SerialNumber());
template <class Predicate, class Operation, class... Params>
RoutineOf<RequestOutcome> RequestAnswerOnce(Predicate& happened, Operation (*request)(Params...),
                                            std::type_identity_t<std::decay_t<Params>>... with)
{
    // Don't waste the one attempt.
    if (!CNetworkManager::Instance().isConnected() || WLClientAssistant::IsLoginPending())
        co_await FetchRecords(WLClient::ErrorCode::DISCONNECTED);
    Operation operation = request(with...);
    co_await operation;
    RequestOutcome outcome{operation.error(), operation.isLostConnection()};
    if (outcome.AnswerLost) {
        co_await FetchRecords(outcome.Error);
        if (happened())
            outcome.Error = WLClient::ErrorCode::SUCCEED;
    }
    co_return outcome;
}

// The same, but a failure shows an error and ends the task.
template <class Predicate, class Operation, class... Params>
RoutineOf<RequestOutcome> RequestOnce(ClientErrors name, Predicate& happened, Operation (*request)(Params...),
                                      std::type_identity_t<std::decay_t<Params>>... with)
{
    const RequestOutcome outcome = co_await RequestAnswerOnce(happened, request, std::move(with)...);
    if (outcome.Error != WLClient::ErrorCode::SUCCEED) {
        ShowRequestError(name);
        co_await EndTask();
    }
    co_return outcome;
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

// ShowWindow(), then WaitWhileDisplayed().
template <class Window = UIGenericWindow, class... Args> Routine ShowWindowUntilClosed(std::string name, Args... with)
{
    co_await ShowWindow<Window>(name, with...);
    co_await WaitWhileDisplayed(UIWindowManager::FindWindow(name));
}
