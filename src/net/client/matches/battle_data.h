// The server's data on the upcoming or running battle.
#pragma once

#include "net/client/session.h"
#include "net/protocol/messages/battle.h"
#include "net/protocol/messages/pvp.h"

#include <optional>

struct WLBattleData
{
    enum class Mode
    {
        Single = 0,
        Multiple = 1, // On a battle server, also for spectators.
        Replay = 2,
        Training = 3
    };
    enum class Attribute
    {
        None = 0,
        ConnectionResume = 1, // The player rejoins a match.
        Watch = 2             // The player is a spectator.
    };

    static WLBattleData& Instance() { return WLClient::Session::Current().Get<WLBattleData>(); }

    // Resets the match from the battle server's check-in answer.
    void Reset(const WLClient::NetMatchCheckInAck& match);

    Mode PlayMode = Mode::Single;
    Attribute PlayAttribute = Attribute::None;
    WLNetGameServerInfo ServerInfo;
    std::int64_t ViewAccountID = 0; // A spectator sees the match from this account's side.

    std::int64_t MatchID = 0; // In a replay the serial of its record.
    WLClient::MatchType MatchType = WLClient::MatchType::Unknown;
    WLBattlePlayerID MainID; // The player whose view is shown.
    std::int32_t RandomSeed = 0;
    std::vector<WLNetPlayerData> Players;
    std::int32_t WatchCount = 0;

    // The match result.
    std::int32_t TrophyDiff = 0;
    bool HasError = false;
    WLClient::KSDropResult DropResult;

    // The deck of the AI-played opponent.
    CoreID OpponentCardDeck;
    std::optional<ViewOf<CoreObjects::PVPPlayerView>> OpponentDetail;
};
