// One open league of house accounts always runs, so that somebody who plays alone can take part in one. Their scores
// follow from the clock.
#pragma once

struct LeaguePlayer;
class GameServer;
namespace CoreObjects {
class League;
}

namespace HouseLeague {

void CreateIfNoneRuns(GameServer& server);

// Fills in the score that a house account has reached by then.
void Play(LeaguePlayer& player, const CoreObjects::League& league, int now);

} // namespace HouseLeague
