// Server hooks, to which features add their own steps, each with one line in the feature's file:
//
//   void ClearCrowns(ServerPlayer& player) { player.Account.ChestDailyCrownCount(0); }
//   ON_NEW_DAY(ClearCrowns);
//
// Steps run inside a transaction. Those of one hook run in no particular order, so none may rely on another.
#pragma once

#include "base/unique_name.h"

#include <vector>

class GameServer;
class ServerPlayer;

// void(ServerPlayer&): once, after the starter deck and currencies.
#define ON_NEW_PLAYER(STEP) ADD_SERVER_HOOK(NewPlayer, STEP)
// void(ServerPlayer&): at every login to the lobby, before the daily reset.
#define ON_LOGIN(STEP) ADD_SERVER_HOOK(Login, STEP)
// void(ServerPlayer&): the daily reset. Once for each UTC day on which the player is active, the very first included,
// before that day's first request. NextMidnight() is the date to store as the next refresh.
#define ON_NEW_DAY(STEP) ADD_SERVER_HOOK(NewDay, STEP)
// void(GameServer&): at every start, once the accounts are loaded.
#define ON_SERVER_START(STEP) ADD_SERVER_HOOK(Start, STEP)
// void(GameServer&): many times a second, each in a transaction of its own. For timed work.
#define ON_SERVER_STEP(STEP) ADD_SERVER_HOOK(Step, STEP)

#define ADD_SERVER_HOOK(MOMENT, STEP) static const bool UNIQUE_NAME(s_Hook) = ServerHooks::All().MOMENT.Add(STEP)

template <class Subject> struct ServerHook
{
    std::vector<void (*)(Subject&)> Steps;

    bool Add(void (*step)(Subject&))
    {
        Steps.push_back(step);
        return true;
    }
    void Run(Subject& subject) const
    {
        for (const auto step : Steps)
            step(subject);
    }
};

struct ServerHooks
{
    ServerHook<ServerPlayer> NewPlayer, Login, NewDay;
    ServerHook<GameServer> Start, Step;

    static ServerHooks& All()
    {
        static ServerHooks hooks;
        return hooks;
    }
};
