/*
 * Reads display values of units from the JSON text that their DeathAudio holds. An index by serial
 * number keeps the JsonText of each unit, DisplayValue looks up a key in it, and the public
 * functions convert the result to a number or vector.
 */
#include "app/tools/unit_display.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/records/battle/units.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"

#include <map>

namespace KSGameTools {

static SheetIndex s_DisplayValues([] {
    std::map<std::int64_t, JsonText> values;
    // If two units share a serial number, the first one's text stays, as emplace doesn't
    // overwrite.
    for (const auto* const unit : SheetRows<CoreObjects::Unit>())
        values.emplace(unit->SerialNumber(), JsonText(unit->DeathAudio()));
    return values;
});

static std::string DisplayValue(std::int64_t unit, std::string_view key)
{
    const auto found = s_DisplayValues->find(unit);
    return found == s_DisplayValues->end() ? "" : found->second[key].Text();
}

static float ToFloat(std::string_view text, double otherwise = 0)
{
    return static_cast<float>(Numbers::ParseReal(text).value_or(otherwise));
}

// One number scales all three axes. The fallback is 1, as 0 would shrink the unit to nothing.
Vec3 UnitScale(std::int64_t unit, std::string_view key) { return Vec3(ToFloat(DisplayValue(unit, key), 1)); }

float UnitDeathAudioToFloat(std::int64_t unit, std::string_view key) { return ToFloat(DisplayValue(unit, key)); }

Vec3 UnitDeathAudioToVector3(std::int64_t unit, std::string_view key) { return ToVector3(DisplayValue(unit, key)); }

Vec3 ToVector3(std::string_view text)
{
    const std::vector<std::string_view> parts = Strings::Split(text, ',');
    // "1,2,3" makes (1, 2, 3), and "1,2" the zero vector. A part that isn't a number makes only
    // its own axis 0.
    return parts.size() == 3 ? Vec3(ToFloat(parts[0]), ToFloat(parts[1]), ToFloat(parts[2])) : Vec3(0);
}

} // namespace KSGameTools
