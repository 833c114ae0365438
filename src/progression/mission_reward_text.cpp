#include "progression/mission_reward_text.h"

#include "app/tools/chest_texts.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/strings.h"
#include "datacenters/chests/chest_config.h"
#include "kit/localization.h"

std::string MissionRewardText(const CoreID& chestConfig, int experience)
{
    constexpr int GoldText = 1091131, RareText = 1091132, EpicText = 1091133, LegendaryText = 1091134;
    constexpr int ExperienceText = 1091136;
    const bool hasChest = chestConfig.ID != 0;
    const auto chest =
        hasChest ? KSChestConfigDataCenter::GetChestConfig(chestConfig) : KSChestConfigDataCenter::SChestConfig{};

    std::vector<std::string> lines;
    const auto add = [&lines](std::string_view icon, int textID, int minimum, int maximum) {
        if (maximum > 0)
            lines.push_back(Format("<sprite name={0}> {1}", icon,
                                   Format(WLLocalization::Get(textID), KSGameTools::RangeText(minimum, maximum))));
    };
    add("gold", GoldText, chest.ResourceMin, chest.ResourceMax);
    add("experience", ExperienceText, experience, experience);
    add("rare", RareText, chest.Rare, chest.Rare_NumMax);
    add("epic", EpicText, chest.Epic, chest.Epic_NumMax);
    add("lengendary", LegendaryText, chest.Legendary, chest.Legendary_NumMax);
    if (hasChest)
        for (const std::string& line : KSGameTools::ContainsAtLeastByMaterial(chestConfig.ID))
            lines.push_back("<sprite name=material> " + line);
    return Strings::Join(lines, "\n");
}
