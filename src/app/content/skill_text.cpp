#include "app/content/skill_text.h"

#include "base/format.h"
#include "base/numbers.h"
#include "coreobjects/records/battle/buffs.h"
#include "coreobjects/records/battle/effects.h"
#include "coreobjects/records/battle/skills.h"
#include "datacenters/cards/level_formula.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"

namespace {

using CoreObjects::EFFECT_TYPE;

// What a buff adds or takes: in percent, or an amount that may grow with the level.
int NumberOf(const CoreObjects::Buff& buff, int level)
{
    const double value = std::abs(Numbers::ParseReal(buff.BuffCond(3)).value_or(0));
    if (buff.BuffCond(2) == "1")
        return static_cast<int>(value / 100);
    if (buff.BuffCond(2) != "2")
        return static_cast<int>(value);
    return GrowWithLevel(FInt32(value), FInt32(Numbers::ParseReal(buff.BuffCond(4)).value_or(0)), level).ToInt();
}

int NumberOf(int effectID, int level)
{
    const auto* const effect = ResolveID<CoreObjects::Effect>({"Effect", effectID});
    if (!effect)
        return 0;
    if (effect->EffectType() == static_cast<int>(EFFECT_TYPE::BUFF)) {
        const std::int64_t serial = Numbers::ParseInt64(effect->EffectCond(1)).value_or(0);
        const auto* const buff = ResolveID<CoreObjects::Buff>({"Buff", serial});
        return buff ? NumberOf(*buff, level) : 0;
    }
    if (effect->EffectType() == static_cast<int>(EFFECT_TYPE::TRIGGER_SKILL)) {
        const auto* const skill =
            ResolveID<CoreObjects::Skill>({"Skill", Numbers::ParseInt64(effect->EffectCond(1)).value_or(0)});
        return skill ? NumberOf(skill->EffectID(1), level) : 0;
    }
    return GrowWithLevel(FInt32(effect->LevelValue1()), FInt32(effect->LevelValue2()), level).ToInt();
}

int NumberAgainstCore(int effectID, int level)
{
    const auto* const effect = ResolveID<CoreObjects::Effect>({"Effect", effectID});
    return effect ? (NumberOf(effectID, level) * FInt32(effect->TowerDamageMultiplier())).ToInt() : 0;
}

} // namespace

std::string SkillText(std::int64_t serial, int level)
{
    const auto* const skill = ResolveID<CoreObjects::Skill>({"Skill", serial});
    if (!skill || skill->Description().empty())
        return {};
    const auto* const triggered = ResolveID<CoreObjects::Skill>({"Skill", skill->TriggeredSkill()});
    return Format(WLLocalization::Get(skill->Description().First().ID), NumberOf(skill->EffectID(1), level),
                  NumberOf(skill->EffectID(2), level), NumberOf(skill->EffectID(3), level),
                  triggered ? NumberOf(triggered->EffectID(1), level) : 0,
                  NumberAgainstCore(skill->EffectID(1), level));
}
