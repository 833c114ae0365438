/*
 * Checks how deaths become goals and goals a winner. Tests set up decks, start a battle and kill
 * chosen units outright instead of waiting for a fight. Units are numbered side by side, first
 * side 0's and then side 1's, so the numbers follow from the decks. Winner is known as soon as one
 * side reaches its goal, but IsOver follows only some frames later.
 */
#include "tests/simulation/battle_bench.h"

#include "net/protocol/messages/player_data.h"
#include "simulation/brilliant_score.h"

class Goals : public BattleBench
{
protected:
    // 1000 is the full HP of the bench's units, and no attacker is named.
    void Kill(int sid) { U(sid).UnderAttack(nullptr, 1000, true); }
};

TEST_F(Goals, EveryPlayerFieldsItsUnitsOnItsSidesAnchors)
{
    Deck(2, {Spell, Tower});
    Deck(3, {Gunner});
    const BattleSimulation& battle = Begin({Tower, Brawler}, {Gunner});
    // The spell fields nothing. Side 0 has units 0 to 2, the last being player 2's tower, and side
    // 1 has 3 and 4. A side's final goal is the number of its enemies, hence 2 and 3.
    ASSERT_EQ(battle.Units.Count(), 5);
    EXPECT_EQ(std::pair(battle.GoalFinal(0), battle.GoalFinal(1)), std::pair(2, 3));
    EXPECT_EQ(U(2).PlayerID.Index(), 2);
    EXPECT_EQ(U(2).Position, (FVector3{-3, 0, -4}));
    // The second unit of side 1 stands on the second anchor, 1,0,-3, turned half around the
    // centre.
    EXPECT_EQ(U(4).Position, (FVector3{-1, 0, 3}));
}

TEST_F(Goals, ASideWithStartersDefendsOnlyThemAndItsCore)
{
    constexpr int Core = 14, CoreCard = 900, TowerCard = 901;
    Unit(Core, {{"Logics", "basic field tower"}, {"DisplayedSkill1", Shot}, {"UnitType", 0}, {"MaxRange", 5.0}});
    Row("Card", CoreCard, {{"Type", 0}, {"CallID", Core}});
    Row("Card", TowerCard, {{"Type", 1}, {"CallID", Tower}});
    Deck(0, {Soldier, Soldier, Soldier, Soldier, Spell});
    m_Setup.Players[0].Starters = {{CoreCard, 3}, {TowerCard, 1}};
    const BattleSimulation& battle = Begin({}, {Soldier});
    // The core, the tower and one enemy: with starters, the deck stays in the hand.
    ASSERT_EQ(battle.Units.Count(), 3);
    EXPECT_EQ(std::pair(U(0).Data.Serial, U(0).Level), std::pair(std::int64_t{Core}, 3));
    EXPECT_TRUE(battle.Grid.CheckGrid(battle.Grid.FPointToGrid(U(1).Position), KSBattleGrid::GRID_MASK_BUILDING));
    EXPECT_EQ(std::pair(battle.GoalFinal(0), battle.GoalFinal(1)), std::pair(1, 2));
    EXPECT_TRUE(battle.Cards.GetPlayerCards(Me).HandCards[3]);
    // Losing the tower gives side 1 one of its two goals. The core's death gives the second.
    Kill(1);
    EXPECT_FALSE(battle.IsBattleFinish());
    Kill(0);
    EXPECT_EQ(battle.Winner(), 1);
}

TEST_F(Goals, OnlyStartingUnitsScoreEachOnceAndTheFirstGoalReachedDecides)
{
    BattleSimulation& battle = Begin({Brawler}, {Gunner, Gunner});
    Run(40);
    // A summoned unit's death scores nothing, and unit 1, marked dead and then killed, scores
    // once.
    Kill(battle.CreateSummonUnit(Enemy, *m_Tables->FindUnit(Gunner), 1, 1, {}).SID);
    battle.Units.MarkDeadAI(U(1), true);
    Kill(1);
    EXPECT_EQ(battle.Goal(0), 1);
    EXPECT_FALSE(battle.IsBattleFinish());

    Kill(2);
    // Side 1 reaches its goal too, but only after side 0 has won.
    Kill(0);
    EXPECT_EQ(battle.Winner(), 0);
    EXPECT_EQ(RunUntil([&] { return battle.IsOver(); }), 71);
}

TEST_F(Goals, OfTwoLastUnitsTheOneWhoseDeathKillsTheOtherLoses)
{
    Effect(33, "1 1 0 5000");
    Skill(33, "2 0", "13 3", {33});
    Row("Unit", Brawler, {{"OtherSkill1", 33}});
    const BattleSimulation& battle = Begin({Brawler}, {Gunner});
    Kill(0);
    EXPECT_TRUE(U(1).IsDead);
    // Unit 0 is dead before its last skill kills unit 1, so side 1 reaches its goal first.
    EXPECT_EQ(battle.Winner(), 1);
}

TEST_F(Goals, ADecidedBattleEndsThoughOthersCouldFightOn)
{
    BattleSimulation& battle = Begin({Soldier}, {Soldier});
    // Summoned units don't count towards the goal, so killing unit 1 decides the battle while two
    // enemies still stand.
    for (const WLBattlePlayerID player : {Me, Enemy, Me, Enemy})
        battle.CreateSummonUnit(player, *m_Tables->FindUnit(Soldier), 1, 1, {});
    Run(50);
    Kill(1);
    EXPECT_EQ(RunUntil([&] { return battle.IsOver(); }), 71);
}

TEST_F(Goals, UntrustedPlayerDataCannotBreakTheSetUp)
{
    ExpectError("Card[77] is left out");
    Deck(0, {Brawler});
    WLNetPlayerData human{}, ai{};
    human.AccID = 5;
    human.Race = 99;
    human.Deck = {{1000, INT32_MAX, true}};
    // No card 77 exists, so side 1 fields nobody and side 0 wins at once.
    ai.Deck = {{77, 1, false}};
    m_Setup = BattleSetup::ForMatch(1, std::vector{human, ai});
    EXPECT_EQ(std::pair(m_Setup.Players[0].IsAI, m_Setup.Players[1].IsAI), std::pair(false, true));
    const BattleSimulation& battle = Begin();
    EXPECT_EQ(battle.Winner(), 0) << "against nobody";
    RunUntil([&] { return battle.IsOver(); });

    m_Setup.Players.resize(3);
    EXPECT_THROW(BattleSimulation(*m_Tables, m_Setup), std::invalid_argument);
}

TEST_F(Goals, ACloseWinWithALegendIsBrilliant)
{
    Row("GameConfig", 1, {{"BrilliantScoreDiffCoeff", 10.0}, {"BrilliantLegendCardCoeff", 5.0}});
    // Side 0 takes the serials 1000 and 1001, so 1002 is the enemy's first card.
    Row("Card", 1002, {{"Rarity", 4}});
    const BattleSimulation& battle = Begin({Brawler, Brawler}, {Gunner, Gunner});
    for (const int sid : {0, 2, 3})
        Kill(sid);
    EXPECT_NEAR(BrilliantScore(battle, 0, Get<CoreObjects::GameConfig>(1)), 49.9 + 5, 0.001);
    EXPECT_EQ(BrilliantScore(battle, 1, Get<CoreObjects::GameConfig>(1)), 0);
}
