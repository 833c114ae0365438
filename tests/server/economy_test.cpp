#include "coreobjects/records/cards.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/action_points.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "server/economy/action_points.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/requests.h"
#include "tests/server/served_test.h"

namespace {

using CoreObjects::AchievementEntity;
using CoreObjects::CardEntity;
using CoreObjects::ChestConfig;
using WLClient::ErrorCode;

const CoreID OwnedCard{"Card", 202320}, NewAlien{"Card", 201120}, Crystal{"Item", 141000010},
    Fragment{"Item", 142206320}, SomeLure{"Lure", 570010};

struct Economy : ServedTest
{
    ErrorCode TryToPay(const Goods& price)
    {
        try {
            Pay(Player(), price, ErrorCode::ERROR_SHORT_OF_RESOURCE);
            return ErrorCode::SUCCEED;
        } catch (const Refusal& refusal) {
            return refusal.Code;
        }
    }
    AchievementEntity& Task(std::int64_t row)
    {
        return *Server->Records.FindByTemplate<AchievementEntity>(Player().Account.Achievements(), row);
    }
    int Held(const CoreID& item)
    {
        const auto* const stack = KSItemDataCenter::GetHoldItem(Player().Account, item.ID);
        return stack ? stack->Count() : 0;
    }
};

} // namespace

TEST_F(Economy, PayTakesAllOfAPriceOrNothing)
{
    const struct
    {
        Goods Price;
        ErrorCode Code;
    } refused[] = {{{.Gold = 501}, ErrorCode::ERROR_SHORT_OF_RESOURCE},
                   {{.Gold = 1, .Stones = 51}, ErrorCode::ERROR_SHORT_OF_RESOURCE},
                   {{.Gold = (std::int64_t{1} << 32) + 1}, ErrorCode::ERROR_SHORT_OF_RESOURCE},
                   {{.Gold = 1, .Things = {{Crystal, 11}}}, ErrorCode::ERROR_SHORT_OF_RESOURCE},
                   {{.Things = {{Crystal, 10}, {SomeLure, 1}}}, ErrorCode::ERROR_SHORT_OF_RESOURCE},
                   {{.Gold = -5}, ErrorCode::ERROR_INVALID_PARAM},
                   {{.Things = {{Crystal, -1}}}, ErrorCode::ERROR_INVALID_PARAM}};
    for (const auto& [price, code] : refused) {
        EXPECT_EQ(TryToPay(price), code);
        EXPECT_EQ(Player().Account.Gold(), 500);
        EXPECT_EQ(Held(Crystal), 10);
    }

    Grant(Player(), {.Things = {{OwnedCard, 2}}});
    EXPECT_EQ(TryToPay({.Gold = 500, .Things = {{Crystal, 10}, {OwnedCard, 2}, {{"Resources", 140000002}, 20}}}),
              ErrorCode::SUCCEED);
    Restart();
    EXPECT_EQ(Client.Account().Gold(), 0);
    EXPECT_EQ(Client.Account().Diamond(), 30);
    EXPECT_EQ(Client.Account().ItemBackpack().size(), 1u); // The used-up stack is gone, the card stays.
    EXPECT_EQ(Client.Account().CardBackpack().size(), 4u);
}

TEST_F(Economy, ARewardArrivesWithTheRecordsThatItNames)
{
    GrantAndShow(Player(), {.Gold = 7, .Things = {{NewAlien, 3}, {OwnedCard, 2}, {Crystal, 1}, {Fragment, 4}}}, 42);
    Client.Receive<WLClient::NetOpenChestAck>();
    const WLClient::NetOpenChestAck& reward = Client.Rewards.at(0);
    EXPECT_EQ(reward.chestID, 42);
    EXPECT_EQ(reward.resource, 7);
    EXPECT_EQ(reward.cardInfo.size(), 2u);
    EXPECT_EQ(reward.materialInfo.at(0).ID, Crystal.ID);
    EXPECT_EQ(reward.chipInfo.at(0).Count, 4);
    const auto* const card = Client.Records.getCoreObject<CardEntity>(Client.Account().CardBackpack()[4]);
    EXPECT_EQ(std::tuple(card->Template(), card->Lv(), card->Count()), std::tuple(NewAlien.ID, 1, 3));
    EXPECT_EQ(Task(130000020).Value(), 4); // Different aliens.
}

TEST_F(Economy, ChestsFillOnlyFreeSlotsAndAmountsNeverWrap)
{
    const CoreID first = Player().Account.ChestList().First();
    Grant(Player(), {.Gold = std::numeric_limits<std::int64_t>::max(), .Things = {{{"ChestConfig", 520002001}, 9}}});
    EXPECT_EQ(Server->Records.AllIn<CoreObjects::ChestEntity>(Player().Account.ChestList()).size(), 4u);
    EXPECT_EQ(Player().Account.ChestList().First(), first);
    EXPECT_EQ(Player().Account.Gold(), std::numeric_limits<int>::max());
}

TEST_F(Economy, ActionPointsRegenerateAndALevelRefillsThem)
{
    PassTime(Hour); // Time at the maximum earns nothing.
    TryToPay({.ActionPoints = 10});
    PassTime(450);
    TryToPay({.ActionPoints = 1}); // Keeps the half that has passed of the next point.
    PassTime(149);
    EXPECT_EQ(RecoverActionPoints(Player()), 20);
    PassTime(1);
    EXPECT_EQ(RecoverActionPoints(Player()), 21);
    EXPECT_EQ(ActionPoints::At(Player().Account, Server->UtcSeconds() - 3600), 21) << "by a clock that is slow";
    Grant(Player(), {.ActionPoints = 20});
    EXPECT_EQ(Player().Account.ActionPoint(), 30);

    Grant(Player(), {.Experience = 40 + 80 + 5});
    const CoreObjects::Account& account = Player().Account;
    EXPECT_EQ(std::tuple(account.Level(), account.Exp(), account.ActionPoint()), std::tuple(3, 5, 34));
    Grant(Player(), {.ActionPoints = 6, .ActionPointsOverLimit = true});
    EXPECT_EQ(RecoverActionPoints(Player()), 40);
    Grant(Player(), {.ActionPoints = 10, .Experience = 135}); // What is above the limit stays, but doesn't grow.
    EXPECT_EQ(RecoverActionPoints(Player()), 40);
    EXPECT_EQ(std::pair(account.Level(), account.Exp()), std::pair(4, 0));
}

TEST_F(Economy, AStartWithAWrongDateKeepsNobodyWaiting)
{
    PassTime(30 * Day);
    Client.Ask(WLClient::NetMissionRefresh{});
    const auto& chest = *Server->Records.AllIn<CoreObjects::ChestEntity>(Player().Account.ChestList()).front();
    Client.Ask(WLClient::NetUnlockChest{chest.SerialNumber(), WLClient::EChestUnlockMode::StartCountdown});
    TryToPay({.ActionPoints = 10});
    const int points = Player().Account.ActionPoint();
    Server.Time.Advance(-30 * Day);
    Restart();
    EXPECT_LE(Client.Account().MissionAssignRefresh(), Server->UtcSeconds() + Day);
    for (const auto* const waiting : Server->Records.AllIn<CoreObjects::ChestEntity>(Player().Account.ChestList()))
        EXPECT_LE(waiting->UnlockDate(), Server->UtcSeconds() + Day);
    for (const auto& list : Client.Ask(WLClient::NetGetShops{CoreObjects::EShopType::All}).shops)
        EXPECT_LE(list.Refresh, Server->UtcSeconds() + 8 * Day) << list.ID;
    PassTime(Hour);
    EXPECT_GT(RecoverActionPoints(Player()), points);
}

TEST_F(Economy, ExperienceThatAnUpdateMadeEnoughForALevelCountsAtTheLogin)
{
    Player().Account.Exp(40 + 5);
    Restart();
    EXPECT_EQ(Client.Account().Level(), 2);
    EXPECT_EQ(Client.Account().Exp(), 5);
}

TEST_F(Economy, ProgressCountsEverywhereAndDailyTasksResetAtMidnight)
{
    constexpr std::int64_t Wins = 130000010, DailyWins = 130001010, RandomDaily = 130001050, CardLevel = 130000050;
    auto& mission = Server->Records.Make<CoreObjects::MissionEntity>();
    mission.Template(320010); // Win 3.
    Player().Account.MissionAssignBackpack({mission.ID()});

    CountProgress(Player(), Progress::Win, 4);
    CountProgress(Player(), Progress::CardLevel, 3);
    CountProgress(Player(), Progress::CardLevel, 2);
    EXPECT_EQ(mission.Count(), 3);
    EXPECT_EQ(Task(CardLevel).Value(), 3);
    EXPECT_TRUE(Task(CardLevel).HasReward() && !Task(CardLevel).Done());
    EXPECT_TRUE(Task(DailyWins).HasReward() && Task(DailyWins).Done());
    EXPECT_TRUE(Task(RandomDaily).HasReward());
    EXPECT_FALSE(Task(Wins).HasReward());

    PassTime(Day - 1);
    Restart();
    EXPECT_TRUE(Task(DailyWins).HasReward());
    Server.Time.Advance(1);
    Player().Account.AchievementRandom("");
    CountProgress(Player(), Progress::Win); // Before any request of the new day: it must count for that day.
    SyncClient();
    EXPECT_EQ(std::tuple(Task(DailyWins).Value(), Task(DailyWins).Done()), std::tuple(1, false));
    EXPECT_EQ(Task(DailyWins).Refresh(), Server->UtcSeconds() + Day);
    EXPECT_TRUE(Task(Wins).HasReward());

    Player().Account.AchievementRandom(R"({"130001050": [0, "CR", 3]})"); // The deck has no epic card.
    CountProgress(Player(), Progress::Win);
    EXPECT_EQ(Task(RandomDaily).Value(), 1);
}

TEST_F(Economy, EveryShippedChestHoldsWhatItShowsAndCanBeGranted)
{
    for (const ChestConfig* const chest : SheetRows<ChestConfig>()) {
        SCOPED_TRACE(chest->SerialNumber());
        const auto shown = KSChestConfigDataCenter::GetChestConfig(chest->ID());
        const Goods goods = OpenChest(Player(), chest->SerialNumber());
        std::array<std::int64_t, 6> byRarity{};
        int kinds = 0;
        std::int64_t total = 0;
        for (const auto& [id, count] : goods.Things)
            if (id.Category == "Card") {
                byRarity.at(static_cast<std::size_t>(ResolveID<CoreObjects::Card>(id)->Rarity())) += count;
                total += count;
                ++kinds;
            }
        EXPECT_EQ(total, shown.Total);
        EXPECT_LE(kinds, 7);
        EXPECT_GE(byRarity[2], shown.Rare);
        EXPECT_GE(byRarity[3], shown.Epic);
        EXPECT_GE(byRarity[4], shown.Legendary);
        EXPECT_GE(goods.Gold, shown.ResourceMin);
        EXPECT_LE(goods.Gold, std::max(shown.ResourceMin, shown.ResourceMax));
        EXPECT_EQ(Client.Receive<WLClient::NetOpenChestAck>().chestID, chest->SerialNumber());
    }
}

TEST_F(Economy, AHundredThousandOpeningsMatchTheOddsShown)
{
    ChestConfig& chest = *ChestConfig::Resolve(520001003);
    chest.Total(10);
    chest.Rare(R"({"1": 50, "3": 50})");
    chest.Epic(R"({"0": 80, "2": 20})");
    chest.Legendary(R"({"0": 97, "1": 3})");
    chest.StoneNum("2,5");
    chest.StoneProb(2500);
    chest.ChipNum("3");
    chest.ChipProb(1000);
    const auto shown = KSChestConfigDataCenter::GetChestConfig(chest.ID());
    const ChestLottery lottery(chest, 1, Server->UtcSeconds());

    constexpr int Openings = 100'000;
    std::array<double, 5> percentWith{};
    double percentWithStones = 0, percentWithChips = 0, gold = 0;
    std::set<CoreID> cards;
    for (int i = 0; i < Openings; ++i) {
        const Goods goods = lottery.Draw(Server->Random);
        std::array<bool, 5> has{};
        for (const auto& [id, count] : goods.Things) {
            if (id.Category == "Card") {
                has.at(static_cast<std::size_t>(ResolveID<CoreObjects::Card>(id)->Rarity())) = true;
                cards.insert(id);
            } else if (id.ID == 142203220) { // The fragment of this arena's legendary card.
                percentWithChips += 100.0 / Openings;
            }
        }
        for (std::size_t rarity = 1; rarity < has.size(); ++rarity)
            percentWith[rarity] += has[rarity] * 100.0 / Openings;
        percentWithStones += (goods.Stones > 0) * 100.0 / Openings;
        gold += static_cast<double>(goods.Gold) / Openings;
    }
    constexpr double Tolerance = 0.5; // Percentage points; about four standard deviations.
    EXPECT_NEAR(percentWith[1], shown.NormalProb, 0.001);
    EXPECT_NEAR(percentWith[2], shown.RareProb, 0.001);
    EXPECT_NEAR(percentWith[3], shown.EpicProb, Tolerance);
    EXPECT_NEAR(percentWith[4], shown.LegendaryProb, Tolerance / 2);
    EXPECT_NEAR(percentWithStones, shown.StoneProb / 100, Tolerance);
    EXPECT_NEAR(percentWithChips, 10, Tolerance);
    EXPECT_NEAR(gold, (shown.ResourceMin + shown.ResourceMax) / 2.0, 0.5);
    for (const auto& unlocked : KSArenaConfigDataCenter::GetAllCardsFull())
        EXPECT_EQ(cards.contains(unlocked.Card), unlocked.Arena->Arena() <= 3) << unlocked.Card.ID;
}

TEST_F(Economy, AChestKeepsWhatItsExtrasPromise)
{
    const struct
    {
        const char* Extends;
        CoreID Thing;
        std::int64_t Min;
    } promises[] = {{R"({"Must": {"CID": "Card:203420", "N": 2}})", {"Card", 203420}, 2},
                    {R"({"Multiple": {"CID": "Item:141000030", "N": 5}})", {"Item", 141000030}, 5},
                    {R"({"Forced": 203420})", {"Card", 203420}, 3},
                    {R"({"Chip": {"CID": "Item:142206320", "N": 4}})", Fragment, 4},
                    {R"({"ZodiacRandom": {"N": 2}})", Fragment, 2}};
    ChestConfig& chest = *ChestConfig::Resolve(520002001); // 15 cards, 3 of them rare.
    for (const auto& [extends, thing, minimum] : promises) {
        chest.Extends(extends);
        Goods goods = DrawChest(Player(), chest.SerialNumber());
        EXPECT_GE(goods.Things[thing], minimum) << extends;
        std::int64_t cards = 0;
        for (const auto& [id, count] : goods.Things)
            cards += id.Category == "Card" ? count : 0;
        EXPECT_EQ(cards, 15) << extends;
    }
    chest.Extends(R"({"Race": 1})");
    for (const auto& [id, count] : DrawChest(Player(), chest.SerialNumber()).Things)
        EXPECT_TRUE(id.Category != "Card" || ResolveID<CoreObjects::Card>(id)->Race() == 1) << id.ID;
}

TEST_F(Economy, EveryChestHoldsWhatItsDescriptionGuarantees)
{
    for (const ChestConfig* const chest : SheetRows<ChestConfig>()) {
        const auto shown = KSChestConfigDataCenter::GetChestConfig(chest->SerialNumber());
        const auto materials = KSChestConfigDataCenter::GetNewMaterialInfo(chest->ID());
        for (int opening = 0; opening < 200; ++opening) {
            const Goods goods = DrawChest(Player(), chest->SerialNumber());
            std::map<int, std::int64_t> cards;
            std::map<int, std::map<int, std::int64_t>> items;
            for (const auto& [id, count] : goods.Things) {
                if (const auto* const card = ResolveID<CoreObjects::Card>(id))
                    cards[card->Rarity()] += count;
                else if (const auto* const item = ResolveID<CoreObjects::Item>(id))
                    items[item->Type()][item->MaterialRarity()] += count;
            }
            EXPECT_GE(goods.Gold, shown.ResourceMin);
            EXPECT_EQ(cards[1] + cards[2] + cards[3] + cards[4], shown.Total);
            EXPECT_GE(cards[2], shown.Rare);
            EXPECT_GE(cards[3], shown.Epic);
            EXPECT_GE(cards[4], shown.Legendary);
            for (const auto& [type, amounts] : materials)
                for (const auto& [rarity, amount] : amounts)
                    EXPECT_GE(items[type][rarity], amount.Min) << type << ' ' << rarity;
            ASSERT_FALSE(HasFailure()) << chest->SerialNumber() << ", opening " << opening;
        }
    }
}
