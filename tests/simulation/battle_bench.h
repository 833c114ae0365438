// Whole battles of a few simple units, which run the game's own state machines. No other table of the game is used, so
// balancing changes nothing here.
#pragma once

#include "base/files.h"
#include "tests/expected_errors.h"
#include "tests/simulation/units/skills/skill_bench.h"

class BattleBench : public SkillBench
{
protected:
    using Kind = BattleEvent::Kind;
    using Word = KSLSAction::Type;

    // Units, and their cards. Each has 1000 HP and a radius of 0.5, acts every 2 s and hits for 100.
    static constexpr int Brawler = 10; // command set, melee; its special skill hits for 300 in every second turn
    static constexpr int Gunner = 11;  // command set, with a projectile
    static constexpr int Soldier = 12; // real-time set
    static constexpr int Tower = 13;   // real-time set; blocks 2 x 2 cells
    static constexpr int Spell = 20, DevilCard = 21, HumanCard = 22;           // only cards
    static constexpr int Strike = 30, Smash = 31, Shot = 32;                   // skills
    static constexpr int Frozen = 40, Invisible = 41, Slow = 42, Silence = 43; // buffs that last two turns

    static constexpr int Attack = 6, Special = 13; // commands

    BattleBench()
    {
        ReadUnitLogics();
        Row("GameConfig", 1,
            {{"TypeAdvantagePlus", 1.5},
             {"CriticalCoefficient", 1.5},
             {"DefaultCrystal", 5},
             {"CrystalLimit", 10},
             {"CrystalGenerateRate", 2.8},
             {"DefaultCrystal2v2", 5},
             {"CrystalLimit2v2", 10},
             {"CrystalGenerateRate2v2", 3.2},
             {"RebuildPathTime", 0.5},
             {"CanntMoveDistance", 0.02},
             {"MaxReachRangeTurn", 10}});
        Row("BattleField", 3, {{"Locate", "-1,0,-3 1,0,-3 -3,0,-4 3,0,-4"}});

        Effect(Strike, "1 1 0 100");
        Effect(Smash, "1 1 0 300");
        Row("Projectile", 1, {{"Speed", 6.0}});
        Skill(Strike, "6", "7", {Strike}, {{"AirFire", 1}});
        Skill(Smash, "13 2", "7", {Smash}, {{"CD", 2.0}, {"Silenced", 1}});
        Skill(Shot, "6", "7", {Strike}, {{"ProjectileID", 1}, {"ProjectileType", 2}});
        Unit(Brawler, {{"Logics", "basic command"}, {"DisplayedSkill1", Strike}, {"DisplayedSkill2", Smash}});
        Unit(Gunner, {{"Logics", "basic command"}, {"DisplayedSkill1", Shot}});
        Unit(Soldier, {{"Logics", "basic field"}, {"DisplayedSkill1", Strike}, {"AlertRange", 40.0}});
        Unit(Tower, {{"Logics", "basic field tower"},
                     {"DisplayedSkill1", Shot},
                     {"UnitType", 1},
                     {"MaxRange", 5.0},
                     {"GridWidth", 2},
                     {"GridHeight", 2},
                     {"GridOffset", "0.5,0,0.5"}});

        const Fields twoTurns{{"BuffCancel1", "0"}, {"Cancel1Cond1", "3"}};
        Buff(Frozen, "11", twoTurns);
        Buff(Invisible, "18", twoTurns);
        Buff(Slow, "6 0 0 1", twoTurns);
        Buff(Silence, "15", twoTurns);

        Skill(Spell, "0", "4 3 0 3 0 0 0", {Strike}, {{"SkillType", 0}});
        Effect(HumanCard, "11");
        Skill(HumanCard, "1", "0", {HumanCard}, {{"SkillType", 1}, {"CD", 2.0}});
        Skill(DevilCard, "1 3 1", "0", {}, {{"SkillType", 1}, {"CD", 2.0}});
        Row("Card", HumanCard, {{"Type", 3}, {"Race", 1}, {"CallID", HumanCard}});
        Row("Card", DevilCard, {{"Type", 3}, {"Race", 2}, {"CallID", DevilCard}});
    }

    // A card of its own for each entry, with serials from 1000 on; each costs 3.
    void Deck(int player, const std::vector<int>& units)
    {
        m_Setup.Players.resize(std::max<std::size_t>(m_Setup.Players.size(), player < 2 ? 2 : 4));
        for (const int unit : units) {
            const int type = unit == Spell ? 4 : unit == Tower ? 1 : 2;
            Row("Card", m_NextCard, {{"Type", type}, {"CallID", unit}, {"Count", 1}, {"MaxLV", 9}, {"Cost", 3}});
            m_Setup.Players[player].Deck.push_back({m_NextCard++, 1});
        }
    }

    // The enemy is the AI. Nothing has happened yet; units are numbered from the first of side 0.
    BattleSimulation& Begin(const std::vector<int>& mine = {}, const std::vector<int>& enemies = {})
    {
        Deck(0, mine);
        Deck(1, enemies);
        m_Setup.Players[1].IsAI = true;
        EXPECT_EQ(Compile(), std::vector<std::string>{});
        return *(m_Battle = std::make_unique<BattleSimulation>(*m_Tables, m_Setup, true));
    }

    KSWardlineAI& U(int sid) { return m_Battle->Units.Get(sid); }

    // Returns the number of frames it took.
    template <class Condition> int RunUntil(Condition condition)
    {
        int frames = 0;
        for (; !condition() && frames < 20000; ++frames)
            m_Battle->DoGameTurn();
        EXPECT_TRUE(condition()) << "it never happened";
        return frames;
    }
    int RunToTurnOf(int sid)
    {
        return RunUntil([&] { return m_Battle->Units.CommandWait() == &U(sid); });
    }
    int RunToState(int sid, StateID state)
    {
        return RunUntil([&] { return U(sid).State() == state; });
    }

private:
    void ReadUnitLogics()
    {
        const std::string csv = Files::Read(CONTENT_SOURCE "/tables/UnitLogic.csv").value();
        const std::vector<std::string_view> lines = Strings::Split(Strings::Trim(csv), '\n');
        const std::vector<std::string_view> columns = Strings::Split(lines[0], ',');
        for (std::size_t line = 1; line < lines.size(); ++line) {
            const std::vector<std::string_view> cells = Strings::Split(lines[line], ',');
            for (std::size_t i = 1; i < cells.size(); ++i) {
                if (!cells[i].empty())
                    Row("UnitLogic", std::stoi(std::string(cells[0])),
                        {{std::string(columns[i]), std::string(cells[i])}});
            }
        }
    }

    int m_NextCard = 1000;
};
