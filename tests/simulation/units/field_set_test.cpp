/*
 * Plays battles in real time on the field: units look for targets, walk, attack, ride, expire and
 * push each other apart. Each test changes rows of the unit tables first, then calls Start(),
 * spawns units at chosen points and runs frames until a state or an HP value is reached. A second
 * has 32 frames. Several tests move a unit by writing its Position, to bring it in or out of reach
 * without waiting for it to walk.
 */
#include "tests/simulation/battle_bench.h"

#include "simulation/units/logic/field_logics.h"
#include "simulation/units/unit_separation.h"

// Dummies stand still, and Start() keeps a core of each side at the ends of the field.
class FieldSet : public BattleBench
{
protected:
    // Waits for exactly this value; a hit that takes the HP past it does not end the wait.
    int RunToHP(const KSWardlineAI& unit, int hp)
    {
        return RunUntil([&] { return unit.HP.Current == hp; });
    }
};

TEST_F(FieldSet, AUnitWalksIntoRangeAndAttacksOncePerHitSpeed)
{
    Start();
    KSWardlineAI& soldier = Spawn(Me, {0, 0, -5}, Soldier);
    const KSWardlineAI& enemy = Spawn(Enemy, {3, 0, 5});
    RunToState(soldier.SID, StateID::PERFORM_ATTACK);
    const FInt32 distance = FVector3::DistanceXZ(soldier.Position, enemy.Position);
    // The soldier stops at its first step inside the range of 1.5, so it stands at most a step
    // closer than that.
    EXPECT_TRUE(distance > FInt32(1.3) && distance <= FInt32(1.5)) << distance.ToString();
    EXPECT_EQ(RunToHP(enemy, 900), 13);
    // 64 frames are the 2 seconds between two attacks.
    EXPECT_EQ(RunToHP(enemy, 800), 64);
}

TEST_F(FieldSet, TheSearchGoesByTargetsTypeAirFireAndRanges)
{
    const struct
    {
        Fields Searcher;
        int Expected;
    } cases[] = {
        {{}, Dummy},
        {{{"AirFire", 1}}, Flier},
        {{{"TargetsType", 3}}, Tower},
        {{{"TargetsType", 1}}, Tower},
        {{{"TargetsType", 2}}, Core},
        {{{"AlertRange", 3.0}}, Dummy}, // just within
        {{{"AlertRange", 2.9}}, Core},
        {{{"MinRange", 4.0}, {"MaxRange", 9.0}}, Tower},
    };
    for (const auto& [fields, expected] : cases) {
        // Writes the base values again in each round, so no field of the previous case stays
        // behind.
        Unit(Soldier, {{"AirFire", 0}, {"TargetsType", 0}, {"AlertRange", 40.0}});
        Row("Unit", Soldier, fields);
        Start();
        Spawn(Enemy, {0, 0, 8}, Tower);
        Spawn(Enemy, {0, 0, 4}, Dummy);
        Spawn(Enemy, {0, 0, 3}, Flier);
        // The two soldiers are nearest but may not be found: one is invisible, and the other
        // already has 1000 damage locked on it.
        Bind(Spawn(Enemy, {0, 0, 1}, Soldier), Invisible);
        Spawn(Enemy, {0, 0, 2}, Soldier).UnderLockOn(nullptr, 1000);
        // The dummy at 4 is found with a range of 3.0 but not with 2.9, so ranges are not measured
        // from centre to centre. By the same measure it is too close for a MinRange of 4.0, which
        // leaves the tower.
        EXPECT_EQ(SearchLogic::StandardSearchTarget(Spawn(Me, {}, Soldier))->Data.Serial, expected);
    }
}

TEST_F(FieldSet, WalkersTakeTheBridgeAndFliersGoStraight)
{
    std::string river;
    // Water from -8.5 to 4.5 in both middle rows leaves a crossing only to the right of x = 5, far
    // from the straight way at x = 0.
    for (int x = -9; x < 5; ++x)
        river += Format("{0},0,-0.5 {0},0,0.5 ", x + 0.5);
    Row("BattleField", 3, {{"River", river}});
    Unit(14, {{"Logics", "basic field"}, {"FlyUnit", 1}, {"AlertRange", 40.0}});
    Start();
    KSWardlineAI& walker = Spawn(Me, {0, 0, -5}, Soldier);
    KSWardlineAI& flier = Spawn(Me, {0, 0, -5}, 14);
    Spawn(Enemy, {0, 0, 5});
    RunUntil([&] { return flier.Position.z > 0; });
    EXPECT_EQ(flier.Position.x, 0);
    RunUntil([&] { return walker.Position.z > 0; });
    EXPECT_GT(walker.Position.x, 5);
    RunToState(walker.SID, StateID::WAITING_ATTACK);
}

TEST_F(FieldSet, AVeryFastUnitStillArrives)
{
    // 25 units a second are about 0.78 a frame, much more than the 0.2 allowed at the goal, so a
    // plain step could jump over it.
    Unit(Soldier, {{"Speed", 25.0}, {"Logics", "basic field"}});
    Start();
    KSWardlineAI& soldier = Spawn(Me, {-4, 0, -5}, Soldier);
    soldier.Walker.ForceMove({FInt32(5.5), 0, FInt32(2.5)});
    RunToState(soldier.SID, StateID::SEARCH_MOVE);
    EXPECT_LT(FVector3::DistanceXZ(soldier.Position, {FInt32(5.5), 0, FInt32(2.5)}), FInt32(0.2));
}

TEST_F(FieldSet, AFrozenUnitThawsWithTimeAndThenDoesWhatItWasSentFor)
{
    Buff(Frozen, "11", {{"MinDurationTime", 1.0}, {"MaxDurationTime", 1.0}});
    Start();
    KSWardlineAI& soldier = Spawn(Me, {0, 0, -5}, Soldier);
    Bind(soldier, Frozen);
    soldier.Walker.ForceMove({5, 0, -5});
    // One second is 32 frames, and the change of state may come a frame sooner or later. The order
    // given while frozen is kept until then.
    EXPECT_NEAR(RunToState(soldier.SID, StateID::MOVE), 33, 1);
    EXPECT_EQ(soldier.Position, (FVector3{0, 0, -5}));
    RunUntil([&] { return soldier.Position.x > 4; });
}

TEST_F(FieldSet, AGuardStandsUntilAnEnemyIsNearAndStopsWhenItIsGone)
{
    Unit(14, {{"Logics", "basic field guard"}, {"AlertRange", 3.0}});
    Start();
    KSWardlineAI& guard = Spawn(Me, {}, 14);
    KSWardlineAI& enemy = Spawn(Enemy, {0, 0, 6});
    Run(50);
    EXPECT_EQ(guard.State(), StateID::READY);
    // A distance of 4 is within an alert range of 3, as in the search test, and 9 is clearly
    // outside.
    enemy.Position.z = 4;
    RunToState(guard.SID, StateID::WAITING_ATTACK);
    enemy.Position.z = 9;
    RunToState(guard.SID, StateID::READY);
}

TEST_F(FieldSet, APassengerFightsFromItsVehicle)
{
    Row("UnitBody", Dummy, {{"MountPoints", 1}, {"Radius", 2.0}});
    Start();
    KSWardlineAI& vehicle = Spawn(Me, {0, 0, -8});
    KSWardlineAI& rider = Spawn(Me, {5, 0, -8}, Soldier);
    const KSWardlineAI& enemy = Spawn(Enemy, {0, 0, 3}, Soldier);
    // Frozen, the enemy stays at its place, so it is the ride that brings the soldier into range.
    Bind(U(enemy.SID), Frozen);
    rider.Bonds.Board(vehicle, 0);
    Run(20);
    EXPECT_EQ(rider.State(), StateID::RIDE);
    // Only the vehicle is moved; the rider has to follow it and attack from there.
    vehicle.Position.z = 0;
    RunToHP(enemy, 900);
    EXPECT_EQ(rider.Position, vehicle.Position);
}

TEST_F(FieldSet, ALifetimeTakesAShareEachSecondAndEndsEvenWhenThatIsLessThanOne)
{
    const Fields tenSeconds{{"Logics", "basic field tower"}, {"MinExistTime", 10.0}, {"MaxExistTime", 20.0}};
    Unit(14, tenSeconds);
    Unit(15, tenSeconds);
    Row("Unit", 15, {{"MinHP", 5}});
    Start();
    const KSWardlineAI& strong = Spawn(Me, {}, 14);
    const KSWardlineAI& weak = Spawn(Me, {}, 15);
    // The last argument of 5 gives 15 seconds, halfway between 10 and 20.
    EXPECT_EQ(Spawn(Me, {}, 14, 5).ExistTime, 15);
    // 1000 HP over 10 seconds are 100 each second, first taken just after 32 frames. For the weak
    // unit the share is 0.5, less than one HP, and it still has to be gone by frame 320.
    EXPECT_EQ(RunToHP(strong, 900), 33);
    EXPECT_EQ(RunUntil([&] { return strong.IsDead; }), 320 - 33);
    EXPECT_TRUE(weak.IsDead);
}

TEST_F(FieldSet, ConditionalLogicsReactToTheirOwnEventsOnly)
{
    // The second call adds the fields of the single logic to the row the first one made.
    const auto global = [&](int serial, const char* logic, const Fields& fields) {
        Row("UnitLogic", serial, {{"Set", "extra"}, {"State", "GLOBAL"}, {"Logic", logic}});
        Row("UnitLogic", serial, fields);
    };
    global(900, "KSCondHitEffectLogic", {{"Match", 2}, {"Effect", "sparks"}});
    global(901, "KSCondHitAnimationLogic", {{"Clip", "HIT"}});
    global(902, "KSCondCriticalLogic", {{"Clip", "STAGGER"}});
    global(903, "KSCondCastCheckLogic", {{"Match", Smash}, {"NextState", "PERFORM_CAST"}});
    Row("UnitLogic", 904,
        {{"Set", "extra"}, {"State", "PERFORM_CAST"}, {"Logic", "KSPerformCastLogic"}, {"Time", 1.0}});
    Unit(14, {{"Logics", "basic field extra"}});
    // A chance of 100 makes every hit critical, and SubType 2 is what the hit effect matches.
    Unit(15, {{"SubType", 2}, {"Critical", 100.0}});
    Start();
    KSWardlineAI& unit = Spawn(Me, {}, 14);
    const auto shown = [&](KSWardlineAI& attacker, bool forced) {
        // Takes out older events first, so the names come from this attack alone.
        Events(Kind::Hit);
        unit.UnderAttack(&attacker, 1, forced);
        std::vector<BattleEvent> events;
        m_Battle->TakeEvents(events);
        std::string names;
        for (const BattleEvent& event : events)
            names += event.Name;
        return names;
    };
    KSWardlineAI& plain = Spawn(Enemy, {0, 0, 1});
    KSWardlineAI& critical = Spawn(Enemy, {}, 15);
    EXPECT_EQ(shown(plain, false), "HIT");
    // A critical hit from the matching attacker shows the effect and the stagger but not the plain
    // hit clip; a forced one shows nothing.
    EXPECT_EQ(shown(critical, false), "sparksSTAGGER");
    EXPECT_EQ(shown(critical, true), "");

    unit.SetTarget(&plain);
    Cast(unit, Strike);
    // Strike does not match, so the state stays. Smash leads to PERFORM_CAST, whose one second is
    // the 32 frames below.
    EXPECT_EQ(unit.State(), StateID::SEARCH_MOVE);
    Cast(unit, Smash);
    EXPECT_EQ(RunToState(unit.SID, StateID::SEARCH_MOVE), 32);
}

TEST_F(FieldSet, SeparationMovesTheLighterUnitAndKeepsAllOnLand)
{
    Row("GameConfig", 1, {{"CollisionUnitPush", 1.0}, {"CollisionCenterPush", 0.5}, {"CollisionBoundPush", 0.5}});
    Row("BattleField", 3, {{"River", "5.5,0,0.5"}});
    Unit(14, {{"Weight", 1}});
    Start();
    // Overlapping units end 1 apart: the lighter one moves the full 0.5, and two dummies move 0.25
    // each. Water and the edge push back by half: z goes from 1 to 1.25, and x = 11, which is 2
    // past the edge at 9, goes to 10. Fliers are moved neither by ground units nor by water.
    const struct
    {
        int Unit;
        const char* From;
        const char* To;
    } cases[] = {{14, "0.5,0,5", "1,0,5"},        {Dummy, "0,0,5", "0,0,5"},        {Flier, "0,0,5", "0,0,5"},
                 {Dummy, "0,0,-5", "-0.25,0,-5"}, {Dummy, "0.5,0,-5", "0.75,0,-5"}, {Dummy, "5.5,0,1", "5.5,0,1.25"},
                 {Flier, "5.5,0,1", "5.5,0,1"},   {Dummy, "11,0,7", "10,0,7"}};
    // The cores come before the spawned units, so the cases are counted from here.
    const int first = m_Battle->Units.Count();
    for (const auto& [unit, from, to] : cases)
        Spawn(Me, FVector3::Parse(from), unit);
    Run(1);
    CollisionUpdate(*m_Battle);
    for (int i = 0; i < std::ssize(cases); ++i)
        EXPECT_EQ(U(first + i).Position.ToString(), FVector3::Parse(cases[i].To).ToString()) << i;
}
