// Triggers that combine others, or test a stored value.
#include "base/numbers.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/guide_function.h"
#include "guide/triggers/comparison.h"
#include "kit/guide_flags.h"
#include "kit/user_data.h"

#include <algorithm>

namespace Guides {

namespace {

using TriggerParts = std::vector<GuidePart<GuideTrigger>>;

bool IsTriggered(const GuidePart<GuideTrigger>& trigger) { return trigger && trigger->TestTriggered(); }

GUIDE_TRIGGER(GuideTriggerAND, ("Triggers"), [](TriggerParts all) { return std::ranges::all_of(all, IsTriggered); });
GUIDE_TRIGGER(GuideTriggerOR, ("Triggers"), [](TriggerParts all) { return std::ranges::any_of(all, IsTriggered); });

enum class CoreSourceType
{
    Account,
    PlayerPrefs,
    Guide,
    GameConfig,
    Cache
};
EnumNames Names(CoreSourceType) { return {"Account", "PlayerPrefs", "Guide", "GameConfig", "Cache"}; }

enum class CoreCondition
{
    HasKey,
    Equals,
    NotEquals,
    Contains,
    NotContains,
    LargeEquals,
    Large,
    LessEquals,
    Less,
    BitContains,
    BitNotContains
};
EnumNames Names(CoreCondition)
{
    return {"HasKey", "Equals",     "NotEquals", "Contains",    "NotContains",   "LargeEquals",
            "Large",  "LessEquals", "Less",      "BitContains", "BitNotContains"};
}

enum class CoreValueType
{
    String,
    Number,
    Integer
};
EnumNames Names(CoreValueType) { return {"String", "Number", "Integer"}; }

// A stored value, read as the type that the trigger tests; null when there is none.
template <class Store> CoreValue ReadStored(bool isStored, CoreValueType type, Store read)
{
    if (!isStored)
        return {};
    if (type == CoreValueType::String)
        return read(std::string());
    return type == CoreValueType::Number ? read(0.0f) : read(std::int32_t());
}

CoreValue ValueOf(CoreSourceType source, const std::string& key, CoreValueType type)
{
    switch (source) {
    case CoreSourceType::Account:
        return DataCenter::Account().getAttribute(key);
    case CoreSourceType::GameConfig:
        return KSGameConfigDataCenter::GConfig().getAttribute(key);
    case CoreSourceType::Cache:
        return ReadStored(KSGameData.HasData(key), type, [&]<class T>(T) -> CoreValue {
            try {
                return KSGameData.GetData<std::conditional_t<std::is_same_v<T, float>, double, T>>(key);
            } catch (const KESTOVA::CoreObjects::ConversionError&) { // A text.
                return {};
            }
        });
    default:
        break;
    }
    const std::string setting = source == CoreSourceType::Guide ? GuideFlags::SettingOf(key) : key;
    return ReadStored(StoredSettings::Has(setting), type, [&]<class T>(T) -> CoreValue {
        if constexpr (std::is_same_v<T, std::string>)
            return StoredSettings::Text(setting);
        else if constexpr (std::is_same_v<T, float>)
            return static_cast<double>(StoredSettings::Float(setting));
        else
            return static_cast<std::int32_t>(StoredSettings::Int(setting));
    });
}

std::optional<CmpType> ComparisonOf(CoreCondition condition)
{
    switch (condition) {
    case CoreCondition::Equals:
        return CmpType::Equals;
    case CoreCondition::NotEquals:
        return CmpType::NotEquals;
    case CoreCondition::LargeEquals:
        return CmpType::GreatEquals;
    case CoreCondition::Large:
        return CmpType::Great;
    case CoreCondition::LessEquals:
        return CmpType::LessEquals;
    case CoreCondition::Less:
        return CmpType::Less;
    default:
        return std::nullopt;
    }
}

bool TestText(const CoreValue& value, CoreCondition condition, const std::string& operand)
{
    const bool isText = value.type() == CoreValue::Type::String;
    const bool equals = isText && value.ToString() == operand;
    const bool contains = isText && value.ToString().find(operand) != std::string::npos;
    switch (condition) {
    case CoreCondition::HasKey:
        return !value.isNull();
    case CoreCondition::Equals:
        return equals;
    case CoreCondition::NotEquals:
        return !equals;
    case CoreCondition::Contains:
        return contains;
    case CoreCondition::NotContains:
        return !contains;
    default:
        return false;
    }
}

// Bits count from 1; 0 is the highest, like 32.
bool TestInteger(std::int64_t value, CoreCondition condition, std::int32_t operand)
{
    const bool hasBit = value >> ((operand - 1) & 31) & 1;
    if (condition == CoreCondition::BitContains || condition == CoreCondition::BitNotContains)
        return hasBit == (condition == CoreCondition::BitContains);
    const auto comparison = ComparisonOf(condition);
    return comparison && Compare<std::int64_t>(*comparison, value, operand);
}

GUIDE_TRIGGER(GuideTriggerCore, ("Source", "Condition", "ValueType", "Key", "Value"),
              [](CoreSourceType source, CoreCondition condition, CoreValueType type, std::string key,
                 std::string operand) {
                  const CoreValue value = ValueOf(source, key, type);
                  if (type == CoreValueType::String)
                      return TestText(value, condition, operand);
                  const bool isWhole = value.type() == CoreValue::Type::Int || value.type() == CoreValue::Type::UInt;
                  if (type == CoreValueType::Integer) {
                      const auto number = Numbers::ParseInt32(operand);
                      return isWhole && number && TestInteger(value.ToInt64(), condition, *number);
                  }
                  const auto number = Numbers::ParseReal(operand);
                  const auto comparison = ComparisonOf(condition);
                  return (isWhole || value.type() == CoreValue::Type::Real) && number && comparison &&
                         Compare(*comparison, value.ToReal(), *number);
              });

} // namespace

} // namespace Guides
