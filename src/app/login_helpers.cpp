#include "app/login_helpers.h"

#include "app/platform.h"
#include "app/quit_question.h"
#include "app/start/boot_sequence.h"
#include "base/format.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "net/client/connection.h"
#include "net/client/login.h"
#include "net/client/matches/matchmaking.h"
#include "ui/windows/message_box.h"

#include <algorithm>
#include <limits>

using WLClient::ConnectionStatus;
using WLClient::ErrorCode;

namespace WLClientAssistant {

namespace {

constexpr float ButtonDelay = 2; // In seconds, to give time to read the text.

Routine WaitForever()
{
    for (;;)
        co_await NextFrame();
}

std::string QuitButton() { return WLLocalization::Get(1600003000, "Quit"); }

Routine Quit()
{
    Platform::Quit();
    co_await WaitForever();
}

// A retry follows, so the box also offers to quit. True when the player has pressed the other button.
RoutineOf<bool> ShowNotice(std::string text, std::string button)
{
    if (WLClient::UserKicked())
        co_await WaitForever(); // The error has been shown, and there is nothing left to try.
    const std::string quit = QuitButton();
    const auto answer = co_await UIMessage::Instance->WaitClick2(text, button, quit, ButtonDelay, false);
    if (answer == UIMessage::BUTTON_2)
        co_await Quit();
    co_await Until([] { return !QuitQuestion::IsAsked(); }); // The next notice would replace the question.
    co_return answer == UIMessage::BUTTON_1;
}

// A run of failed attempts to reach a server, in real seconds.
struct Outage
{
    double Began = 0, LastFailure = -std::numeric_limits<double>::infinity();
};

// The state of a reconnect, shared by all who wait for it.
struct Recovery
{
    bool Done = false;
};
struct CurrentRecovery
{
    std::weak_ptr<Recovery> Running;
    bool IsLoginPending = false; // Stays set when the last waiter leaves before the login is through.
};

Routine CoRecover(std::weak_ptr<Recovery> recovery, ErrorCode lastError)
{
    for (bool lost = true; lost;) {
        co_await EnterLobby(lastError);
        auto match = WLClient::MatchResume(0, WLBattleData::Attribute::None);
        co_await match;
        lastError = match.error();
        if (lastError == ErrorCode::SUCCEED)
            co_await WaitForever(); // The battle is being loaded.
        lost = match.isLostConnection() || lastError == ErrorCode::ERROR_ABVERSION_NOT_MATCHED ||
               lastError == ErrorCode::ERROR_MATCH_ALREADY_REGISTERED;
    }
    WLClient::GetPlayerUpdateInfo(); // What has changed meanwhile. Only then does the server send further changes.
    if (const auto waited = recovery.lock())
        waited->Done = true;
}

RoutineOf<ErrorCode> TryToEnterLobby()
{
    auto connection = ConnectToLobby();
    co_await connection;
    if (connection.isError()) {
        co_await WaitBeforeRetry();
        co_return connection.error();
    }
    auto member = WLClient::MemberLogin();
    co_await member;
    if (member.isError()) {
        constexpr std::int64_t LogInAgain = 1091121;
        co_await ShowRefusal(member.error(), WLLocalization::Get(LogInAgain));
        if (member.error() == ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL) { // The login server will decide.
            WLClient::Disconnect();
            co_await GotoModule(WLModuleManager::INITIAL);
        }
        co_return member.error();
    }
    auto login = WLClient::Login();
    co_await login;
    if (login.isError() && login.error() != ErrorCode::ERROR_ABVERSION_NOT_MATCHED) // A new start gets new content.
        co_await ShowRefusal(login.error(), KSGlobalString::SVError(ClientErrors::Login));
    co_return login.error();
}

WLClient::NetAsyncOperation Connect(const WLSettings::ServerAddress& address, ConnectionStatus status)
{
    return WLClient::Reconnect({.Host = address.Host, .Port = address.Port, .Status = status});
}

} // namespace

std::string OKButton() { return WLLocalization::Get(1091080, "OK"); }
std::string RetryButton() { return WLLocalization::Get(1091100, "Retry"); }

WLClient::NetAsyncOperation ConnectToLogin()
{
    return Connect(WLModuleManager::Settings().LoginAddress, ConnectionStatus::LOGIN);
}
WLClient::NetAsyncOperation ConnectToLobby()
{
    return Connect(WLModuleManager::Settings().LobbyAddress, ConnectionStatus::LOBBY);
}

Routine WaitBeforeRetry(float seconds)
{
    constexpr double newOutageAfter = 30;
    const bool isLoading = WLModuleManager::Instance->isLoading();
    const double silentFor = isLoading ? 15 : 3;
    Outage& outage = WLClient::Session::Current().Get<Outage>();
    if (Time::Real() - std::exchange(outage.LastFailure, Time::Real()) > newOutageAfter)
        outage.Began = Time::Real();
    if (Time::Real() - outage.Began < silentFor)
        co_await RealSeconds(isLoading ? seconds : 1);
    else
        co_await ShowError(ClientErrors::Reconnect);
}

Routine Reconnect(ErrorCode lastError)
{
    CurrentRecovery& current = WLClient::Session::Current().Get<CurrentRecovery>();
    std::shared_ptr<Recovery> recovery = current.Running.lock();
    if (!recovery || recovery->Done) {
        recovery = std::make_shared<Recovery>();
        current = {recovery, true};
        WLClient::Session::Start(CoRecover(recovery, lastError), [waited = std::weak_ptr(recovery)] {
            return !waited.expired() && !WLClient::UserKicked();
        });
    }
    while (!recovery->Done)
        co_await NextFrame();
}

bool IsLoginPending() { return WLClient::Session::Current().Get<CurrentRecovery>().IsLoginPending; }

Routine EnterLobby(ErrorCode lastError)
{
    do {
        if (lastError == ErrorCode::ERROR_ABVERSION_NOT_MATCHED ||
            lastError == ErrorCode::ERROR_MATCH_ALREADY_REGISTERED)
            co_await GotoModule(WLModuleManager::INITIAL);
        if (lastError == ErrorCode::TIMEOUT)
            WLClient::Disconnect(); // The connection looks alive, but nobody answers.
        lastError = co_await TryToEnterLobby();
    } while (lastError != ErrorCode::SUCCEED);
    WLClient::Session::Current().Get<CurrentRecovery>().IsLoginPending = false;
}

Routine GotoModule(WLModuleManager::Modules module)
{
    WLModuleManager::Instance->LoadModule(module);
    co_await WaitForever();
}

Routine ShowError(ClientErrors request, ErrorCode error)
{
    std::string text = KSGlobalString::SVError(request);
    if (WLClient::IsLostConnection(error)) {
        const std::string noServer =
            WLLocalization::Get(1091051, "Unable to connect to the server. Please check your network connection.");
        text = Format("{0} ({1})", noServer, static_cast<int>(request));
    }
    co_await ShowNotice(text, RetryButton());
}

// Without ShowNotice(), which is silent by now.
Routine ShowUserKicked()
{
    const std::string text = WLLocalization::Get(1091122), quit = QuitButton();
    for (;;) // Another message may replace it.
        if (co_await UIMessage::Instance->WaitClick(text, quit, ButtonDelay, false) == UIMessage::BUTTON_1)
            co_await Quit();
}

RoutineOf<bool> ShowRefusal(ErrorCode error, std::string other)
{
    if (WLClient::IsLostConnection(error)) {
        co_await WaitBeforeRetry();
        co_return false;
    }
    WLClient::Session::Current().Get<Outage>() = {}; // The server has answered.
    static constexpr struct
    {
        ErrorCode Error;
        std::int64_t Text;
        std::string_view English;
    } refusals[] = {
        {ErrorCode::ERROR_SERVER_MAINTENANCE, 1091111,
         "Sorry, the servers are under maintenance. Please try again later."},
        {ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED, 1091110, "Update required."},
        {ErrorCode::ERROR_MEMBER_LOGIN_WAIT_FOR_STORE, 1091112,
         "Awaiting the latest release. Please check back again soon!"},
        {ErrorCode::ERROR_ABVERSION_NOT_MATCHED, 1600003001,
         "Update required. The game and the server have different versions: update both, then start the server again."},
        {ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL, 1091120, ""},
        {ErrorCode::ERROR_ACCOUNT_SUSPENDED, 1091124, ""},
    };
    const auto refusal = std::ranges::find(refusals, error, [](const auto& known) { return known.Error; });
    if (refusal == std::end(refusals))
        co_return co_await ShowNotice(other, RetryButton());
    std::string text = WLLocalization::Get(refusal->Text, refusal->English);
    if (error == ErrorCode::ERROR_SERVER_MAINTENANCE)
        text += WLClient::GetServerOnlineTimeString();
    const bool isRead = co_await ShowNotice(text, OKButton());
    if (isRead && error == ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED)
        WLInitial::OpenAppStorePage();
    co_return isRead;
}

} // namespace WLClientAssistant
