// A match that was fought to its end, without a client: all units choose their commands themselves.
#pragma once

#include "server/game_server.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"

inline CoreObjects::GameRecord& AddFinishedMatch(GameServer& server, WLClient::MatchType type,
                                                 const std::vector<WLNetPlayerData>& players, int arena,
                                                 int brilliantScore)
{
    CoreObjects::GameRecord& record = StoredMatches::Create(server, type, players);
    BattleSimulation battle(server.Matches.Tables(), BattleSetup::ForMatch(record.RandomSeed(), players));
    std::vector<KSLSActionList> turns(1);
    for (int seat = 0; seat < battle.PlayerCount(); ++seat)
        turns[0].ActionList.push_back(KSLSAction::CreateAuto(WLBattlePlayerID::FromIndex(seat), true));
    for (battle.PlayTurn(turns[0]); !battle.IsOver();)
        battle.PlayTurn(turns.emplace_back());
    StoredMatches::StoreTurns(record, turns);
    record.GameTime(battle.AccGameTime().ToInt());
    record.Team1Score(FinalScores(battle)[0]);
    record.Team2Score(FinalScores(battle)[1]);
    StoredMatches::Finish(server, record, arena, brilliantScore, battle.Hash());
    return record;
}
