// Balance checks of the tables, under the rules of live matches. `battle equals --live --count 5000` gives the cards'
// win rates more exactly.
#include "datacenters/cards/type_advantage.h"
#include "tests/simulation/game_tables.h"

namespace {

// A test takes a setup from Scenario, changes its players, and has Fight play it out. Only a
// change made before Fight counts, as the battle is built from the setup there.
class Balance : public GameTables
{
protected:
    struct Outcome
    {
        int Winner;
        int Seconds;
    };

    // The result of Find is dereferenced unchecked, so the name must be that of an existing
    // scenario.
    BattleSetup Scenario(std::string_view name, int seed) const
    {
        return Scenarios::MakeSetup(*Scenarios::Find(name), *m_Tables, seed, Scenarios::Rules::Live);
    }

    // A player who isn't on auto commands only normal attacks.
    Outcome Fight(const BattleSetup& setup) const
    {
        BattleSimulation battle(*m_Tables, setup);
        while (!battle.IsBattleFinish() && battle.GameFrame() < Scenarios::MaxFrames) {
            if (const KSWardlineAI* const unit = battle.Units.CommandWait();
                unit && !setup.Players[unit->Side()].IsAuto)
                battle.Do(KSLSAction::CreateCommand(unit->PlayerID, unit->SID,
                                                    static_cast<int>(SKILL_TRIGGER::TRIGGER_ATTACK)));
            battle.DoGameTurn();
        }
        // value() throws if nobody has won, so a battle cut off undecided at MaxFrames fails the
        // test instead of counting for a side.
        return {battle.Winner().value(), battle.AccGameTime().ToInt()};
    }
};

TEST_F(Balance, EqualStarterDecksFightForOneOrTwoMinutes)
{
    std::vector<int> seconds;
    for (int seed = 0; seed < 15; ++seed)
        seconds.push_back(Fight(Scenario("starters", seed)).Seconds);
    std::ranges::sort(seconds);
    // The median, so a few extreme battles don't matter: of 15 sorted lengths it is index 7, and
    // it must lie between 70 and 130 s.
    EXPECT_NEAR(seconds[seconds.size() / 2], 100, 30);
}

TEST_F(Balance, NeitherSeatHasAnAdvantageWithEqualDecks)
{
    for (const char* const name : {"starters", "equals"}) {
        const int count = Battles(400);
        int wins = 0;
        for (int seed = 0; seed < count; ++seed) {
            BattleSetup setup = Scenario(name, seed);
            // With the whole player copied, only the seat is left to make a difference.
            setup.Players[1] = setup.Players[0];
            wins += Fight(setup).Winner == 0;
        }
        // For 400 fair battles the standard deviation is 2.5 points, so the tolerance is two of
        // them. A smaller count from BATTLES makes chance failures likelier: with 100 battles it
        // is 5 points.
        EXPECT_NEAR(100.0 * wins / count, 50, 5) << name;
    }
}

TEST_F(Balance, APlayerWhoNeverUsesASpecialSkillMostlyLoses)
{
    int wins = 0;
    for (int seed = 0; seed < 60; ++seed) {
        BattleSetup setup = Scenario("equals", seed);
        setup.Players[1] = setup.Players[0];
        // Set after the copy, or both players would lose their auto mode. Fight then commands
        // normal attacks for side 0.
        setup.Players[0].IsAuto = false;
        wins += Fight(setup).Winner == 0;
    }
    EXPECT_LE(wins, 15);
}

TEST_F(Balance, InADuelOfEqualsTheBetterSubTypeMostlyWins)
{
    std::vector<const CardData*> commons;
    for (const auto& [serial, card] : m_Tables->Cards())
        if (card.IsCollectible && card.Unit && card.Rarity == 1)
            commons.push_back(&card);

    int duels = 0;
    int wins = 0;
    for (const CardData* const card : commons) {
        for (const CardData* const other : commons) {
            // Both orders of a pair come by, and only the one in which the first card has the
            // advantage is fought. The better type is thus always on side 0, whose wins are
            // counted.
            if (KSGameTools::GetTypeAdvantage(card->Unit->SubType, other->Unit->SubType) !=
                KSGlobalEnum::ETypeAdvantageResult::Advantage)
                continue;
            // The counter is also the seed, so no two duels share one.
            BattleSetup setup = Scenario("starters", ++duels);
            setup.Players[0].Deck = {{card->Serial, 1}};
            setup.Players[1].Deck = {{other->Serial, 1}};
            wins += Fight(setup).Winner == 0;
        }
    }
    // With no duels this is 0 > 0 and fails, so an empty list of cards can't pass. For 10 duels
    // the bound is 20 / 3 = 6, and 7 wins are needed.
    EXPECT_GT(wins, duels * 2 / 3);
}

TEST_F(Balance, NoCardWinsOrLosesTooOftenAgainstItsEquals)
{
    std::map<std::int64_t, std::pair<int, int>> winsAndBattles;
    for (int seed = 0; seed < Battles(1000); ++seed) {
        const BattleSetup setup = Scenario("equals", seed);
        const int winner = Fight(setup).Winner;
        for (const int side : {0, 1}) {
            for (const CoreObjects::ScriptedCard& card : setup.Players[side].Deck) {
                // A card in both decks wins and loses in the same battle, which would only pull
                // its rate towards 50.
                if (std::ranges::count(setup.Players[side ^ 1].Deck, card.Card, &CoreObjects::ScriptedCard::Card) > 0)
                    continue;
                winsAndBattles[card.Card].first += side == winner;
                ++winsAndBattles[card.Card].second;
            }
        }
    }
    // A card gets an entry only together with its first counted battle, so the divisor is at least
    // 1.
    for (const auto& [card, record] : winsAndBattles)
        EXPECT_NEAR(100.0 * record.first / record.second, 50, 15) << "Card " << card;
}

TEST_F(Balance, TheSampleScenariosAreEven)
{
    constexpr int Count = 100;
    for (const char* const name : {"two-against-two", "field"}) {
        int wins = 0;
        for (int seed = 0; seed < Count; ++seed) {
            BattleRunner runner(*m_Tables, Scenario(name, seed), {});
            Scenarios::AddOpponents(runner, Scenarios::Find(name)->MaxAILevel());
            while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
            }
            // An undecided battle has no winner and counts as not won by side 0.
            wins += runner.Battle().Winner() == 0;
        }
        EXPECT_NEAR(100.0 * wins / Count, 50, 15) << name;
    }
}

TEST_F(Balance, TheAIWinsByPlayingItsHand)
{
    for (int seed = 0; seed < 6; ++seed) {
        BattleSetup setup = Scenario("field", seed);
        setup.Players[1] = setup.Players[0];
        BattleRunner runner(*m_Tables, setup, {});
        // The decks are equal and the opponent takes side 0 for even seeds and side 1 for odd
        // ones, so neither deck nor seat explains its wins.
        const int side = seed % 2;
        runner.AddOpponent(WLBattlePlayerID::FromIndex(side), 0, 100);
        while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
        }
        EXPECT_EQ(runner.Battle().Winner(), side) << "seed " << seed;
    }
}

} // namespace
