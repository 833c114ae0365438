// A battle fixture for skills: its units stand still and do only what a test makes them do. Each side has a core, far
// off at its end of the field.
//
// Numbered columns are written as one text, the row's type first and "-" for an empty one:
//
//     Effect(1, "1 1 0 50");       // EffectType 1 with EffectCond1 to 3: 50 damage
//     Skill(1, "6", "13 3", {1});  // an attack on all enemies
//     Start();
//     Cast(Spawn(0), 1);
#pragma once

#include "base/strings.h"
#include "simulation/battle_simulation.h"
#include "tests/coreobjects/tables.h"

#include <memory>

class SkillBench : public Tables
{
protected:
    static constexpr int Dummy = 1;      // a Unit with 1000 HP that stands on the ground, and its Card
    static constexpr int Flier = 2;      // the same in the air
    static constexpr int Core = 3;       // the same as a core
    static constexpr int NoAttack = 999; // their shared attack, which does nothing
    static constexpr WLBattlePlayerID Me{0, 0};
    static constexpr WLBattlePlayerID Enemy{1, 0};

    SkillBench()
    {
        Skill(NoAttack, "6", "6", {});
        Unit(Dummy);
        Unit(Flier, {{"FlyUnit", 1}});
        Unit(Core, {{"UnitType", 0}});
        Row("UnitBody", Dummy, {});
        Row("Card", Dummy, {{"Type", 2}, {"CallID", Dummy}, {"Count", 1}, {"MaxLV", 1}});
        Row("BattleField", 3,
            {{"Locate", "0,0,-14"},
             {"LocateWin", "0,0,0"},
             {"Range", "0,0,-6"},
             {"MagicStart", "0,0,-10"},
             {"DefenceArea1", "0,0-17,15"}});
        Row("GameConfig", 1,
            {{"SpellsValue", 1.0},
             {"DevilGuardsDeployRadius", 3.0},
             {"CriticalCoefficient", 2.0},
             {"CrystalLimit", 10},
             {"DefaultCrystal", 5},
             {"CrystalGenerateRate", 3.0}});

        int serial = 0;
        const auto logic = [&](const char* state, const char* name, Fields more = {}) {
            Row("UnitLogic", ++serial, {{"Set", "still"}, {"State", state}, {"Logic", name}});
            Row("UnitLogic", serial, more);
        };
        logic("POP", "KSPopLogic");
        logic("BIRTH", "KSBirthLogic");
        logic("SEARCH_MOVE", "KSKeepIdleLogic");
        logic("READY", "KSKeepIdleLogic");
        logic("MOVE", "KSDevilMoveLogic");
        logic("PERFORM_ATTACK", "KSKeepIdleLogic");
        logic("PUSH_BACK", "KSPushBackLogic");
        logic("DEATH", "KSDeathLogic");
        logic("GLOBAL", "KSCondLogic", {{"Event", "PUSHBACK"}, {"NextState", "PUSH_BACK"}});
        logic("GLOBAL", "KSCondLogic", {{"Event", "DRIFT"}, {"NextState", "PUSH_BACK"}});

        m_Setup.Players.resize(2);
    }

    // Rows. Another call for the same row adds to it.
    void Row(const std::string& table, std::int64_t serial, const Fields& fields)
    {
        Fields& row = m_Rows[table][serial];
        for (const auto& [name, value] : fields)
            row.insert_or_assign(name, value);
    }
    void Unit(int serial, const Fields& more = {})
    {
        Row("Unit", serial,
            {{"UnitType", 2},
             {"MinHP", 1000},
             {"Weight", 3},
             {"HitSpeed", 2.0},
             {"Speed", 4.0},
             {"MaxRange", 1.0},
             {"DisplayedSkill1", NoAttack},
             {"Logics", "still"}});
        Row("Unit", serial, more);
    }
    void Skill(int serial, std::string_view trigger, std::string_view scope, const std::vector<int>& effects,
               const Fields& more = {})
    {
        Row("Skill", serial, {{"SkillType", 2}});
        Numbered("Skill", serial, "", "TiggerCond", trigger);
        Numbered("Skill", serial, "ScopeType", "ScopeCond", scope);
        for (std::size_t i = 0; i < effects.size(); ++i)
            Row("Skill", serial, {{Format("Effect{0}ID", i + 1), effects[i]}});
        Row("Skill", serial, more);
    }
    void Effect(int serial, std::string_view columns, const Fields& more = {})
    {
        Numbered("Effect", serial, "EffectType", "EffectCond", columns);
        Row("Effect", serial, more);
    }
    // A removable, permanent buff with a class of its own.
    void Buff(int serial, std::string_view columns, const Fields& more = {})
    {
        Row("Buff", serial,
            {{"BuffType", 1},
             {"BuffClass", std::to_string(serial)},
             {"MinDurationTime", 3600.0},
             {"MaxDurationTime", 3600.0}});
        Numbered("Buff", serial, "BuffEffect", "BuffCond", columns);
        Row("Buff", serial, more);
    }

    // Compiles the rows as they are now, and returns their errors.
    const std::vector<std::string>& Compile()
    {
        m_Battle.reset();
        m_Store.unload();
        Load(m_Rows);
        const RecordScope scope(m_Store);
        m_Tables = std::make_unique<BattleTables>(Get<CoreObjects::GameConfig>(1));
        return m_Tables->Faults();
    }

    // A new battle. The starting units keep it from ending, but no search finds them.
    void Start()
    {
        ASSERT_EQ(Compile(), std::vector<std::string>{});
        for (BattleSetup::Player& player : m_Setup.Players)
            if (player.Deck.empty())
                player.Deck = {{Dummy, 1}};
        m_Battle = std::make_unique<BattleSimulation>(*m_Tables, m_Setup, true);
        for (int sid = 0; sid < m_Battle->Units.Count(); ++sid)
            m_Battle->Units.RemoveAIFromMap(m_Battle->Units.Get(sid));
        Spawn(Me, {0, 0, -14}, Core);
        Spawn(Enemy, {0, 0, 14}, Core);
    }

    KSWardlineAI& Spawn(WLBattlePlayerID player, FVector3 position = {}, int unit = Dummy, int level = 1)
    {
        KSWardlineAI& spawned = m_Battle->Units.Create(
            *m_Tables->FindUnit(unit), {.PlayerID = player, .Level = level, .MaxLevel = 9, .Position = position});
        spawned.ChangeState(StateID::SEARCH_MOVE);
        return spawned;
    }

    const SkillData& SkillRow(int serial) const { return *m_Tables->Skills.FindSkill(serial); }
    KSUnitSkill& Give(KSWardlineAI& unit, int skill)
    {
        unit.Skills.CreateSkill(&SkillRow(skill));
        return *unit.Skills.GetSkill(SkillRow(skill));
    }
    void Cast(KSWardlineAI& unit, int skill)
    {
        unit.Skills.CastSkill(Give(unit, skill).Data.Trigger, &SkillRow(skill), true);
    }
    void Bind(KSWardlineAI& unit, int buff, KSWardlineAI* caster = nullptr)
    {
        unit.Buffs.BindBUFF(*m_Tables->Skills.FindBuff(buff), caster, unit.Level, unit.LevelRatio);
    }

    void Run(int frames)
    {
        for (int frame = 0; frame < frames; ++frame)
            m_Battle->DoGameTurn();
    }

    // The events of a kind since the last call.
    std::vector<BattleEvent> Events(BattleEvent::Kind kind)
    {
        std::vector<BattleEvent> events;
        m_Battle->TakeEvents(events);
        std::erase_if(events, [&](const BattleEvent& event) { return event.Type != kind; });
        return events;
    }

    BattleSetup m_Setup;
    std::unique_ptr<BattleTables> m_Tables;
    std::unique_ptr<BattleSimulation> m_Battle;

    void Numbered(const std::string& table, int serial, const std::string& typeColumn, const std::string& name,
                  std::string_view text)
    {
        int number = typeColumn.empty() ? 1 : 0;
        for (const std::string_view part : Strings::Split(text, ' ')) {
            if (number == 0)
                Row(table, serial, {{typeColumn, std::stoi(std::string(part))}});
            else
                Row(table, serial, {{name + std::to_string(number), part == "-" ? "" : std::string(part)}});
            ++number;
        }
        for (Fields& row = m_Rows[table][serial]; row.erase(name + std::to_string(number));)
            ++number;
    }

private:
    std::map<std::string, std::map<std::int64_t, Fields>> m_Rows;
};
