/*
 * Groups the rows of a lure's draw table by the rarity of the alien behind each row's mission,
 * then flattens the groups that lie under the lure's own rarity.
 */
#include "datacenters/lures.h"

#include "datacenters/data_center.h"
#include "datacenters/mission_lookups.h"

std::map<int, std::vector<CoreID>> Lures::RowsByRarity(const CoreObjects::Lure& lure)
{
    std::map<int, std::vector<CoreID>> rows;
    for (const CoreObject* const row : CoreObjectManager::Current().getStaticCoreObjects<CoreObject>(lure.Gashapon())) {
        const CoreID mission = CoreID::FromCombined(row->getAttribute("CoreID").As<std::string>());
        // A row whose mission leads to no card has no rarity, so it appears in neither result.
        if (const auto* const alien = MissionLookups::DisplayAlien(mission))
            rows[alien->Rarity()].push_back(row->ID());
    }
    return rows;
}

std::vector<CoreID> Lures::BelowGuaranteed(const CoreObjects::Lure& lure)
{
    std::vector<CoreID> below;
    for (const auto& [rarity, rows] : RowsByRarity(lure))
        if (rarity < lure.Rarity())
            below.insert(below.end(), rows.begin(), rows.end());
    return below;
}
