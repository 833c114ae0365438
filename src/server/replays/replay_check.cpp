/*
 * Plays a finished match again from its seed, players and turns, and compares the end with the
 * recorded one. EndsAsRecorded() keeps the verdict in CheckedReplays, so later calls only look it
 * up. A match that isn't stored or finished counts as not replayable.
 */
#include "server/replays/replay_check.h"

#include "server/game_server.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"

#include <unordered_map>

namespace {

// Nothing that a battle depends on changes while the server runs.
struct CheckedReplays
{
    explicit CheckedReplays(GameServer&) {}
    std::unordered_map<std::int64_t, bool> EndAsRecorded; // By the record's serial.
};

bool Check(GameServer& server, const CoreObjects::GameRecord& record, const StoredMatch& match)
try {
    const auto players = WLNetPlayerDataPack::ConvertPlayerDataPack(record).PlayerDatas;
    BattleSimulation battle(server.Matches.Tables(), BattleSetup::ForMatch(record.RandomSeed(), players));
    for (const KSLSActionList& turn : StoredMatches::TurnsOf(record))
        battle.PlayTurn(turn);
    // Both scores must agree: 3:1 in the replay fails against a recorded 3:2. With an EndHash of
    // 0, the scores decide alone.
    return battle.IsOver() && FinalScores(battle) == std::array{record.Team1Score(), record.Team2Score()} &&
           (match.EndHash == 0 || match.EndHash == static_cast<std::int64_t>(battle.Hash()));
} catch (const std::exception&) { // It needs a card that is gone.
    return false;
}

} // namespace

bool EndsAsRecorded(GameServer& server, const CoreObjects::GameRecord& record)
{
    const auto match = server.State.Find<StoredMatch>(record.SerialNumber());
    // Returns before the map is touched, or this verdict would stick to a match that finishes
    // later.
    if (!match || !match->IsFinished)
        return false;
    const auto [checked, isNew] =
        server.Service<CheckedReplays>().EndAsRecorded.try_emplace(record.SerialNumber(), false);
    if (isNew)
        checked->second = Check(server, record, *match);
    return checked->second;
}
