#include "net/client/matches/battle_data.h"

void WLBattleData::Reset(const WLClient::NetMatchCheckInAck& match)
{
    MatchID = match.MatchID;
    MatchType = match.Type;
    MainID = match.PlayerID;
    RandomSeed = match.RandomSeed;
    Players = match.Players;
    WatchCount = 0;
    TrophyDiff = 0;
    HasError = false;
    DropResult = {};
}
