#include "coreobjects/records/cards.h"
#include "datacenters/chests/chest_rules.h"
#include "server/chests/crowns.h"
#include "server/rewards/gift_codes.h"
#include "tests/server/served_test.h"

#include <random>

namespace {

using namespace WLClient;
using enum EChestUnlockMode;
using enum ErrorCode;

struct ChestRequests : ServedTest
{
    static constexpr std::int64_t ScoutChest = 520001001; // An hour, or 6 stones.

    std::int64_t Slot(std::size_t index) { return Player().Account.ChestList()[index].ID; }
    ErrorCode Unlock(std::int64_t chest, EChestUnlockMode mode) { return CodeOf(NetUnlockChest{chest, mode}); }
    void Edit(const std::function<void()>& edit) { Server->Transactions.Run(edit); }
    void FillCrowns()
    {
        for (int i = 0; i < 7; ++i)
            Edit([&] { AddCrown(Player()); });
    }
};

TEST_F(ChestRequests, SlotsCountDownOneAtATime)
{
    Grant(Player(), {.Things = {{{"ChestConfig", ScoutChest}, 2}}});
    const std::int64_t first = Slot(0), second = Slot(1), third = Slot(2);
    const struct
    {
        double Wait;
        std::int64_t Chest;
        EChestUnlockMode Mode;
        ErrorCode Code;
        int Stones;
    } steps[] = {
        {0, first, EChestUnlockMode{5}, ERROR_CHEST_UNLOCK_MODE, 50},
        {0, 0, StartCountdown, ERROR_CHEST_NOT_FOUND, 50}, // What an empty slot holds.
        {0, first, NormalOpen, ERROR_CHEST_LOCKED, 50},
        {0, first, StartCountdown, SUCCEED, 50},
        {0, first, StartCountdown, ERROR_THIS_CHEST_COUNTDOWN_ONGOING, 50},
        {Hour - 1, second, StartCountdown, ERROR_OTHER_CHEST_COUNTDOWN_ONGOING, 50},
        {0, first, NormalOpen, ERROR_CHEST_LOCKED, 50},
        {1, first, StartCountdown, ERROR_THIS_CHEST_COUNTDOWN_DONE, 50},
        {0, second, StartCountdown, SUCCEED, 50},
        {0, first, NormalOpen, SUCCEED, 50},
        {0, first, NormalOpen, ERROR_CHEST_NOT_FOUND, 50},
        {Hour - 601, second, PayToOpen, SUCCEED, 48},
        {0, third, PayToOpen, SUCCEED, 42},
    };
    for (const auto& step : steps) {
        PassTime(step.Wait);
        EXPECT_EQ(Unlock(step.Chest, step.Mode), step.Code) << "step " << &step - steps;
        EXPECT_EQ(Client.Account().Diamond(), step.Stones) << "step " << &step - steps;
    }
    EXPECT_EQ(Client.Rewards.size(), 3u);

    Grant(Player(), {.Things = {{{"ChestConfig", 520004001}, 1}}});
    Player().Account.Diamond(35);
    EXPECT_EQ(Unlock(Slot(0), PayToOpen), ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK);
    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(other.Ask(NetUnlockChest{Slot(0), StartCountdown}).errorCode, ERROR_CHEST_NOT_FOUND);
}

TEST_F(ChestRequests, FreeChestsAccrueUpToTheirCap)
{
    const std::pair<double, int> waitsAndChests[] = {{0, 2},        {4 * Hour - 1, 0}, {1, 1},
                                                     {7 * Hour, 1}, {Hour, 1},         {9 * Day, 2}};
    for (const auto& [wait, expected] : waitsAndChests) {
        PassTime(wait);
        for (int i = 0; i < expected; ++i)
            EXPECT_EQ(Unlock(0, DailyFreeOpen), SUCCEED) << wait;
        EXPECT_EQ(Unlock(0, DailyFreeOpen), ERROR_DAILY_COOLDOWN_GOING) << wait;
    }
}

TEST_F(ChestRequests, EachResetOfTheCrownChestCostsMoreUntilMidnight)
{
    EXPECT_EQ(Unlock(0, DailyCrownOpen), ERROR_NOT_ENOUGH_CROWN_COUNT);
    EXPECT_EQ(CodeOf(NetResetDailyCrownChest{}), ERROR_NOT_ENOUGH_CROWN_COUNT);
    for (const auto& [stones, code] : {std::pair(20, SUCCEED), {40, SUCCEED}, {59, ERROR_RESET_COST_NOT_ENOUGH}}) {
        FillCrowns();
        EXPECT_EQ(CodeOf(NetResetDailyCrownChest{}), ERROR_CHEST_CAN_RECEIVE);
        EXPECT_EQ(Unlock(0, DailyCrownOpen), SUCCEED);
        FillCrowns();
        EXPECT_EQ(Unlock(0, DailyCrownOpen), ERROR_CHEST_ALREADY_RECEIVED);
        Edit([&, held = stones] { Player().Account.Diamond(held); });
        EXPECT_EQ(CodeOf(NetResetDailyCrownChest{}), code);
        EXPECT_EQ(Player().Account.Diamond(), code == SUCCEED ? 0 : stones);
    }
    PassTime(Day);
    EXPECT_EQ(Client.Account().ChestDailyCrownCount(), 0);
    EXPECT_EQ(Client.Account().ChestDailyCrownResetCount(), 0);
}

TEST_F(ChestRequests, AFullCrownChestWaitsAndThenMakesRoomForTodays)
{
    FillCrowns();
    PassTime(2 * Day);
    for (const ErrorCode code : {SUCCEED, ERROR_NOT_ENOUGH_CROWN_COUNT})
        EXPECT_EQ(Unlock(0, DailyCrownOpen), code);
    FillCrowns();
    for (const ErrorCode code : {SUCCEED, ERROR_CHEST_ALREADY_RECEIVED})
        EXPECT_EQ(Unlock(0, DailyCrownOpen), code);
}

TEST_F(ChestRequests, OnlyTheRepeatingLoginGiftsStartOver)
{
    for (int day = 0; day < 16; ++day, PassTime(Day)) {
        EXPECT_EQ(CodeOf(NetGetLoginReward{true}), day < 7 ? SUCCEED : ERROR_ALREADY_GOT_LOGINREWARD);
        EXPECT_EQ(CodeOf(NetGetLoginReward{false}), SUCCEED);
        EXPECT_EQ(CodeOf(NetGetLoginReward{false}), ERROR_ALREADY_GOT_LOGINREWARD);
        EXPECT_EQ(Client.Account().LoginRewardCount(), day % 14 + 1);
    }
    EXPECT_EQ(Client.Rewards.size(), 5u); // The days with a chest.
}

TEST_F(ChestRequests, AStreakChestOpensOnce)
{
    EXPECT_EQ(CodeOf(NetOpenStreakWinChest{}), ERROR_CHEST_NOT_FOUND);
    Player().Account.StreakChest(1);
    EXPECT_EQ(CodeOf(NetOpenStreakWinChest{}), SUCCEED);
    EXPECT_EQ(CodeOf(NetOpenStreakWinChest{}), ERROR_CHEST_NOT_FOUND);
}

TEST_F(ChestRequests, AGiftCodeWorksOnceForEachPlayer)
{
    IssueGiftCode(Player().Server, "Stars", ScoutChest);
    EXPECT_EQ(CodeOf(NetRedeemCode{"moon"}), ERROR_DATA_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetRedeemCode{"stars"}), SUCCEED);
    Restart();
    EXPECT_EQ(CodeOf(NetRedeemCode{"STARS"}), ERROR_SHORT_OF_RESOURCE);
    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(other.Ask(NetRedeemCode{"STARS"}).errorCode, SUCCEED);
}

// Each request moves the balances by exactly its price and the rewards that the client was sent.
TEST_F(ChestRequests, RandomRequestsKeepTheBooksBalanced)
{
    std::mt19937 random(1);
    const auto any = [&](int minimum, int maximum) { return std::uniform_int_distribution(minimum, maximum)(random); };
    const auto books = [&] {
        const CoreObjects::Account& account = Player().Account;
        int cards = 0;
        for (const auto* const card : Server->Records.AllIn<CoreObjects::CardEntity>(account.CardBackpack()))
            cards += card->Count();
        return std::array<std::int64_t, 4>{account.Gold(), account.Diamond(), account.Tickets(), cards};
    };
    int successes = 0;
    for (int i = 0; i < 3000; ++i) {
        if (any(0, 19) == 0) {
            PassTime(any(0, 8 * 3600));
            Grant(Player(), {.Tickets = any(0, 8), .Things = {{{"ChestConfig", ScoutChest}, 1}}});
            FillCrowns();
            Edit([&] {
                Player().Account.StreakChest(any(0, 1));
                Player().Account.SeasonChooseReward({{"ChestConfig", ScoutChest}});
            });
        }
        auto expected = books();
        const auto gain = [&](int gold, int stones, const auto& cards) {
            expected[0] += gold;
            expected[1] += stones;
            for (const Reward& line : cards)
                expected[3] += line.Count;
        };
        Client.Rewards.clear();
        ErrorCode code = SUCCEED;
        if (const int kind = any(0, 7); kind < 4) {
            const std::int64_t chest = Slot(any(0, 3)) + (any(0, 9) == 0);
            const auto mode = static_cast<EChestUnlockMode>(any(-1, 5));
            const int price = ChestRules::NeedStone(CoreObjects::ChestEntity::Resolve(chest), Server->UtcSeconds());
            code = Unlock(chest, mode);
            expected[1] -= code == SUCCEED && mode == PayToOpen ? price : 0;
        } else if (kind == 4) {
            const std::int64_t price = ChestRules::CrownResetCost(Player().Account);
            code = CodeOf(NetResetDailyCrownChest{});
            expected[1] -= code == SUCCEED ? price : 0;
        } else if (kind == 5) {
            const auto answer = Client.Ask(NetFortuneWheelExec{static_cast<EFortuneWheelType>(any(-1, 2))});
            code = answer.errorCode;
            expected[2] -= std::ssize(answer.results);
            for (const KSFortuneWheelResult& prize : answer.results)
                gain(prize.Resource, prize.Stone, prize.CardInfo);
        } else if (kind == 6) {
            code = CodeOf(NetOpenStreakWinChest{any(-1, 1)});
        } else {
            code = CodeOf(NetSeasonReward{static_cast<ESeasonRewardType>(any(0, 2)), any(-1, 1)});
        }
        ASSERT_NE(code, ERROR_INTERNAL_FATAL);
        ASSERT_TRUE(code == SUCCEED || Client.Rewards.empty());
        for (const NetOpenChestAck& reward : Client.Rewards)
            gain(reward.resource, reward.stone, reward.cardInfo);
        ASSERT_EQ(books(), expected) << "request " << i;
        ASSERT_GE(std::ranges::min(expected), 0);
        successes += code == SUCCEED;
    }
    EXPECT_GT(successes, 300);
}

} // namespace
