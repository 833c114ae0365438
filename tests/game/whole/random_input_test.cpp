// Monkey testing of the whole game. A long run, from any stop:
//
//   STARWATCH_MONKEY_SEED=7 STARWATCH_MONKEY_SECONDS=1200 STARWATCH_MONKEY_FROM=capture ./test Monkey
//
// With STARWATCH_MONKEY_TROUBLE=1 links are cut, the server restarts, days pass and answers are late meanwhile.
#include "app/module_manager.h"
#include "base/format.h"
#include "coreobjects/records/cards.h"
#include "driver/random_input.h"
#include "server/economy/goods.h"
#include "server/server_player.h"
#include "tests/game/game_test.h"
#include "tests/server/pvp/cleared_stages.h"
#include "ui/windows/window_manager.h"

#include <cstdlib>

namespace {

class Monkey : public GameTest
{
protected:
    static std::string Setting(const char* name, const char* otherwise)
    {
        const char* const value = std::getenv(name);
        return value ? value : otherwise;
    }

    // In rounds, since the way back must be open from wherever one ends.
    void Play()
    {
        const int seed = std::stoi(Setting("STARWATCH_MONKEY_SEED", "2"));
        const int seconds = std::stoi(Setting("STARWATCH_MONKEY_SECONDS", "90"));
        m_Game.Reach(Setting("STARWATCH_MONKEY_FROM", "map"));
        PlayRounds(seed, seconds);
    }

    void PlayRounds(int seed, int seconds)
    {
        constexpr int roundSeconds = 90;
        const bool withTrouble = !Setting("STARWATCH_MONKEY_TROUBLE", "").empty();
        ActionsByScreen actions;
        for (int played = 0; played < seconds; played += roundSeconds) {
            for (int part = 0; part < 3; ++part) {
                for (const auto& [screen, count] : Play(seed * 100'000 + played + part, roundSeconds / 3))
                    actions[screen] += count;
                if (withTrouble)
                    MakeTrouble((seed + played / roundSeconds + part) % 4);
            }
            ReturnToLobby();
        }
        for (const auto& [screen, count] : actions)
            std::cout << Format("{0}: {1} actions\n", screen, count);
    }

    // The lobby's windows must close by the back key. Battles and captures are played out at random.
    void ReturnToLobby()
    {
        for (int step = 0, quiet = 0; quiet < 4; ++step) { // A window may still be on its way.
            if (step == 1000)
                m_Game.Fail("The lobby can't be reached from here");
            const bool isInLobby = WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY);
            const bool hasWindow = UIWindowManager::Instance->TopWindow() != nullptr;
            quiet = isInLobby && !hasWindow && m_Game.Message().empty() && m_Game.IsShown("PageBar") ? quiet + 1 : 0;
            if (!isInLobby || !m_Game.Message().empty() || m_Game.IsShown("OPEN_CHEST_WINDOW/Next"))
                Play(step, 0.5);
            else if (hasWindow)
                m_Game.Back();
            m_Game.Wait(0.5);
        }
    }

private:
    ActionsByScreen Play(unsigned seed, double seconds)
    {
        ActionsByScreen actions = PlayAtRandom(m_Game, seed, seconds);
        if (m_Game.HasQuit()) { // A message about the lost link offers that.
            DelayAnswers(0);
            m_Game.Close();
            m_Game.Launch(); // Perhaps into a match that goes on.
        }
        return actions;
    }

    // At any moment, whatever the player is doing. Answers are late until the next trouble.
    void MakeTrouble(int kind)
    {
        DelayAnswers(kind == 3 ? 8 : 0);
        if (kind == 0)
            CutLink();
        else if (kind == 1)
            RestartServer();
        else if (kind == 2)
            m_Game.SkipPastMidnight();
    }
};

TEST_F(Monkey, ANewPlayerLogsNoErrorAndTheLobbyStaysInReach) { Play(); }

// Nothing is locked for this player, who can afford everything.
TEST_F(Monkey, AVeteranLogsNoErrorAndTheLobbyStaysInReach)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        Goods goods{.Gold = 500'000, .Stones = 50'000, .Tickets = 500, .Experience = 3000};
        for (const auto* const card :
             player.Server.Records.AllIn<CoreObjects::CardEntity>(player.Account.CardBackpack()))
            goods.Things[{"Card", card->Template()}] = 200;
        Grant(player, goods);

        SetClearedStages(player.Account, 7);
        player.Account.Trophy(800);
    });
    RestartBoth();
    ReturnToLobby(); // The new level is celebrated.
    Play();
}

TEST_F(Monkey, AMemberOfAGuildAndALeagueLogsNoErrorAndTheLobbyStaysInReach)
{
    m_Game.Reach("guild");
    m_Game.Tap("PageBar/Town");
    m_Game.Reach("league");
    int seed = std::stoi(Setting("STARWATCH_MONKEY_SEED", "2"));
    for (const char* const way :
         {"PageBar/Guild", "Right/Recommend", "PageBar/League", "Right/Mail", "Right/Leaderboard"}) {
        m_Game.Tap("PageBar/Town");
        m_Game.Tap(way);
        PlayRounds(seed++, 30);
    }
}

} // namespace
