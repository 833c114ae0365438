// An outside service for tournaments: signs the player in there, and enters him into a tournament or one of its
// matches. The shipped game doesn't use it.
//
//   const auto entry = KSAmazonGameOn::Instance->TryEnterGameOnMatch(tournament, match, password, country);
//   co_await *entry;
//   if (entry->Success) ...
#pragma once

#include "engine/services/http.h"
#include "kit/coroutines.h"

#include <nlohmann/json.hpp>

struct WaitForEnterGameOnMatch final : Waitable
{
    bool KeepWaiting() override { return !Done; }

    bool Done = false;
    bool Success = false;
    std::string httpcode; // Of a failed request; 0 without a response.
};

class KSAmazonGameOn final : public IKSSingleton<KSAmazonGameOn>
{
public:
    static void Describe(auto& type)
    {
        type.Field("ApiUrlBase", &KSAmazonGameOn::ApiUrlBase);
        type.Field("ApiKey", &KSAmazonGameOn::ApiKey);
        type.Field("IsDevelopment", &KSAmazonGameOn::IsDevelopment);
    }

    std::string ApiUrlBase; // Ends in the version: "https://…/v1".
    std::string ApiKey;
    bool IsDevelopment = true;

    // Signs the player in, once in a run, and tells the game's server.
    void TryUpdateSessionID();
    bool HasUpdatedSessionID() const { return m_HasUpdatedSessionID; }

    // The entry in progress, if there is one, whatever it is for.
    std::shared_ptr<WaitForEnterGameOnMatch> TryEnterGameOnMatch(std::string tournamentID, std::string matchID,
                                                                 std::string password, std::string location);

private:
    void Finish() override;
    Routine CoUpdateSessionID();
    RoutineOf<std::string> CoSignIn(std::string name, std::string path, nlohmann::ordered_json body, std::string field);
    Routine CoEnter();
    Routine CoEnterTournament();
    RoutineOf<bool> CoHasSession();
    HttpExchange Post(const std::string& path, const nlohmann::ordered_json& body) const;

    KSObjectCoroutine m_UpdateSessionID{*this}, m_Enter{*this};
    std::shared_ptr<WaitForEnterGameOnMatch> m_OnGoingEntry;
    bool m_HasUpdatedSessionID = false;
    std::string m_SessionID, m_TournamentID, m_MatchID, m_Password, m_Location; // Of the entry in progress.
};
