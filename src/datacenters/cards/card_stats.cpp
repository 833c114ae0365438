#include "datacenters/cards/card_stats.h"

#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/records/battle/effects.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/game_config.h"
#include "datacenters/cards/level_formula.h"
#include "datacenters/data_center.h"

#include <cmath>

namespace {

std::optional<double> ReadFieldReference(std::string_view reference, const CardStat& stat)
{
    const std::vector<std::string_view> parts = Strings::Split(reference, ':');
    const auto serial = parts.size() >= 3 ? Numbers::ParseInt32(parts[1]) : std::nullopt;
    const CoreObject* const record =
        serial >= 0 ? CoreObjectManager::Current().getCoreObject(parts[0], *serial) : nullptr;
    if (!record)
        return std::nullopt;
    const bool hasFactor = stat.linkId == static_cast<int>(CardStat::NumberFormat::Multiplier) && parts.size() > 3;
    return record->getAttribute(parts[2]).ToReal() * (hasFactor ? Numbers::ParseReal(parts[3]).value_or(1) : 1);
}

// Both 0 when either fails.
std::pair<double, double> ReadReferencePair(const CardStat& stat)
{
    const std::vector<std::string_view> parts = Strings::Split(stat.parameter, ',');
    const auto first = ReadFieldReference(parts[0], stat);
    const auto second = parts.size() > 1 ? ReadFieldReference(parts[1], stat) : std::nullopt;
    return first && second ? std::pair(*first, *second) : std::pair(0.0, 0.0);
}

int GrowInFloat(double base, double growth, int level)
{
    const float factor = std::pow(static_cast<float>(growth) + 1, static_cast<float>(level - 1));
    return TruncateToInt(std::floor(factor * static_cast<float>(base)));
}

int DamageOf(const CoreObjects::Effect* effect, int level)
{
    return effect ? GrowWithLevel(FInt32(effect->LevelValue1()), FInt32(effect->LevelValue2()), level).ToInt() : 0;
}

std::string FormatStat(std::string_view pattern, const CardStat::Value& value)
{
    return std::visit(
        [&](const auto& held) -> std::string {
            if constexpr (std::is_same_v<decltype(held), const std::monostate&>)
                return "";
            else
                return Format(pattern, held);
        },
        value);
}

float StatAsNumber(const CardStat::Value& value)
{
    return std::visit(
        [](auto held) {
            if constexpr (std::is_arithmetic_v<decltype(held)>)
                return static_cast<float>(held);
            else
                return 0.0f;
        },
        value);
}

} // namespace

bool CardStat::HasPresent(Present type) const
{
    return present == Present::All ||
           ((present == Present::Detail || present == Present::Brief) && (type == present || type == Present::All));
}

CardStat::Value CardStat::GetValue(int rarity, int level) const
{
    using CoreObjects::Effect;
    switch (valueType) {
    case Formula::FixedValue:
        return parameter;
    case Formula::FieldNumber:
        return ReadFieldReference(parameter, *this).value_or(0);
    case Formula::StringID:
        return DataCenter::Outside.Text(linkId);
    case Formula::LevelInterpreted: {
        const int linkedMax = CardLevels::GetCompetitionRulesMaxCardLV(CoreObjects::Card::Resolve(linkId));
        const int offset = Numbers::ParseInt32(parameter).value_or(0);
        return std::max(1, level - CardLevels::GetCompetitionRulesMaxLV(rarity) + linkedMax + offset);
    }
    case Formula::UnitHP: {
        const CoreObjects::Unit* const unit = CoreObjects::Unit::Resolve(linkId);
        return unit ? GrowInFloat(unit->MinHP(), unit->HpMultiplier(), level) : 0;
    }
    case Formula::EffectDamage:
    case Formula::CapEffectDamage:
        return DamageOf(Effect::Resolve(linkId), level);
    case Formula::EffectDamageAvg: {
        const auto divisor = static_cast<float>(ReadFieldReference(parameter, *this).value_or(0));
        return divisor == 0 ? 0.0f : static_cast<float>(DamageOf(Effect::Resolve(linkId), level)) / divisor;
    }
    case Formula::EffectTowerDamage: {
        const Effect* const effect = Effect::Resolve(linkId);
        return effect ? (DamageOf(effect, level) * FInt32(effect->TowerDamageMultiplier())).ToInt() : 0;
    }
    case Formula::CustomInterpreted: {
        const auto [base, growth] = ReadReferencePair(*this);
        return GrowInFloat(base, growth, level);
    }
    case Formula::LeveledCustomInterpreted: {
        const auto [first, last] = ReadReferencePair(*this);
        const int steps = CardLevels::GetDefaultCardMaxLV(rarity) - 1;
        return steps > 0 ? first + (last - first) / steps * (level - 1) : first;
    }
    }
    return {};
}

bool CardStat::IsHitSpeed() const
{
    return valueType == Formula::FieldNumber && parameter.find("HitSpeed") != parameter.npos;
}

CardStat::Value CardStat::GetShownValue(int rarity, int level) const
{
    const Value value = GetValue(rarity, level);
    if (!IsHitSpeed())
        return value;
    const double seconds = std::get<double>(value);
    return seconds > 0 ? TruncateToInt(std::nearbyint(250 / seconds)) : 0;
}

std::string CardStat::GetContent(int rarity, int level, bool useDescription) const
{
    return FormatStat(useDescription ? DataCenter::Outside.Text(descriptionId) : "{0}", GetValue(rarity, level));
}

std::string CardStat::GetNextDifferenceValue(int rarity, int level, float& nextDifference) const
{
    const bool grows = level < CardLevels::GetDefaultCardMaxLV(rarity);
    nextDifference = grows ? StatAsNumber(GetValue(rarity, level + 1)) - StatAsNumber(GetValue(rarity, level)) : 0;
    return GetContent(rarity, level, true);
}

std::string CardStat::Attribute2Format(const Value& value) const
{
    const std::string label = DataCenter::Outside.Text(descriptionId);
    const std::size_t brace = label.find('{');
    return brace == label.npos ? FormatStat("{0}", value) : label.substr(brace);
}

std::string CardStat::Attribute2Str(const Value& value) const { return FormatStat(Attribute2Format(value), value); }

std::vector<CardStat> StandardStats(const CoreObjects::Card& card)
{
    using enum CardStat::Formula;
    using KSGlobalEnum::CARD_TYPE;
    constexpr int HealthText = 1600008010, DamageText = 1600008011, SpeedText = 1600008012, CaptureText = 1600008013,
                  HealingText = 1600008014;
    constexpr auto All = CardStat::Present::All;

    const bool isSpell = card.Type() == CARD_TYPE::RACE_SKILL || card.Type() == CARD_TYPE::COMMON_SKILL;
    const auto* const unit = isSpell ? nullptr : CoreObjects::Unit::Resolve(card.CallID());
    const auto* const skill = CoreObjects::Skill::Resolve(unit ? unit->DisplayedSkill(1) : card.CallID());
    const auto* const effect = skill ? CoreObjects::Effect::Resolve(skill->EffectID(1)) : nullptr;
    const bool hurts = effect && effect->EffectType() == CoreObjects::EFFECT_TYPE::DAMAGE;

    std::vector<CardStat> rows;
    if (unit)
        rows.push_back({"health", HealthText, UnitHP, "", card.CallID(), All});
    if (hurts)
        rows.push_back({"attack", DamageText, EffectDamage, "", skill->EffectID(1), All});
    else if (effect && effect->EffectType() == CoreObjects::EFFECT_TYPE::RECOVERY)
        rows.push_back({"powers/heal", HealingText, EffectDamage, "", skill->EffectID(1), All});
    if (unit)
        rows.push_back({"speed", SpeedText, FieldNumber, Format("Unit:{0}:HitSpeed", card.CallID())});
    if (hurts && card.Type() == CARD_TYPE::BUILDING)
        rows.push_back({"range", CaptureText, CapEffectDamage, "", skill->EffectID(1)});
    return rows;
}

namespace CardLevels {

int GetDefaultCardMaxLV(int rarity) { return CoreObjects::GameConfig::InForce(0).CardMaxLV(rarity); }

int GetCompetitionRulesLV(int rarity) { return CoreObjects::GameConfig::InForce(0).CompetitionRulesCardLV(rarity); }

int GetCompetitionRulesMaxLV(int rarity)
{
    return CoreObjects::GameConfig::InForce(0).CompetitionRulesMaxCardLV(rarity);
}

} // namespace CardLevels
