#include "social/web_services/tournament_service.h"

#include "base/json.h"
#include "net/client/login.h"
#include "net/client/request.h"
#include "net/protocol/messages/reports.h"

REGISTER_COMPONENT(KSAmazonGameOn, "TournamentService");

using KESTOVA::Coroutines::CoroutineManager;
using Json = nlohmann::ordered_json;

void KSAmazonGameOn::Finish()
{
    if (m_OnGoingEntry)
        m_OnGoingEntry->Done = true;
}

HttpExchange KSAmazonGameOn::Post(const std::string& path, const Json& body) const
{
    HttpRequest request = HttpRequest::PostJson(ApiUrlBase + path, body.dump());
    request.Headers.emplace_back("X-Api-Key", ApiKey);
    if (!m_SessionID.empty())
        request.Headers.emplace_back("Session-Id", m_SessionID);
    request.TimeOut = 10;
    return Http::Send(std::move(request));
}

void KSAmazonGameOn::TryUpdateSessionID()
{
    if (m_UpdateSessionID)
        Log::Warning("A session-id update is already running.");
    else if (!WLClient::Account())
        Log::Warning("Cannot perform GameOn session id updating because WLClient.Account is null.");
    else if (!m_HasUpdatedSessionID)
        CoroutineManager::Start(m_UpdateSessionID, CoUpdateSessionID());
}

Routine KSAmazonGameOn::CoUpdateSessionID()
{
    Log::Info("Start updating GameOn session id updating.");
    m_SessionID.clear();
    std::string newToken; // Only a new one is reported.
    if (WLClient::Account()->GameOnPlayerToken().empty()) {
        newToken = co_await CoSignIn("Player Register", "/players/register", Json::object(), "playerToken");
        if (newToken.empty() || !WLClient::Account())
            co_return;
        WLClient::Account()->GameOnPlayerToken(newToken);
    }
    const Json player{{"appBuildType", IsDevelopment ? "development" : "release"},
                      {"deviceOSType", "android"},
                      {"playerToken", WLClient::Account()->GameOnPlayerToken()},
                      {"playerName", WLClient::Account()->PlayerName()}};
    const std::string session = co_await CoSignIn("Player Auth", "/players/auth", player, "sessionId");
    if (session.empty() || !WLClient::Account())
        co_return;
    WLClient::Account()->GameOnSessionID(session);
    m_SessionID = session;
    WLClient::Send(WLClient::NetAmazonGameOnSessionUpdate{newToken, session});
    m_HasUpdatedSessionID = true;
}

// The field of the answer; empty after a failure, which is logged.
RoutineOf<std::string> KSAmazonGameOn::CoSignIn(std::string name, std::string path, Json body, std::string field)
{
    HttpExchange answer = Post(path, body);
    co_await answer;
    std::string failure;
    const Json response = ParseJson(answer.Text());
    if (answer.Failed())
        failure = "system error: " + answer.Error();
    else if (answer.Status() != 200)
        failure = "got HTTP error code: " + std::to_string(answer.Status());
    else if (response.is_discarded())
        failure = "Failed to parse JSON response";
    else if (response.is_object() && response.contains(field) && response[field].is_string() && response[field] != "")
        co_return response[field].get<std::string>();
    else
        failure = Format("No {0} found in the respone.", field);
    Log::Error(Format("UpdateSessionID: {0} request: {1}", name, failure));
    co_return "";
}

std::shared_ptr<WaitForEnterGameOnMatch> KSAmazonGameOn::TryEnterGameOnMatch(std::string tournamentID,
                                                                             std::string matchID, std::string password,
                                                                             std::string location)
{
    if (m_OnGoingEntry)
        return m_OnGoingEntry;
    m_TournamentID = std::move(tournamentID);
    m_MatchID = std::move(matchID);
    m_Password = std::move(password);
    m_Location = std::move(location);
    const auto entry = m_OnGoingEntry = std::make_shared<WaitForEnterGameOnMatch>();
    CoroutineManager::Start(m_Enter, CoEnter());
    return entry;
}

Routine KSAmazonGameOn::CoEnter()
{
    const bool hasSession = co_await CoHasSession();
    if (hasSession)
        co_await CoEnterTournament();
    std::exchange(m_OnGoingEntry, nullptr)->Done = true;
}

RoutineOf<bool> KSAmazonGameOn::CoHasSession()
{
    const auto isReady = [this] { return !m_UpdateSessionID; };
    co_await Until(isReady);
    if (!m_HasUpdatedSessionID && WLClient::Account()) {
        TryUpdateSessionID();
        co_await Until(isReady);
    }
    co_return m_HasUpdatedSessionID&& WLClient::Account();
}

Routine KSAmazonGameOn::CoEnterTournament()
{
    Log::Info("EnterGameOnMatch: Location code - " + m_Location);
    const Json attributes{{"IsKestova", true}, {"country", m_Location}};
    Json body = Json::object();
    if (!m_Password.empty())
        body["accessKey"] = m_Password;
    body["playerAttributes"] = attributes;

    std::string name = "Enter Tournament";
    HttpExchange answer = Post("/tournaments/" + Http::Escape(m_TournamentID) + "/enter", body);
    co_await answer;
    if (!answer.Failed() && answer.Status() == 409) { // The player is in the tournament already.
        Log::Info("EnterGameOnMatch: Enter Tournament request: 409");
        name = "Enter Match";
        answer = Post("/matches/" + Http::Escape(m_MatchID) + "/enter", {{"playerAttributes", attributes}});
        co_await answer;
    }
    m_OnGoingEntry->Success = !answer.Failed() && answer.Status() == 200;
    if (m_OnGoingEntry->Success) {
        Log::Info(Format("EnterGameOnMatch: {0} success.", name));
        co_return;
    }
    m_OnGoingEntry->httpcode = std::to_string(answer.Status());
    Log::Error(answer.Failed() ? Format("EnterGameOnMatch: {0} request: system error: {1}", name, answer.Error())
                               : Format("EnterGameOnMatch: {0} request: Unexpected http response code: {1}. Abort it.",
                                        name, answer.Status()));
}
