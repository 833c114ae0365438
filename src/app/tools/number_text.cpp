#include "app/tools/number_text.h"

#include "base/format.h"
#include "kit/localization.h"

#include <algorithm>

std::string KSGameTools::NumberText(std::int64_t number)
{
    std::string text = Format("{0:#,##0}", number);
    if (WLLocalization::Locale().starts_with("de"))
        std::ranges::replace(text, ',', '.');
    return text;
}
