#include "app/tools/number_text.h"

#include "base/format.h"
#include "kit/localization.h"

// Formats have the English separators.
static std::string Localized(std::string text)
{
    if (WLLocalization::Locale().starts_with("de"))
        for (char& letter : text)
            letter = letter == ',' ? '.' : letter == '.' ? ',' : letter;
    return text;
}

std::string KSGameTools::NumberText(std::int64_t number) { return Localized(Format("{0:#,##0}", number)); }
std::string KSGameTools::DecimalText(double number) { return Localized(Format("{0:0.#}", number)); }
