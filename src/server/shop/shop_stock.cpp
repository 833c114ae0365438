#include "server/shop/shop_stock.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/strings.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/activities.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_pools.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "server/game_server.h"
#include "server/hooks.h"
#include "server/server_player.h"

#include <limits>
#include <set>

using CoreObjects::EShopType;
using CoreObjects::ShopConfig;
using CoreObjects::ShopItem;

namespace {

int ArenaOf(const CoreObjects::Account& account) { return KSArenaConfigDataCenter::GetArena(account.Trophy()); }

// Aliens come from all arenas, so that stones can buy what the player hasn't met yet.
std::vector<CoreID> PoolOfStall(EShopType type, int arena, int rarity, std::int64_t now)
{
    constexpr int AlienCardType = 2;
    if (type == EShopType::Material)
        return ChestPools::Materials(arena, rarity);
    if (type == EShopType::Card)
        return ChestPools::ObtainableCards(arena, rarity, now);
    std::vector<CoreID> aliens = ChestPools::ObtainableCards(KSArenaConfigDataCenter::GetHighestArena(), rarity, now);
    std::erase_if(aliens, [](const CoreID& id) {
        return static_cast<int>(CoreObjects::Card::Resolve(id.ID)->Type()) != AlienCardType;
    });
    return aliens;
}

// A common, a rare and an epic one, now and then a legendary one instead. Where the pool has none, the next lower.
std::vector<ShopArticle> DrawCopies(ServerPlayer& player, EShopType type)
{
    constexpr int LegendaryChance = 1500;
    ServerRandom& random = player.Server.Random;
    std::vector<ShopArticle> drawn;
    for (int rarity : {1, 2, random.Chance(LegendaryChance) ? 4 : 3}) {
        std::vector<CoreID> pool;
        for (; rarity > 0 && pool.empty(); --rarity) {
            pool = PoolOfStall(type, ArenaOf(player.Account), rarity, player.Server.UtcSeconds());
            std::erase_if(pool,
                          [&](const CoreID& id) { return std::ranges::count(drawn, id.ID, &ShopArticle::ID) > 0; });
        }
        if (pool.empty())
            continue;
        const std::int64_t id = random.Pick(pool).ID;
        const bool isLocked =
            type == EShopType::Alien &&
            !player.Server.Records.FindByTemplate<CoreObjects::CardEntity>(player.Account.CardBackpack(), id);
        drawn.push_back({.Stall = type, .ID = id, .InStones = isLocked});
    }
    return drawn;
}

// When an offer of this row would end if it began now; nullopt while it isn't available to the player.
std::optional<std::int64_t> EndOfOffer(const ShopConfig& row, const CoreObjects::Account& account, std::int64_t now)
{
    const std::int64_t period = std::max<std::int64_t>(row.BannerPeriod(), Dates::SecondsPerDay);
    std::int64_t end =
        std::min(Dates::StartOfDay(now) + period, Dates::ParseUtc(row.EndDate()).value_or(Dates::Latest));
    if (row.Type() == EShopType::Zodiac) {
        const auto zodiac = KSZodiacActivityDataCenter::GetZodiacData(now);
        end = zodiac ? std::min(end, zodiac->EndDate) : now;
    }
    const bool hasBegun = Dates::ParseUtc(row.StartDate()).value_or(now) <= now && row.Arena() <= ArenaOf(account);
    return hasBegun && now < end ? std::optional(end) : std::nullopt;
}

std::optional<StallStock> NextOffer(ServerPlayer& player, EShopType type, std::int64_t lastConfig)
{
    const std::int64_t now = player.Server.UtcSeconds();
    std::vector<const ShopConfig*> rows; // One that occurs "Once" is only the first offer of its type.
    for (const ShopConfig* const row : SheetRows<ShopConfig>())
        if (row->Type() == type && (lastConfig == 0 || row->Occur() != "Once") && EndOfOffer(*row, player.Account, now))
            rows.push_back(row);
    if (rows.empty())
        return std::nullopt;
    const auto last = std::ranges::find(rows, lastConfig, &ShopConfig::SerialNumber);
    const ShopConfig& row = last == rows.end() || last + 1 == rows.end() ? *rows.front() : **(last + 1);

    StallStock stall{.Type = type,
                     .Config = row.SerialNumber(),
                     .Starts = static_cast<int>(Dates::StartOfDay(now)),
                     .Ends = static_cast<int>(*EndOfOffer(row, player.Account, now)),
                     .ReadyAt = 0,
                     .Articles = {}};
    if (ShopTypes::SellsCopies(type))
        stall.Articles = DrawCopies(player, type);
    for (const CoreID& id : KSShopConfigDataCenter::GetOfferedItems(row, ArticlesOnSale(now)))
        stall.Articles.push_back({.Stall = type, .ID = id.ID});
    return stall;
}

// Each arena's pack is offered once, when the player has reached it.
bool IsOfferDue(const CoreObjects::Account& account, EShopType type, const StallStock* last, std::int64_t now)
{
    if (type == EShopType::ArenaPack)
        return !JsonText(account.ShopArenas())[std::to_string(ArenaOf(account))].Exists();
    return !last || last->Ends <= now || last->Starts > now; // The latter began when the date was wrong.
}

// The dates that reminders count from.
void PublishDates(CoreObjects::Account& account, const StallStock& stall)
{
    const int days = static_cast<int>((std::int64_t{stall.Ends} - stall.Starts) / Dates::SecondsPerDay);
    switch (stall.Type) {
    case EShopType::Card:
        return account.ShopCardsRefreshDate(stall.Ends);
    case EShopType::Alien:
        return account.ShopAliensRefreshDate(stall.Ends);
    case EShopType::Material:
        return account.ShopMaterialsRefreshDate(stall.Ends);
    case EShopType::ArenaPack:
        account.ShopArenaPackRefreshDate(stall.Starts);
        return account.ShopArenaPackAvailableDays(days);
    case EShopType::ChestOffer: {
        const ShopConfig* const row = ShopConfig::Resolve(stall.Config);
        const bool isLegendary = row && row->Days() == "ShopLegendaryChestAvailableDays";
        account.ShopChestOfferRefreshDate(stall.Starts);
        account.ShopLegendaryChestAvailableDays(isLegendary ? days : 0);
        return account.ShopEpicChestAvailableDays(isLegendary ? 0 : days);
    }
    case EShopType::FreeChest: {
        const auto next = std::ranges::find(stall.Articles, 0, &ShopArticle::Bought);
        account.ShopFreeChestsIndex(next == stall.Articles.end() ? 0 : static_cast<int>(next - stall.Articles.begin()));
        account.ShopFreeChestReadyTime(stall.ReadyAt);
        return account.ShopFreeChestRefreshDate(stall.Ends);
    }
    default:
        return;
    }
}

void RestockDaily(ServerPlayer& player) { Restock(player); }
ON_NEW_DAY(RestockDaily);

} // namespace

ShopStock ShopStock::Of(const ServerPlayer& player)
{
    return player.Server.State.Find<ShopStock>(player.ID()).value_or(ShopStock());
}

StallStock* ShopStock::Find(EShopType type)
{
    const auto found = std::ranges::find(Stalls, type, &StallStock::Type);
    return found == Stalls.end() ? nullptr : &*found;
}

void ShopStock::Save(ServerPlayer& player) const
{
    player.Server.State.Put(player.ID(), *this);
    std::vector<std::string> times;
    for (const StallStock& stall : Stalls) {
        PublishDates(player.Account, stall);
        for (const ShopArticle& article : stall.Articles) {
            const ShopItem* const item = ShopTypes::SellsCopies(stall.Type) ? nullptr : ShopItem::Resolve(article.ID);
            if (item && item->TimesIndex() > 0 && article.Limit())
                times.push_back(Format(R"("{0}":[{1},{2},{3},{4}])", item->TimesIndex(), *article.Limit(),
                                       *article.Left(), stall.Ends, stall.Starts));
        }
    }
    player.Account.ShopTimesInfo('{' + Strings::Join(times, ",") + '}');
}

ShopStock Restock(ServerPlayer& player)
{
    std::set<EShopType> types;
    for (const ShopConfig* const row : SheetRows<ShopConfig>())
        types.insert(row->Type());

    ShopStock stock = ShopStock::Of(player);
    bool hasChanged = false;
    for (const EShopType type : types) {
        StallStock* const last = stock.Find(type);
        if (!IsOfferDue(player.Account, type, last, player.Server.UtcSeconds()))
            continue;
        std::optional<StallStock> next = NextOffer(player, type, last ? last->Config : 0);
        if (!next)
            continue;
        (last ? *last : stock.Stalls.emplace_back()) = std::move(*next);
        if (type == EShopType::ArenaPack)
            MarkArenaPack(player.Account, false);
        hasChanged = true;
    }
    if (hasChanged)
        stock.Save(player);
    return stock;
}

std::vector<std::int64_t> ArticlesOnSale(std::int64_t now)
{
    constexpr int Sunday = 0, Saturday = 6;
    std::vector<std::int64_t> onSale;
    if (Dates::Weekday(now) == Saturday || Dates::Weekday(now) == Sunday)
        for (const ShopItem* const item : SheetRows<ShopItem>())
            if (!item->PromotionShopItem().empty())
                onSale.push_back(item->SerialNumber());
    return onSale;
}

void MarkArenaPack(CoreObjects::Account& account, bool bought)
{
    std::map<std::string, bool> packs{{std::to_string(ArenaOf(account)), bought}};
    for (const auto& [arena, wasBought] : JsonText(account.ShopArenas()).Members())
        packs.emplace(arena, wasBought.AsBool().value_or(false));
    std::vector<std::string> entries;
    entries.reserve(packs.size());
    for (const auto& [arena, isBought] : packs)
        entries.push_back(Format(R"("{0}":{1})", arena, isBought ? "true" : "false"));
    account.ShopArenas('{' + Strings::Join(entries, ",") + '}');
}
