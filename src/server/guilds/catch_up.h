// What time alone changes in a guild. Nothing runs in the background: every request that reads or changes one of these
// things brings the guild up to date first.
#pragma once

class GameServer;
namespace CoreObjects {
class Guild;
}

void CatchUpGuild(GameServer& server, CoreObjects::Guild& guild);
