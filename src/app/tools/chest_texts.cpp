/*
 * Turns a chest's configured contents into localized text. Guaranteed counts, chances and material
 * amounts are looked up by the chest's serial, and each is formatted with a text ID of its own
 * before they are put together. GuaranteedContents serves both joined variants, and
 * CertainContents combines one of them with the material texts.
 */
#include "app/tools/chest_texts.h"

#include "app/tools/number_text.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"

namespace KSGameTools {

static std::vector<std::string> GuaranteedContents(std::int64_t chest)
{
    using namespace KSGlobalString;
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    std::vector<std::string> texts;
    for (const auto& [textID, count] : {std::pair(INCLUDE_LENGENDARY, contents.Legendary),
                                        {INCLUDE_EPIC, contents.Epic},
                                        {INCLUDE_RARE, contents.Rare},
                                        {INCLUDE_MATERIAL, contents.Material}})
    {
        // A kind with a count of 0 gets no entry, so the joined texts have no gaps.
        if (count > 0)
            texts.emplace_back(Strings::Trim(Format(WLLocalization::Get(textID), count)));
    }
    return texts;
}

std::string ContainsAtLeast(std::int64_t chest) { return Strings::Join(GuaranteedContents(chest), ", "); }

std::string ContainsAtLeastType1(std::int64_t chest) { return Strings::Join(GuaranteedContents(chest), "\n"); }

std::string ContainsAtLeastByPercent(std::int64_t chest)
{
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    int textID = 1091141; // of common cards; those of the other rarities follow
    std::string text;
    // The order has to match that of the text IDs, from 1091141 for common to 1091144 for
    // legendary. Nothing is put between the texts, so a separator has to be part of them.
    for (const float percent : {contents.NormalProb, contents.RareProb, contents.EpicProb, contents.LegendaryProb})
        text += Format(WLLocalization::Get(textID++), percent);
    return text;
}

std::vector<std::string> ContainsAtLeastByMaterial(std::int64_t chest)
{
    constexpr int alienText = 1091230, weaponText = 1091220; // of rarity 1; those of 2 and 3 follow
    std::vector<std::string> texts;
    for (const auto& [type, amounts] : KSChestConfigDataCenter::GetNewMaterialInfo({"ChestConfig", chest})) {
        for (const auto& [rarity, amount] : amounts) {
            // Type 2 at rarity 3 gives 1091230 + 3 - 1 = 1091232. Every other type takes the
            // weapon texts, and rarities outside 1 to 3 are left out.
            if (rarity >= 1 && rarity <= 3)
                texts.push_back(Format(WLLocalization::Get((type == 2 ? alienText : weaponText) + rarity - 1),
                                       RangeText(amount.Min, amount.Max)));
        }
    }
    return texts;
}

std::string CertainContents(std::int64_t chest)
{
    const std::string cards = ContainsAtLeast(chest), materials = Strings::Join(ContainsAtLeastByMaterial(chest), ", ");
    // The line break is added only between two parts that both have text, so a chest with just one
    // of them gets no blank line.
    return cards + (cards.empty() || materials.empty() ? "" : "\n") + materials;
}

bool IsZodiacChip(std::int64_t chest)
{
    // The lookup takes the time as well as the chest, so the answer may change between calls. No
    // extends means false.
    const auto extends = KSChestConfigDataCenter::GetChestExtends(chest, DataCenter::Outside.UtcSeconds());
    return extends && (extends->ChipContent || extends->ZodiacContent);
}

} // namespace KSGameTools
