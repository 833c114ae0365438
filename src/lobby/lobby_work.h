// What the lobby's work is made of: requests to the server, and windows to open. What follows one of these calls in a
// routine happens only if it went well; otherwise the player has been told, and the whole task has ended.
//
//   const auto detail = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, account);
//   co_await ShowWindow<UIUserInfo>("USER_WINDOW", detail.data());
#pragma once

#include "app/wl_client_assistant.h"
#include "net/client/c_network_manager.h"
#include "ui/windows/ui_window_manager.h"

#include <type_traits>

// Asks the server until it answers: a lost link is restored in between, and the player hears nothing of it unless that
// fails. For requests whose refusal has a meaning of its own; that is up to the caller here. Only for requests that
// are safe to repeat: see RequestOnce().
template <class Operation, class... Params>
RoutineOf<Operation> RequestAnswer(Operation (*request)(Params...), std::type_identity_t<std::decay_t<Params>>... with)
{
    while (true) {
        Operation operation = request(with...);
        co_await operation;
        if (!operation.isLostConnection())
            co_return operation;
        co_await WLClientAssistant::Reconnect(operation.error());
    }
}

// Without waiting for the player to close it.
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

// What came of a request that is sent only once.
struct RequestOutcome
{
    WLClient::ErrorCode Error; // SUCCEED, the server's refusal, or the lost link's code when it didn't get through.
    bool AnswerLost;           // The records told the outcome. No reward message will come.
};

// Restores a lost link and brings the player's records up to date.
Routine FetchRecords(WLClient::ErrorCode lastError);

// For requests that spend something, which a repeat would pay twice. When the link is lost, it is restored, the records
// are fetched, and `happened` tells from them whether the server has done it:
//
//   const auto happened = [card, level = card->Lv()] { return card->Lv() > level; };
//   co_await RequestOnce(ClientErrors::CardEvolution, happened, WLClient::CardEvolution, card->SerialNumber());
template <class Predicate, class Operation, class... Params>
RoutineOf<RequestOutcome> RequestAnswerOnce(Predicate& happened, Operation (*request)(Params...),
                                            std::type_identity_t<std::decay_t<Params>>... with)
{
    if (!CNetworkManager::Instance().isConnected()) // Don't waste the one attempt.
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

// The same, but unless it has happened an error is shown and ends the task.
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

// Loads the window unless it was open before, and hands the rest to its Show(). When that is a routine, waits for its
// end.
template <class Window = UIGenericWindow, class... Args> Routine ShowWindow(std::string name, Args... with)
{
    const UIWindowAsyncOperation<Window> load = UIWindowManager::LoadWindowAsync<Window>(name);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<Window> window = load->result();
    if (!window)
        co_await EndTask(); // The log tells what the content lacks.
    if constexpr (std::is_void_v<decltype(window->Show(with...))>)
        window->Show(with...);
    else
        co_await window->Show(with...);
}

// Until the window has closed and faded out, or is gone.
Routine WaitWhileDisplayed(Ref<UIGenericWindow> window);

// ShowWindow(), and then waits for that.
template <class Window = UIGenericWindow, class... Args> Routine ShowWindowUntilClosed(std::string name, Args... with)
{
    co_await ShowWindow<Window>(name, with...);
    co_await WaitWhileDisplayed(UIWindowManager::FindWindow(name));
}
