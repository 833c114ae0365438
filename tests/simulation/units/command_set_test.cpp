/*
 * Plays battles in which units act in turns: gauges fill, the unit whose turn it is waits for a
 * command, acts and returns to SEARCH_MOVE, and others that are ready stay in a queue. The tests
 * step the battle at 32 frames a second and compare exact frame counts, so a change of timing by
 * one frame shows. U(n) counts the own units first and then those of the enemy. A gauge of 60
 * seconds keeps a unit from getting a turn during a test.
 */
#include "tests/simulation/battle_bench.h"

class CommandSet : public BattleBench
{
protected:
    // Goes straight to the battle, without the delay of lockstep turns.
    void Command(int sid, int command, WLBattlePlayerID player = Me)
    {
        m_Battle->Do(KSLSAction::CreateCommand(player, sid, command));
    }
};

TEST_F(CommandSet, AMeleeTurnJumpsHitsAndJumpsBackWhileNoGaugeFills)
{
    Row("Unit", Gunner, {{"HitSpeed", 60.0}});
    BattleSimulation& battle = Begin({Brawler}, {Gunner});
    EXPECT_EQ(RunToState(0, StateID::SEARCH_MOVE), 32); // the birth
    EXPECT_EQ(RunToTurnOf(0), 64 + 1);
    // Compared again after the jump back: neither the long wait nor the attack may add to it.
    const FInt32 gauge = U(1).HitSpeed.Current;
    Run(1000);
    ASSERT_EQ(U(0).State(), StateID::WAITING_ATTACK) << "alone, a player has all the time";

    Command(0, Attack);
    EXPECT_EQ(RunToState(0, StateID::JUMP), 1);
    EXPECT_EQ(RunToState(0, StateID::PERFORM_ATTACK), 16);
    EXPECT_EQ(RunUntil([&] { return U(1).HP.Current == 900; }), 13);
    EXPECT_EQ(RunToState(0, StateID::JUMP), 13);
    // The way back takes 16 frames like the way there. After 15 the turn is still held, and one
    // more releases it and empties the gauge.
    Run(15);
    EXPECT_EQ(battle.Units.CommandWait(), &U(0));
    EXPECT_EQ(U(1).HitSpeed.Current, gauge);
    Run(1);
    EXPECT_EQ(battle.Units.CommandWait(), nullptr);
    EXPECT_EQ(U(0).HitSpeed.Current, 0);
}

TEST_F(CommandSet, ARangedTurnLastsUntilItsMissileHasLandedAndTheCameraIsBack)
{
    Row("Skill", Shot, {{"HasCamera", 1}});
    Row("Unit", Brawler, {{"HitSpeed", 60.0}});
    Begin({Brawler}, {Gunner});
    RunToState(1, StateID::PERFORM_ATTACK);
    // 0.8 + 6.3 / 6 = 1.85 seconds, times 32 is 59.2, so the 60th frame is the first one after the
    // landing.
    EXPECT_EQ(RunToState(1, StateID::CAMERA), 60); // 0.8 s, and 6.3 units at 6 a second
    EXPECT_EQ(U(0).HP.Current, 900);
    EXPECT_EQ(RunUntil([&] { return !m_Battle->Units.CommandWait(); }), 13);
    EXPECT_EQ(Events(Kind::SkillCameraEnded).size(), 1u);
}

TEST_F(CommandSet, LaterHitsOfAClipCastTheComboSkill)
{
    Skill(33, "14", "7", {Smash});
    Row("Skill", Strike, {{"ComboSkill", 33}});
    // The first attack clip hits at 0.2 and 0.5 seconds, which is in frames 7 and 16; hence 7
    // frames to the first hit and 9 more to the second. The second takes 300 instead of 100, as it
    // casts the combo skill.
    Row("UnitBody", Brawler, {{"Clips", "ATTACK1=1@0.2,0.5 ATTACK2=1@0.5"}});
    Begin({Gunner}, {Brawler});
    // On auto, the own Gunner does not hold up the battle by waiting for a command.
    m_Battle->Do(KSLSAction::CreateAuto(Me, true));
    RunToState(1, StateID::PERFORM_ATTACK);
    EXPECT_EQ(RunUntil([&] { return U(0).HP.Current == 900; }), 7);
    EXPECT_EQ(RunUntil([&] { return U(0).HP.Current == 600; }), 9);
}

TEST_F(CommandSet, ACommandCountsOnlyForTheOwnUnitInItsTurnWithASkillThatIsReady)
{
    Row("Unit", Gunner, {{"HitSpeed", 60.0}});
    BattleSimulation& battle = Begin({Brawler}, {Gunner});
    const auto special = static_cast<SKILL_TRIGGER>(Special);
    // None of these may count: the first comes before the turn, the next from the other player,
    // then one for the other unit, and the special is not ready yet. Had one been accepted or kept
    // for later, the unit would have left its waiting state within the five frames.
    Command(0, Attack);
    RunToTurnOf(0);
    Command(0, Attack, Enemy);
    Command(1, Attack);
    Command(0, 2);
    Command(0, Special);
    EXPECT_EQ(battle.CheckCommand(Me, special), CommandCheck::NotReady);
    Run(5);
    ASSERT_EQ(U(0).State(), StateID::WAITING_ATTACK);

    Command(0, Attack);
    RunToState(0, StateID::SEARCH_MOVE);
    RunToTurnOf(0);
    const std::uint64_t hash = battle.Hash();
    EXPECT_EQ(battle.CheckCommand(Me, special), CommandCheck::Accepted);
    EXPECT_EQ(battle.Hash(), hash) << "asking changes nothing";
    Command(0, Special);
    RunToState(0, StateID::SEARCH_MOVE);
    // The attack took 100 and the special 300 of the 1000.
    EXPECT_EQ(U(1).HP.Current, 600);

    RunToTurnOf(0);
    EXPECT_EQ(battle.CheckCommand(Me, special), CommandCheck::NotReady);
    // The skill is still not ready here, so this also shows that silence is reported first.
    Bind(U(0), Silence);
    EXPECT_EQ(battle.CheckCommand(Me, special), CommandCheck::Silenced);
}

TEST_F(CommandSet, InAMatchThereIsHalfTheTimeAfterAMissedTurnUntilThePlayerChooses)
{
    m_Setup.CommandTimeout = 10;
    // The high HP keep the Gunner alive through all the turns below.
    Row("Unit", Gunner, {{"HitSpeed", 60.0}, {"MinHP", 9000}});
    Begin({Brawler}, {Gunner});
    const auto framesOfNextTurn = [this] {
        RunToTurnOf(0);
        const int frames = RunUntil([&] { return U(0).State() != StateID::WAITING_ATTACK; });
        // Finishes the turn, so that the next call measures a new one and not the rest of this
        // one.
        RunToState(0, StateID::SEARCH_MOVE);
        return frames;
    };
    // 10 seconds are 320 frames. Further misses stay at half and do not halve it again.
    for (const int frames : {320, 160, 160, 160})
        EXPECT_EQ(framesOfNextTurn(), frames);
    RunToTurnOf(0);
    Command(0, Attack);
    RunToState(0, StateID::SEARCH_MOVE);
    EXPECT_EQ(framesOfNextTurn(), 320);
}

TEST_F(CommandSet, TheTargetIsTheTaunterElseTheTappedEnemyElseTheOneAtADisadvantage)
{
    Row("Unit", Gunner, {{"HitSpeed", 60.0}});
    Unit(14, {{"Logics", "basic command"}, {"SubType", 1}, {"HitSpeed", 60.0}});
    BattleSimulation& battle = Begin({Brawler}, {Gunner, 14, Gunner});
    const auto targetAfter = [&](KSLSAction word) {
        battle.Do(word);
        Run(1);
        return U(0).Target()->SID;
    };
    RunToTurnOf(0);
    EXPECT_EQ(U(0).Target(), &U(2));
    EXPECT_EQ(targetAfter(KSLSAction::CreateFocusTarget(Me, 1)), 1);
    EXPECT_EQ(targetAfter(KSLSAction::CreateFocusTarget(Me, 0)), 1) << "its own unit";
    EXPECT_EQ(targetAfter(KSLSAction::CreateFocusTarget(Me, 77)), 1) << "nobody";
    // The taunter wins over the tap on 2 that follows.
    U(0).SetHiTarget(&U(3));
    EXPECT_EQ(targetAfter(KSLSAction::CreateFocusTarget(Me, 2)), 3);
    // Kills the taunter. The target then is 1, tapped before the taunt, and neither 2, tapped
    // during it, nor the dead unit.
    U(3).UnderAttack(nullptr, 1000, true);
    EXPECT_EQ(targetAfter(KSLSAction::CreateFocusTarget(Me, 3)), 1) << "the dead one";
}

TEST_F(CommandSet, AllGaugesStartInTheSameFrameAndTheSeedDecidesWhoActsFirst)
{
    for (const int seed : {6, 7}) {
        // Clears what the battle of the previous seed left in the setup.
        m_Setup = {};
        m_Setup.Seed = seed;
        Begin({Gunner}, {Gunner});
        RunUntil([&] { return m_Battle->Units.CommandWait() != nullptr; });
        EXPECT_EQ(m_Battle->Units.CommandWait()->Side(), seed % 2);
        EXPECT_EQ(U(0).HitSpeed.Current, U(1).HitSpeed.Current);
    }
}

TEST_F(CommandSet, AUnitThatCannotActLosesItsTurnAndTheBattleGoesOn)
{
    Begin({Gunner}, {Brawler});
    m_Battle->Do(KSLSAction::CreateAuto(Me, true));
    // Frozen, the Gunner cannot attack, and invisible, it gives the Brawler no target, so both
    // keep their 1000 HP.
    Bind(U(0), Invisible);
    Bind(U(0), Frozen);
    // 32 frames of birth, then time for two rounds of turns and a small margin.
    Run(32 + 2 * 66 + 10);
    EXPECT_EQ(U(0).HP.Current + U(1).HP.Current, 2000);
    RunUntil([&] { return U(0).HP.Current < 1000 && U(1).HP.Current < 1000; });
}

TEST_F(CommandSet, AUnitSlowedInTheQueueKeepsItsGauge)
{
    Begin({Gunner, Gunner}, {Brawler});
    Bind(U(2), Slow);
    RunToTurnOf(0);
    ASSERT_EQ(m_Battle->Units.ActionWaitQueue(), UnitList{&U(1)});
    // A slowed unit has a longer gauge to fill, so U(1) is no longer ready and leaves the queue.
    // What it has filled stays, and 32 frames complete it.
    Bind(U(1), Slow);
    Command(0, Attack);
    RunToState(1, StateID::SEARCH_MOVE);
    EXPECT_TRUE(m_Battle->Units.ActionWaitQueue().empty());
    EXPECT_EQ(RunToState(1, StateID::WAITING_ATTACK), 32);
}

TEST_F(CommandSet, APushOrADeathReleasesTheTurnAndThePlaceInTheQueue)
{
    BattleSimulation& battle = Begin({Brawler, Brawler, Brawler}, {Gunner});
    // Keeps the enemy out of the queue, so that it holds just the two other Brawlers.
    Bind(U(3), Slow);
    RunToTurnOf(0);
    Command(0, Attack);
    RunToState(0, StateID::PERFORM_ATTACK);
    Bind(U(0), Frozen);
    // One push hits the unit in its turn and the other a unit in the queue; both lose their place,
    // and U(2) moves up.
    U(0).PushBack(FVector3::Back, FInt32::Half);
    U(1).PushBack(FVector3::Back, FInt32::Half);
    EXPECT_EQ(battle.Units.CommandWait(), nullptr);
    EXPECT_EQ(U(0).CommandGive, SKILL_TRIGGER::TRIGGER_NONE);
    EXPECT_EQ(battle.Units.ActionWaitQueue(), UnitList{&U(2)});
    EXPECT_EQ(RunToState(0, StateID::SEARCH_MOVE), 16) << "frozen or not";
    EXPECT_EQ(U(0).Position, (FVector3{-1, 0, FInt32(-3.5)}));

    ASSERT_EQ(battle.Units.CommandWait(), &U(2));
    U(2).UnderAttack(nullptr, 1000, true);
    EXPECT_EQ(battle.Units.CommandWait(), nullptr);
}

TEST_F(CommandSet, ASummonedUnitStopsNoGaugeAndTakesTurns)
{
    BattleSimulation& battle = Begin({Gunner}, {Gunner});
    battle.Do(KSLSAction::CreateAuto(Me, true));
    // Past the 32 frames of birth, so the summoned unit arrives while the others' gauges are
    // already running.
    Run(40);
    battle.CreateSummonUnit(Me, *m_Tables->FindUnit(Brawler), 1, 1, {FInt32(2.7), FInt32(0.4), FInt32(-3.9)});
    // The position is cut toward zero, so -3.9 becomes -3 and not -4, and the height is 0.
    EXPECT_EQ(U(2).Position, (FVector3{2, 0, -3}));
    RunToTurnOf(2);
}
