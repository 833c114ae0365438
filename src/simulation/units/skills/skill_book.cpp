/*
 * Compiles the record store's rows into linked tables that battles read through pointers. The
 * constructor first creates empty entries for skills and buffs, then fills filters, projectiles,
 * buffs, effects and finally skills, so that each step can point at what came before. Entries are
 * filled in place, and a std::map never moves its nodes, so a pointer taken early stays valid and
 * later sees the finished row. Problems go through `Columns` into the one `faults` list.
 */
#include "simulation/units/skills/skill_book.h"

#include "base/format.h"
#include "coreobjects/links.h"
#include "datacenters/data_center.h"
#include "simulation/units/skills/columns.h"

namespace {

ProjectileData CompileProjectile(Columns columns)
{
    const auto& row = columns.Row<CoreObjects::Projectile>();
    // Half of Para2 becomes the radius, so a Para2 of 3 gives 1.5.
    const ProjectileData data{row.SerialNumber(), static_cast<ProjectileData::Kind>(row.Type()), FInt32(row.Speed()),
                              FInt32(row.Para1()), FInt32(row.Para2() * 0.5)};
    if (data.Speed < FInt32::Quarter)
        columns.Fault("Speed is too low: it would never arrive");
    // Type was cast from the column unchecked, so this test keeps unknown kinds out; it relies on
    // Point being the first kind and Boomerang the last.
    if (data.Type < ProjectileData::Kind::Point || data.Type > ProjectileData::Kind::Boomerang)
        columns.Fault(Format("there is no Type {0}", row.Type()));
    return data;
}

} // namespace

SkillBook::SkillBook(std::vector<std::string>& faults)
{
    using namespace CoreObjects;

    // Skills, effects and buffs reference each other cyclically, so skills and buffs get their addresses first.
    for (const Skill* const row : SheetRows<Skill>())
        m_Skills[row->SerialNumber()];
    for (const Buff* const row : SheetRows<Buff>())
        m_Buffs[row->SerialNumber()];

    for (SkillScopeExcluded* const row : SheetRows<SkillScopeExcluded>()) {
        Columns columns(*row, "ExcludedPara", *this, faults);
        m_Filters[row->SerialNumber()] = CreateSkillScopeExcluded(*row, columns);
    }
    // Projectiles get no empty entries in advance, so they must be compiled before the skills that
    // look them up.
    for (const Projectile* const row : SheetRows<Projectile>())
        m_Projectiles[row->SerialNumber()] = CompileProjectile({*row, "Para", *this, faults});
    for (const Buff* const row : SheetRows<Buff>()) {
        Columns columns(*row, "BuffCond", *this, faults);
        m_Buffs[row->SerialNumber()] = CompileBuff(columns);
    }
    // Effects have no early entries either: CompileSkill finds them by serial and reads their
    // NeededScope, so they must be complete by then.
    for (const Effect* const row : SheetRows<Effect>()) {
        Columns columns(*row, "EffectCond", *this, faults);
        m_Effects[row->SerialNumber()] = CreateEffect(columns);
    }
    for (Skill* const row : SheetRows<Skill>())
        CompileSkill(*row, faults);
}

void SkillBook::CompileSkill(CoreObjects::Skill& row, std::vector<std::string>& faults)
{
    using CoreObjects::SKILL_TYPE;

    // The entry exists since the constructor's first loop, and other rows may already point at it,
    // so it is filled in place.
    SkillData& data = m_Skills[row.SerialNumber()];
    data.Serial = row.SerialNumber();
    data.Silenced = row.Silenced() != 0;
    data.AirFire = row.AirFire();
    data.HasCamera = row.HasCamera() != 0;
    data.HideMode = row.HideMode();

    Columns trigger(row, "TiggerCond", *this, faults);
    data.IsUnitSkill = row.SkillType() == static_cast<int>(SKILL_TYPE::UNIT);
    if (data.IsUnitSkill) {
        data.Trigger = static_cast<SKILL_TRIGGER>(trigger.Byte(1));
        // The text must be exactly "0": an empty column or "0.0" doesn't make the skill instant.
        data.IsInstant = data.Trigger == SKILL_TRIGGER::TRIGGER_CD && trigger.Text(2) == "0";
        data.UnitCondition = CreateUnitTriggerCond(data.Trigger, trigger);
    }
    data.CardCondition = CreateCardTriggerCond(trigger);

    Columns scope(row, "ScopeCond", *this, faults);
    data.ScopeType = static_cast<SKILL_SCOPE>(row.ScopeType());
    data.Scope = CreateSkillScope(scope);
    data.Excluded = scope.Excluded(row.ExcludedCondID());

    for (int slot = 1; slot <= 3; ++slot) {
        const KSEffect* const effect = Find(m_Effects, row.EffectID(slot));
        // An effect without a NeededScope fits any scope type, because value_or then compares the
        // skill's type with itself.
        if (effect && effect->NeededScope.value_or(data.ScopeType) != data.ScopeType)
            scope.Fault("Scope Type Not Match");
        else if (effect)
            data.Effects.push_back(effect);
        else if (row.EffectID(slot) != 0)
            scope.Fault(Format("KSSkill Skill[{0}] Effect{2}ID[{1}] Miss...", data.Serial, row.EffectID(slot), slot));
    }

    // Finds a row that the skill names, or reports that it is missing.
    const auto named = [&](const auto& entries, int serial, std::string_view message) {
        // Serial 0 means that the row names nothing, so it gives null without a fault.
        const auto* const found = Find(entries, serial);
        if (!found && serial != 0)
            scope.Fault(Format(message, data.Serial, serial));
        return found;
    };
    data.Projectile =
        named(m_Projectiles, row.ProjectileID(),
              "KSSkill: Skill[{0}] Projectile[{1}] Not loaded,  Plz check skill ProjectileID & Preload Prefabs.");
    if (row.ProjectileType() == 1 || row.ProjectileType() == 2)
        data.ProjectileType = static_cast<SkillData::Aim>(row.ProjectileType());

    // Returning here leaves both links null and TriggeredProb at 0, while everything set above is
    // kept.
    if (IsInLoop(row, CoreObjectManager::Current())) {
        scope.Fault("its TriggeredSkill or ComboSkill leads back to it");
        return;
    }
    // Only the address is taken, so the named skill may still be waiting for its own compilation.
    data.TriggeredSkill = named(m_Skills, row.TriggeredSkill(), "KSSkill Skill[{0}] TriggeredSkill[{1}] Miss...");
    data.TriggeredProb = row.TriggeredProb();
    data.ComboSkill = named(m_Skills, row.ComboSkill(), "[KSSkill::Initial] Skill[{0}] ComboSkill[{1}] Miss...");
}
