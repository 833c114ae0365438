/*
 * Chooses the configuration in force and answers questions that take several of its fields.
 * InForce() falls back from the requested record to the default one and then to an empty proxy, so
 * callers always work with a reference. The other methods read the record they are called on,
 * selecting a field by rarity, amount or country.
 */
#include "coreobjects/records/game_config.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "coreobjects/global_enum.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace CoreObjects {

REGISTER_RECORDS(GameConfig);

GameConfig& GameConfig::InForce(std::int64_t serial, CoreObjectManager& store)
{
    if (serial > 0) {
        if (auto* const config = store.getCoreObject<GameConfig>(Category, serial))
            return *config;
        // Remembers the last missing serial, so repeated calls with the same one log a single
        // warning; a different missing serial logs again.
        static std::int64_t s_Missing = 0;
        if (std::exchange(s_Missing, serial) != serial)
            Log::Warning(Format("There is no GameConfig:{0}, so the default rules are in force", serial));
    }
    if (auto* const defaults = store.getDefaultCoreObject<GameConfig>(Category))
        return *defaults;
    // No data sheet is loaded yet.
    static const std::unique_ptr<CoreObject> s_Empty = store.createProxy(Category);
    return dynamic_cast<GameConfig&>(*s_Empty);
}

static int ByRarity(int rarity, int common, int rare, int epic, int legendary)
{
    using enum KSGlobalEnum::CARD_RARITY;
    switch (static_cast<KSGlobalEnum::CARD_RARITY>(rarity)) {
    case RARE:
        return rare;
    case EPIC:
        return epic;
    case LENGENDARY:
        return legendary;
    // COMMON and any number outside the enum end up here.
    default:
        return common;
    }
}

int GameConfig::CardMaxLV(int rarity) const
{
    return ByRarity(rarity, CommonCardMaxLV(), RareCardMaxLV(), EpicCardMaxLV(), LegendaryCardMaxLV());
}

int GameConfig::CompetitionRulesCardLV(int rarity) const
{
    return ByRarity(rarity, CompetitionRulesCommonCardLV(), CompetitionRulesRareCardLV(), CompetitionRulesEpicCardLV(),
                    CompetitionRulesLegendaryCardLV());
}

int GameConfig::CompetitionRulesMaxCardLV(int rarity) const
{
    return ByRarity(rarity, CompetitionRulesMaxCommonCardLV(), CompetitionRulesMaxRareCardLV(),
                    CompetitionRulesMaxEpicCardLV(), CompetitionRulesMaxLegendaryCardLV());
}

// A rate below 1 is a mistake in the table. It must not make things free.
static int DiamondsFor(int amount, double perDiamond)
{
    // Rounds up, so a started unit costs a whole diamond: 61 seconds at 60 per diamond cost 2.
    // Zero and negative amounts cost 0.
    return static_cast<int>(std::ceil(std::max(amount, 0) / std::max(perDiamond, 1.0)));
}

int GameConfig::DiamondsForTime(int seconds) const { return DiamondsFor(seconds, ChestSpeedUpDiamond()); }

int GameConfig::DiamondsForGold(int gold) const
{
    // The size of the whole amount picks one rate for all of it: 1000 gold uses the first rate,
    // 1001 the second, 10001 the third.
    if (gold <= 1000)
        return DiamondsFor(gold, ShopStoneToResource1());
    return DiamondsFor(gold, gold <= 10000 ? ShopStoneToResource2() : ShopStoneToResource3());
}

std::string GameConfig::StorePage(std::string_view country) const
{
    // Field names can't contain dots, so the app id is spelled with underscores, as in
    // GooglePlayStorePageURL_JP_com_kestova_wardline.
    const std::string app = Strings::Replace(AppID, ".", "_");
    for (const std::string& field :
         {Format("GooglePlayStorePageURL_{0}_{1}", country, app), Format("GooglePlayStorePageURL_{0}", app)})
    {
        // The first page that isn't empty wins, so the country's goes before the app's.
        if (std::string page = getAttribute(field).ToString(); !page.empty())
            return page;
    }
    return GooglePlayStorePageURL();
}

} // namespace CoreObjects
