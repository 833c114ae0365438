// Fuzz test: whole battles with random tables that combine every kind of trigger, scope, effect and buff. A cast can
// kill, remove or move any unit at any point; nothing may break.
#include "tests/simulation/battle_bench.h"

namespace {

// Draws a new set of buffs, effects and skills for each battle and gives them to the units at
// random. The rows name each other by serial, so one cast can set off chains that nobody wrote by
// hand. The test then plays the battle frame by frame and checks after every turn what must hold
// whatever the tables say: no turn hangs, HP stays within its range, and passengers agree with
// their vehicles.
class RandomSkills : public BattleBench
{
protected:
    // Buff, effect and skill each have their own table, so all three can use the serials 100 to
    // 111. The fixed rows 97 to 99 lie below and are never drawn.
    static constexpr int First = 100; // of the skills, the effects and the buffs
    static constexpr int Rows = 12;

    // Replaces each # by a random row's serial.
    std::string Draw(const std::vector<std::string>& choices)
    {
        std::string text = m_Random.NextItem(choices);
        // Each # gets its own draw, so "2 # 10000 # 5000" can name two different buffs. The search
        // ends because the serials put in contain no #.
        for (std::size_t at = text.find('#'); at != text.npos; at = text.find('#'))
            text.replace(at, 1, std::to_string(AnyRow()));
        return text;
    }
    int AnyRow() { return First + m_Random.Next(Rows); }

    // Writes one buff, one effect and one skill under the same serial. A row may name one that
    // isn't drawn yet, since nothing is looked up before the battle begins. A shorter text than
    // last time leaves no old columns behind, as Numbered erases the numbers after its last one.
    void DrawRows(int serial)
    {
        // The interval is either 0 or 0.03125 seconds, which is one frame of 1/32 second. A
        // quarter of the buffs cast a skill when they end.
        Buff(serial, Draw({"0",           "2 0 0 150", "3 1",        "3 4",       "4 0 1 -5000", "5 0 1 3000",
                           "6 0 1 -3000", "7 0 0 2",   "8 0 1 2000", "9 0 0 -60", "9 0 0 20",    "10 0 1 3000",
                           "11",          "12 0",      "14 0 0 30",  "15",        "16 # 10000",  "17 4 32",
                           "18",          "19 0 0 50", "20 0 0 1",   "21"}),
             {{"BuffType", m_Random.Next(4)},
              {"BuffRule", m_Random.Next(4)},
              {"Interval", m_Random.Next(2) * 0.03125},
              {"MinDurationTime", 0.1 + m_Random.Next(2)},
              {"BuffCancel1", "0"},
              {"Cancel1Cond1", "3"},
              {"EndTriggeredSkill", m_Random.Next(4) == 0 ? AnyRow() : 0}});
        Effect(serial, Draw({"1 1 0 150",  "1 1 1 40", "2 # 10000 # 5000", "2 # 10000",       "3 1",  "4 -1",
                             "5 1",        "6 4 5",    "7 10 3000 1 0 1",  "7 12 3000 1 0 2", "8",    "9",
                             "10",         "12",       "13 # 10000",       "14 # 5000",       "17 3", "20 #",
                             "21 #",       "22",       "23 0.5 5",         "24 90 4 0.5",     "25 2", "25 3",
                             "26 1 1 -60", "26 1 0 1", "27 1 0 50"}),
               {{"LevelValue1", 1.0}, {"LevelValue2", 5.0}});

        const std::string trigger = Draw({"0 0", "0 2", "1 1", "2 0", "4 3 5 3 4", "5 1", "6", "7", "8", "9", "10",
                                          "15 1 1 60", "16 0", "16 1 2 0", "17 0", "17 1 3 0"});
        const std::string scope =
            Draw({"0", "1 5", "2 5 1 1 2", "3 5 4 4 0 0", "4 5 0 4 0 0 0", "4 4 1 9 2 1 0", "5 5 3 9 1", "7",
                  "8 9 99 99 1", "10 9 99 2 99 1", "11", "12 0 3", "13 1", "13 2", "13 3", "14 1 1 2", "14 0 2 1 1 1"});
        // Scopes 8 and 10 need the effect that makes use of what they find, riding or linking.
        // Other scopes get 0, which also clears the second effect of an earlier draw.
        const int bond = scope.starts_with("8") ? Ride : scope.starts_with("10") ? Link : 0;
        // The range for the triggered skill ends by the row's own serial, so the first rows have
        // few skills to trigger and the last have nearly all.
        Skill(serial, trigger, scope, {AnyRow(), bond},
              {{"CD", 2.0},
               {"ProjectileID", m_Random.Next(2) * m_Random.Range(1, 4)},
               {"ProjectileType", m_Random.Next(3)},
               {"TriggeredSkill", m_Random.Next(4) == 0 ? m_Random.Range(First, serial + 1) : 0},
               {"TriggeredProb", 5000}});
    }

    static constexpr int Ride = 97, Link = 98, Mark = 99;
    // The fixed seed repeats the same tables on every run. The draws run on from battle to battle,
    // so a failure in battle 7 needs the battles before it as well.
    KSRandom m_Random{1};
};

TEST_F(RandomSkills, BreakNoRuleOfTheBattle)
{
    Effect(Ride, "15");
    Effect(Link, "16");
    // The mark that scopes 8 and 10 name as 99. Every unit gets skill 99 below, whose effect binds
    // this buff, so that those scopes have something to find.
    Buff(Mark, "0", {{"BuffType", 0}});
    Effect(Mark, "2 99 10000");
    Skill(Mark, "0 0", "0", {Mark});
    Row("Projectile", 2, {{"Speed", 9.0}, {"Type", 1}, {"Para1", 6.0}, {"Para2", 2.0}});
    Row("Projectile", 3, {{"Speed", 9.0}, {"Type", 2}, {"Para1", 6.0}, {"Para2", 2.0}});
    for (const int unit : {Brawler, Gunner, Soldier, Tower})
        Row("UnitBody", unit, {{"SummonPoint1", "0,0,1"}, {"MountPoints", unit % 2 + 1}});
    Deck(0, {Brawler, Gunner, Soldier, Tower, Brawler});
    Deck(1, {Brawler, Gunner, Soldier, Gunner});
    m_Setup.Players[0].IsAI = true;

    // BATTLES in the environment sets how many are played. atoi turns text that isn't a number
    // into 0, and then no battle runs.
    const int battles = std::getenv("BATTLES") ? std::atoi(std::getenv("BATTLES")) : 25;
    for (int number = 0; number < battles; ++number) {
        for (int serial = First; serial < First + Rows; ++serial)
            DrawRows(serial);
        for (const int unit : {Brawler, Gunner, Soldier, Tower})
            Row("Unit", unit,
                {{"Critical", 30.0},
                 {"OtherSkill1", Mark},
                 {"OtherSkill2", AnyRow()},
                 {"OtherSkill3", AnyRow()},
                 {"OtherSkill4", AnyRow()}});

        BattleSimulation& battle = Begin();
        int turnStart = 0;
        // Three ways to stop: the battle is decided, 60 * 32 = 1920 frames have passed, or
        // summoning has brought the units to 100, which would make each turn ever slower.
        while (!battle.IsOver() && battle.GameFrame() < 60 * 32 && battle.Units.Count() < 100) {
            battle.DoGameTurn();
            // The count starts again with each turn and in each frame without a command wait. So
            // it takes 640 frames of unbroken waiting to count as a hang.
            if (!Events(Kind::TurnStarted).empty() || !battle.Units.CommandWait())
                turnStart = battle.GameFrame();
            ASSERT_LT(battle.GameFrame() - turnStart, 20 * 32) << "a turn hangs in battle " << number;
            for (const KSWardlineAI* const unit : battle.Units.AliveAIs()) {
                // A dying unit can still be listed with no HP left, so the rules below don't apply
                // to it.
                if (unit->IsDeadOrWillDestroy())
                    continue;
                ASSERT_TRUE(unit->HP.Current > 0 && unit->HP.Current <= unit->HP.Maxmal) << "battle " << number;
                // Checked both ways: a passenger has a living vehicle, and a unit with a living
                // vehicle is a passenger. A vehicle that is about to be destroyed counts as none.
                ASSERT_EQ(unit->IsPassenger, unit->Bonds.Vehicle() && !unit->Bonds.Vehicle()->IsDeadOrWillDestroy())
                    << "battle " << number;
            }
        }
    }
}

} // namespace
