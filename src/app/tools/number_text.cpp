/*
 * Writes numbers with English separators first and adapts them to the locale in one place,
 * Localized. Ranges, amounts and progress are built from NumberText, and a single amount is a
 * range whose ends are equal. Dates instead take their order and separators from a localized
 * pattern.
 */
#include "app/tools/number_text.h"

#include "base/format.h"
#include "kit/localization.h"

#include <chrono>

namespace KSGameTools {

// Formats have the English separators.
static std::string Localized(std::string text)
{
    // Both signs are swapped in one pass, since two replacements in a row would make them all
    // alike: "1,234.5" becomes "1.234,5".
    if (WLLocalization::Locale().starts_with("de"))
        for (char& letter : text)
            letter = letter == ',' ? '.' : letter == '.' ? ',' : letter;
    return text;
}

std::string NumberText(std::int64_t number) { return Localized(Format("{0:#,##0}", number)); }
std::string DecimalText(double number) { return Localized(Format("{0:0.#}", number)); }

std::string RangeText(std::int64_t minimum, std::int64_t maximum)
{
    return maximum > minimum ? NumberText(minimum) + "–" + NumberText(maximum) : NumberText(minimum);
}

std::string AmountText(std::int64_t amount) { return AmountText(amount, amount); }
std::string AmountText(std::int64_t minimum, std::int64_t maximum) { return "×" + RangeText(minimum, maximum); }

std::string ProgressText(std::int64_t value, std::int64_t target)
{
    return NumberText(value) + "/" + NumberText(target);
}

std::string DateText(std::int64_t utcSeconds)
{
    constexpr int Pattern = 1600000040;
    using namespace std::chrono;
    // The day is that of UTC, not of the device's time zone. Rounding down also holds before 1970:
    // -1 is 1969/12/31.
    const year_month_day date(floor<days>(sys_seconds(seconds(utcSeconds))));
    return Format(WLLocalization::Get(Pattern, "{0}/{1}/{2}"), static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()));
}

} // namespace KSGameTools
