/*
 * Buys from the shop as a client and checks offers, prices, limits and refusals against what the
 * client then holds. Currencies and trophies are set on the server and synced, time is moved by
 * hand, and purchases go through Buy(). Held() turns the client's account into a map, so two
 * states can be compared as a whole. The last case uses this on thousands of random requests: it
 * predicts the holdings after each one and stops at the first difference.
 */
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/cards/held_card.h"
#include "server/shop/shop_stock.h"
#include "tests/server/served_test.h"

#include <random>

namespace {

using CoreObjects::EShopType;
using WLClient::ErrorCode;

class ShopRequests : public ServedTest
{
protected:
    ErrorCode Buy(EShopType stall, std::int64_t id, int count = 1)
    {
        return CodeOf(WLClient::NetBuyShopItem{stall, id, count});
    }

    // Entry must be the type that this stall lists, because std::get throws for an entry of
    // another type.
    template <class Entry> std::vector<Entry> Listed(EShopType stall)
    {
        std::vector<Entry> entries;
        for (const WLShop& list : Client.Ask(WLClient::NetGetShops{stall}).shops)
            for (const WLShopItem& entry : list.Items)
                entries.push_back(std::get<Entry>(entry));
        return entries;
    }

    // The sync matters because Held() reads the client's copy, not the server's account.
    void SetCurrencies(int gold, int stones)
    {
        Player().Account.Gold(gold);
        Player().Account.Diamond(stones);
        SyncClient();
    }

    // Currencies by their names, cards, items and lures by their ids, as the client knows them.
    using Holdings = std::map<std::string, std::int64_t>;
    // Amounts of 0 are left out, so something used up and something never owned compare as equal.
    Holdings Held()
    {
        const CoreObjects::Account& account = Client.Account();
        Holdings held{{"gold", account.Gold()}, {"stones", account.Diamond()}, {"tickets", account.Tickets()}};
        AddStacks<CoreObjects::CardEntity>(held, account.CardBackpack());
        AddStacks<CoreObjects::ItemEntity>(held, account.ItemBackpack());
        AddStacks<CoreObjects::LureEntity>(held, account.LureBackpack());
        std::erase_if(held, [](const auto& entry) { return entry.second == 0; });
        return held;
    }

private:
    // Stacks whose record the client doesn't have are skipped. The count is assigned, not added,
    // which relies on one stack for each template.
    template <class Entity> void AddStacks(Holdings& held, const CoreIDs& backpack)
    {
        for (const CoreID& id : backpack)
            if (const Entity* const stack = Client.Records.getCoreObject<Entity>(id))
                held[std::to_string(stack->Template())] = stack->Count();
    }
};

TEST_F(ShopRequests, TheDailyDrawLeavesOutCardsThatAreNotReleased)
{
    // The dates belong to the server's card records, so they are kept here and put back before the
    // checks, which can leave the test early.
    std::map<CoreObjects::Card*, std::string> dates;
    for (CoreObjects::Card* const card : Server->Records.getStaticCoreObjects<CoreObjects::Card>()) {
        dates[card] = card->OpenDate();
        if (card->Rarity() > 1)
            card->OpenDate("2037/01/01 00:00");
    }
    // The stock is drawn again on a new day, so the dates have to change before this step.
    PassTime(Day);
    const auto cards = Listed<WLShopItemCard>(EShopType::Card);
    const auto aliens = Listed<WLShopItemAlien>(EShopType::Alien);
    for (const auto& [card, date] : dates)
        card->OpenDate(date);

    ASSERT_FALSE(cards.empty() || aliens.empty());
    for (const auto& card : cards)
        EXPECT_EQ(CoreObjects::Card::Resolve(card.ID)->Rarity(), 1);
    for (const auto& alien : aliens)
        EXPECT_EQ(CoreObjects::Card::Resolve(alien.ID)->Rarity(), 1);
}

TEST_F(ShopRequests, EveryListIsFilledAndEndsAheadOnAnyDayInAnyArena)
{
    for (const int trophies : {300, 700, 1200, 1800, 2600}) {
        // With the hour and the day below, each round moves 400 days and an hour ahead. That is
        // one day more than 57 weeks, so each of the five rounds falls on a different weekday as
        // well as in a different arena.
        PassTime(399 * Day);
        PassTime(Hour); // Seasons that have ended take trophies.
        SyncClient();
        // Set only after the ended seasons have taken their share, then followed by another day so
        // that the new stock is drawn for this arena.
        Player().Account.Trophy(trophies);
        PassTime(Day);
        const std::vector<WLShop> lists = Client.Ask(WLClient::NetGetShops{EShopType::All}).shops;
        for (const EShopType type : {EShopType::Card, EShopType::Alien, EShopType::Material, EShopType::ArenaPack,
                                     EShopType::ChestOffer, EShopType::Zodiac, EShopType::FreeChest})
            EXPECT_EQ(std::ranges::count(lists, type, &WLShop::Type), 1) << ShopTypes::Name(type) << ' ' << trophies;
        for (const WLShopItemAlien& alien : Listed<WLShopItemAlien>(EShopType::Alien))
            EXPECT_EQ(alien.IsUnlock, HeldCard(Player().Account, alien.ID).obtained()); // Others cost stones.
        for (const WLShop& list : lists) {
            EXPECT_FALSE(ShopTypes::IsFromTables(list.Type));
            EXPECT_FALSE(list.Items.empty());
            // A list must end later than now; one that ends at this very second would already be
            // over.
            EXPECT_GT(list.Refresh, Server->UtcSeconds());
            EXPECT_EQ(CoreObjects::ShopConfig::Resolve(list.ID)->Type(), list.Type);
        }
    }
}

TEST_F(ShopRequests, TheOfferForNewcomersComesOnce)
{
    constexpr int ForNewcomers = 541500;
    Player().Account.Trophy(700);
    int days = 0;
    // Adds one for each day on which the offer is listed. A total of 7 in 30 days means it neither
    // stays longer nor comes back within that time.
    for (int day = 0; day < 30; ++day, PassTime(Day))
        for (const WLShop& list : Client.Ask(WLClient::NetGetShops{EShopType::All}).shops)
            days += list.ID == ForNewcomers;
    EXPECT_EQ(days, 7);
}

TEST_F(ShopRequests, AfterALoginAnOfferPopsUpOnOneDayOnly)
{
    Player().Account.Trophy(700);
    std::set<std::pair<EShopType, std::int64_t>> seen; // By type and end.
    int days = 0;
    for (int day = 0; day < 14; ++day, PassTime(Day)) {
        // Asked on each day before the lists: a type that is excluded here doesn't pop up, so its
        // list is passed over below.
        const auto excluded = Client.Ask(WLClient::NetShopGetPromotionSettings{}).fullAdExcludedShopTypes;
        for (const WLShop& list : Client.Ask(WLClient::NetGetShops{EShopType::All}).shops) {
            if ((list.Type != EShopType::Banner1 && list.Type != EShopType::Banner3) ||
                std::ranges::count(excluded, list.Type) > 0)
                continue;
            // An offer keeps its type and end while it runs, so a second day with the same pair
            // fails to insert.
            EXPECT_TRUE(seen.emplace(list.Type, list.Refresh).second) << "day " << day;
            ++days;
        }
    }
    // Keeps the test from passing when hardly anything pops up. The number counts offers, so a day
    // with both banners adds two.
    EXPECT_GT(days, 7);
}

TEST_F(ShopRequests, CopiesRiseInPriceUntilSoldOutAndRestockAtMidnight)
{
    SetCurrencies(20000, 0);
    const std::int64_t card = Listed<WLShopItemCard>(EShopType::Card).front().ID; // A common one: 50 at a base of 10.
    const std::int64_t held = Held()[std::to_string(card)];
    // The first two copies cost 10 and 20. After the restart the price goes on at 30, 40 and 50
    // instead of starting again, which makes 150 in all.
    EXPECT_EQ(Buy(EShopType::Card, card, 2), ErrorCode::SUCCEED);
    Restart();
    EXPECT_EQ(Buy(EShopType::Card, card, 3), ErrorCode::SUCCEED);
    EXPECT_EQ(Held()["gold"], 20000 - 10 - 20 - 30 - 40 - 50);
    EXPECT_EQ(Held()[std::to_string(card)], held + 5);
    const auto limits = Client.Ask(WLClient::NetGetLimitInfo{}).limitInfo;
    const auto own = std::ranges::find(limits, CoreID{"Card", card}, &WLClient::KSLimitInfo::CID);
    ASSERT_NE(own, limits.end());
    EXPECT_EQ(std::pair(own->remain, own->total), std::pair(45, 50));
    // One more than the 45 that are left: the whole purchase is refused, not cut down to what
    // remains. The next line takes exactly the rest.
    EXPECT_EQ(Buy(EShopType::Card, card, 46), ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH);
    EXPECT_EQ(Buy(EShopType::Card, card, 45), ErrorCode::SUCCEED);
    // Num counts the copies already bought, so it reads 50 when sold out and 0 on the next day.
    EXPECT_EQ(Listed<WLShopItemCard>(EShopType::Card).front().Num, 50);
    EXPECT_TRUE(Client.Rewards.empty());
    PassTime(Day);
    EXPECT_EQ(Listed<WLShopItemCard>(EShopType::Card).front().Num, 0);
}

TEST_F(ShopRequests, RefusalsSayWhyAndChangeNothing)
{
    SetCurrencies(999, 24);
    // Seven days also keep the weekday, which the Thursday case below needs. The holdings are
    // noted afterwards, so that nothing the new day brings counts as a change.
    PassTime(7 * Day); // The arena pack has run out.
    const Holdings before = Held();
    const struct
    {
        EShopType Stall;
        std::int64_t ID;
        int Count;
        ErrorCode Code;
    } cases[] = {{EShopType::Stone, 540101, 1, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND},
                 {EShopType::Resource, 540104, 1, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND}, // Not on sale on a Thursday.
                 {EShopType::Banner3, 541601, 1, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND},  // From arena 2 on.
                 {EShopType::Lures, 543901, 1, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND},
                 {EShopType::ArenaPack, 540601, 1, ErrorCode::ERROR_SHOP_OUT_OF_DATE},
                 {EShopType::Resource, 540101, 1, ErrorCode::ERROR_SHOP_COST_NOT_ENOUGH},
                 {EShopType::Stone, 540201, 1, ErrorCode::ERROR_SHOP_COST_NOT_ENOUGH},
                 {EShopType::ThreeGrid, 541001, 2, ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH},
                 {EShopType::Banner9, 543901, 2, ErrorCode::ERROR_SHOP_COST_TYPE_WRONG},
                 {EShopType::Banner9, 543901, -1, ErrorCode::ERROR_INVALID_PARAM},
                 {EShopType::FreeChest, 543402, 1, ErrorCode::ERROR_SHOP_NOT_OPENED}};
    for (const auto& each : cases)
        EXPECT_EQ(Buy(each.Stall, each.ID, each.Count), each.Code) << each.ID;
    // Gold costs a stone for each 20, rounded up: 481 needs 25 stones, one more than the 24 at
    // hand, while 480 would be affordable.
    EXPECT_EQ(CodeOf(WLClient::NetShopBuyResource{481}), ErrorCode::ERROR_SHOP_COST_NOT_ENOUGH);
    EXPECT_EQ(CodeOf(WLClient::NetShopBuyResource{-20}), ErrorCode::ERROR_INVALID_PARAM);
    EXPECT_EQ(Held(), before);
}

TEST_F(ShopRequests, APromotionSellsWhileItIsListed)
{
    SetCurrencies(0, 100);
    EXPECT_TRUE(Client.Ask(WLClient::NetShopGetPromotionSettings{}).promotionOnSaleItems.empty());
    PassTime(2 * Day); // Saturday.
    EXPECT_EQ(Client.Ask(WLClient::NetShopGetPromotionSettings{}).promotionOnSaleItems,
              std::vector<std::int64_t>{540101});
    // The same article is refused on a Thursday. Today it costs 20 of the 100 stones, and on
    // Monday it is gone again.
    EXPECT_EQ(Buy(EShopType::Resource, 540104), ErrorCode::SUCCEED);
    EXPECT_EQ(Held()["stones"], 80);
    PassTime(2 * Day);
    EXPECT_EQ(Buy(EShopType::Resource, 540104), ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND);
}

TEST_F(ShopRequests, ArenaPacksAndOutfitsSellOnce)
{
    SetCurrencies(5000, 5000);
    for (const auto& [stall, id] : {std::pair(EShopType::ArenaPack, 540601), {EShopType::Outfit, 543601}}) {
        EXPECT_EQ(Buy(stall, id), ErrorCode::SUCCEED);
        // A new day restocks cards, but these two stay sold.
        PassTime(Day);
        EXPECT_EQ(Buy(stall, id), ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH);
    }
    // Two purchases but a single reward message.
    EXPECT_EQ(Client.Rewards.size(), 1u);
    // With 0 trophies the pack is still listed, marked as bought. With 300 the first pack in the
    // list is one that hasn't been bought.
    for (const auto& [trophies, isBought] : {std::pair(0, true), {300, false}}) {
        Player().Account.Trophy(trophies);
        EXPECT_EQ(Listed<WLShopItemArenaPack>(EShopType::ArenaPack).at(0).Flag, isBought);
    }
}

TEST_F(ShopRequests, FreeChestsComeOneAfterTheOther)
{
    using enum EFreeChestStatus;
    const auto states = [this] {
        std::vector<EFreeChestStatus> all;
        for (const WLShopFreeChest& chest : Listed<WLShopFreeChest>(EShopType::FreeChest))
            all.push_back(chest.Buy_flag);
        return all;
    };
    // Taking the first chest starts the countdown of the second, and the third waits until its
    // turn. After four hours the second can be taken.
    EXPECT_EQ(Buy(EShopType::FreeChest, 543401), ErrorCode::SUCCEED);
    EXPECT_EQ(states(), (std::vector{Finish, Countdown, Standby}));
    EXPECT_EQ(Buy(EShopType::FreeChest, 543402), ErrorCode::ERROR_SHOP_NOT_OPENED);
    PassTime(4 * Hour);
    EXPECT_EQ(Buy(EShopType::FreeChest, 543402), ErrorCode::SUCCEED);
    // Together with the four hours this reaches midnight, when the row starts again at the first
    // chest.
    PassTime(20 * Hour);
    EXPECT_EQ(states(), (std::vector{CanBuy, Standby, Standby}));
}

// Each answer must explain every change of the holdings: a refusal none, a success its quote and its reward message.
TEST_F(ShopRequests, ThousandsOfRandomRequestsKeepTheBooks)
{
    using namespace WLClient;
    // The fixed seed gives the same requests in each run, so a step number in a failure can be
    // reached again.
    std::mt19937 random(7);
    // A number from 0 to count - 1. The count must not be 0, so lists are checked for being empty
    // before one is picked from.
    const auto below = [&](std::size_t count) { return static_cast<int>(random() % count); };
    std::map<std::string, int> successes;
    for (int step = 0; step < 3000; ++step) {
        // Fresh trophies, currencies, tickets and a chest every 60 steps, 50 times in all, keep
        // purchases possible. This comes before the holdings are noted, so it isn't taken for an
        // effect of the request.
        if (step % 60 == 0) {
            Player().Account.Trophy(below(3000));
            Player().Account.ChestDailyCrownCount(below(2) ? 100 : 10);
            Grant(Player(), {.Tickets = below(30), .Things = {{{"ChestConfig", 520001001}, 1}}});
            SetCurrencies(below(12000), below(900));
            PassTime(below(20) * Hour);
        }
        // The prediction starts from the holdings before the request. Old reward messages are
        // dropped, since those that arrive from here on are added to it.
        Holdings expected = Held();
        Client.Rewards.clear();
        const auto addLines = [&](const auto& lines) {
            for (const auto& line : lines)
                expected[std::to_string(line.ID)] += line.Count;
        };
        std::string kind, uncertain; // The one holding whose change the test can't foresee.
        ErrorCode code{};
        switch (const int roll = below(12)) {
        case 0: {
            // One in eight amounts is any 32-bit number, negative ones included; the others run
            // from -100 to 2899.
            const int gold = below(8) == 0 ? static_cast<int>(random()) : below(3000) - 100;
            kind = "gold";
            if ((code = CodeOf(NetShopBuyResource{gold})) == ErrorCode::SUCCEED) {
                // Larger amounts get a better rate, and the price is rounded up: 1000 gold cost 50
                // stones at 20 each, and 1001 cost 46 at 22 each.
                const int rate = gold <= 1000 ? 20 : gold <= 10000 ? 22 : 24;
                expected["gold"] += gold;
                expected["stones"] -= (gold + rate - 1) / rate;
            }
            break;
        }
        case 1:
        case 2: {
            const CoreIDs chests = Client.Account().ChestList();
            const auto mode = static_cast<EChestUnlockMode>(below(6));
            kind = "chest";
            // Only paying to open costs stones, and how many isn't worked out here.
            uncertain = mode == EChestUnlockMode::PayToOpen ? "stones" : "";
            // Without a chest the request names id 0.
            code = CodeOf(NetUnlockChest{chests.empty() ? 0 : chests[below(chests.size())].ID, mode});
            break;
        }
        case 3: {
            kind = "wheel";
            uncertain = "tickets";
            const auto answer = Client.Ask(NetFortuneWheelExec{static_cast<EFortuneWheelType>(below(3))});
            code = answer.errorCode;
            // The prizes are in the answer itself, so they are added here and not with the reward
            // messages below. The tickets are the price.
            for (const KSFortuneWheelResult& prize : answer.results) {
                expected["gold"] += prize.Resource;
                expected["stones"] += prize.Stone;
                for (const auto& lines : {prize.CardInfo, prize.MaterialInfo, prize.ChipInfo})
                    addLines(lines);
            }
            break;
        }
        case 4:
            kind = "reward";
            // Half of these are login rewards; the rest is split between streak chests and season
            // rewards, whose number runs from -1 to 2.
            code = below(2)   ? CodeOf(NetGetLoginReward{below(2) == 0})
                   : below(2) ? CodeOf(NetOpenStreakWinChest{below(3)})
                              : CodeOf(NetSeasonReward{static_cast<ESeasonRewardType>(below(3)), below(4) - 1});
            break;
        case 5:
            kind = "reset";
            uncertain = "stones";
            code = CodeOf(NetResetDailyCrownChest{});
            break;
        default: {
            // Brings the stock up to date first, so that the article picked is one the server now
            // sells. The sync gives the client the same account, from which the quote is made.
            const ShopStock stock = Restock(Player());
            SyncClient();
            const StallStock& stall = stock.Stalls[below(stock.Stalls.size())];
            if (stall.Articles.empty())
                continue;
            const ShopArticle article = stall.Articles[below(stall.Articles.size())];
            // Three in four purchases are for one piece. Most of the others ask for -2 to 5, and a
            // few for any 32-bit number.
            const int count = below(4) > 0 ? 1 : below(8) > 0 ? below(8) - 2 : static_cast<int>(random());
            // Quoted before buying, because the price can depend on how many were bought already.
            const auto [packs, cost] = article.Quote(count, Client.Account(), Server->UtcSeconds());
            kind = ShopTypes::Name(stall.Type);
            // Roll 6 asks for an id moved by a million and a random stall, to mix in requests that
            // fit no article.
            code = Buy(roll == 6 ? static_cast<EShopType>(below(45) + 40 * below(2)) : stall.Type,
                       roll == 6 ? article.ID + 1000000 : article.ID, count);
            if (code != ErrorCode::SUCCEED)
                break;
            // A success needs a price in the quote and a count within what was left. An article
            // without such a limit sells one piece at a time.
            ASSERT_TRUE(cost && count <= article.Left().value_or(1));
            // A chest brings exactly one reward message and other packs bring none. What is in the
            // chest is added from that message further below.
            ASSERT_EQ(Client.Rewards.size(), packs.Chest ? 1u : 0u);
            expected[cost->Currency == CoreObjects::EShopCostType::Stone ? "stones" : "gold"] -= cost->Amount;
            if (packs.Chest)
                break;
            expected["gold"] += packs.Resource.value_or(0);
            expected["stones"] += packs.Stone.value_or(0);
            if (const int thing = packs.Card.value_or(packs.Material.value_or(packs.Lure.value_or(0)))) {
                const std::int64_t gained = Held()[std::to_string(thing)] - expected[std::to_string(thing)];
                // A pack may hold a random number between Num and Range. A gain within these
                // bounds is accepted as it is; one outside is moved to the nearest bound, so the
                // comparison below fails. Without a Range both bounds are Num.
                expected[std::to_string(thing)] +=
                    std::clamp<std::int64_t>(gained, *packs.Num, packs.Range.value_or(*packs.Num));
            }
        }
        }
        for (const NetOpenChestAck& reward : Client.Rewards) {
            expected["gold"] += reward.resource;
            expected["stones"] += reward.stone;
            for (const auto& lines : {reward.cardInfo, reward.materialInfo, reward.chipInfo})
                addLines(lines);
        }
        Holdings held = Held();
        if (code == ErrorCode::SUCCEED) {
            ++successes[kind];
            if (kind == "reward" &&
                Client.Rewards.empty()) // A login gift without a chest has no message: it only adds.
                for (const auto& [name, amount] : held)
                    expected[name] = std::max(expected[name], amount);
            if (!uncertain.empty()) { // It was a price.
                // The uncertain holding may only fall, and only after a success. After a refusal
                // this is skipped, and the comparison below wants it unchanged.
                ASSERT_LE(held[uncertain], expected[uncertain]) << kind << ", step " << step;
                expected[uncertain] = held[uncertain];
            }
        }
        // Looking up a name with [] adds it with 0, so both maps drop their zeros again before
        // they are compared.
        for (Holdings* const holdings : {&held, &expected})
            std::erase_if(*holdings, [](const auto& entry) { return entry.second == 0; });
        ASSERT_EQ(held, expected) << kind << ", step " << step;
        // Zeros are gone by now, so what this can still find is a negative amount.
        for (const auto& [name, amount] : held)
            ASSERT_GT(amount, 0) << name << ", step " << step;
    }
    // Refusals alone would also keep the books, so each kind of request has to succeed at least
    // once, and each stall that has articles at the end must have sold something.
    for (const char* const kind : {"gold", "chest", "wheel", "reward", "reset"})
        EXPECT_GT(successes[kind], 0) << kind;
    for (const StallStock& stall : ShopStock::Of(Player()).Stalls)
        EXPECT_TRUE(stall.Articles.empty() || successes[ShopTypes::Name(stall.Type)] > 0)
            << ShopTypes::Name(stall.Type);
}

} // namespace
