// Matches in the database. Each is a GameRecord from its start, with the turns so far, so that it survives a restart of
// the server; its serial is the match's id. A finished one is listed in its players' GameRecordList, the newest last,
// and is deleted after GameRecordKeepTime.
#pragma once

#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/player_data.h"
#include "net/protocol/turn_lists.h"

class GameServer;

// Server state beside each record, by its serial.
struct StoredMatch
{
    static constexpr std::string_view Kind = "match";

    std::int64_t Record = 0;
    bool IsFinished = false;
    std::int32_t Arena = 0;                    // The winner's.
    std::int32_t BrilliantScore = 0;           // 0: not listed for other players.
    std::vector<std::int64_t> SharedWith = {}; // Guilds.
    std::int64_t EndHash = 0;                  // Of the battle at its end; 0 in matches from before there was one.
};

// These write inside the caller's transaction.
namespace StoredMatches {

CoreObjects::GameRecord& Create(GameServer& server, WLClient::MatchType type, std::vector<WLNetPlayerData> players);

void StoreTurns(CoreObjects::GameRecord& record, const std::vector<KSLSActionList>& turns);
std::vector<KSLSActionList> TurnsOf(const CoreObjects::GameRecord& record); // Throws when they are corrupt.

void Finish(GameServer& server, const CoreObjects::GameRecord& record, int arena, double brilliantScore,
            std::uint64_t endHash = 0);

// With its entry in the players' lists.
void Delete(GameServer& server, std::int64_t id);

// The matches of an arena that all players can watch, the best first. Those of the season arenas count for the highest
// arena that the client can page to.
void ListIfBrilliant(GameServer& server, const CoreObjects::GameRecord& record, const StoredMatch& match);
std::vector<CoreObjects::GameRecord*> BrilliantRecords(GameServer& server, int arena, std::size_t count);

} // namespace StoredMatches
