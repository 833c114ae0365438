#include "tests/net/client/client.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "kit/user_data.h"
#include "tests/expected_errors.h"

using namespace WLClient;

namespace {

// The player has cards of rising rarity, and two stacks of the same material.
class OpenChest : public Client
{
protected:
    OpenChest()
    {
        Load({{"Account", {}},
              {"CardEntity", {}},
              {"ItemEntity", {}},
              {"Card", {{101, {{"Rarity", 1}}}, {102, {{"Rarity", 2}}}, {103, {{"Rarity", 3}}}}}});
        for (const int serial : {-1, -2, -3})
            Get<CoreObjects::CardEntity>(serial).Template(100 - serial);
        for (const int serial : {-4, -5})
            Get<CoreObjects::ItemEntity>(serial).Template(7);
        auto& account = Get<CoreObjects::Account>(-9);
        account.CardBackpack({{"CardEntity", -1}, {"CardEntity", -2}, {"CardEntity", -3}});
        account.ItemBackpack({{"ItemEntity", -4}, {"ItemEntity", -5}});
        Answer(NetGetPlayerInfoAck{-9, {}});

        OnOpenChest().Add(m_World.Create("Lobby"),
                          [this](const auto&, const OpenChestInfo& why) { m_Shown.push_back(why.OpenChestType); });
    }

    static std::string Summary(const std::vector<Reward>& rewards)
    {
        std::string text;
        for (const Reward& reward : rewards)
            text += std::to_string(reward.Count) + "x" + std::to_string(reward.ID) + " ";
        return text;
    }

    std::vector<EOpenChestType> m_Shown;
};

NetOpenChestAck Gold(std::int32_t gold, ErrorCode code = ErrorCode::SUCCEED)
{
    NetOpenChestAck answer{};
    answer.errorCode = code;
    answer.resource = gold;
    return answer;
}

} // namespace

TEST_F(OpenChest, ShowsWhatThePlayerNowOwnsRarestLast)
{
    ExpectError("failed to find info");
    NetOpenChestAck answer = Gold(5);
    answer.chipInfo = {{{2, 7}}, {{3, 7}}, {{1, 8}}};
    answer.cardInfo = {{{1, 103}}, {{2, 101}}, {{3, 102}}, {}};
    Answer(answer);
    EXPECT_EQ(ChestResult().Resource, 5);
    EXPECT_EQ(Summary(ChestResult().ChipInfo), "2x-4 3x-4 1x8 "); // Nobody has an item 8.
    EXPECT_EQ(Summary(ChestResult().CardInfo), "0x0 2x-1 3x-2 1x-3 ");
}

TEST_F(OpenChest, EndsOnlyTheRequestThatHasEarnedIt)
{
    ExpectError("ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK");
    // The countdown brings nothing: what comes meanwhile is of something else, even after an opening that was refused.
    UnlockChest(-3, EChestUnlockMode::NormalOpen);
    Answer(NetUnlockChestAck{ErrorCode::ERROR_CHEST_LOCKED, {}});
    const auto countdown = UnlockChest(-3, EChestUnlockMode::StartCountdown);
    Answer(Gold(1));
    EXPECT_EQ(countdown.error(), ErrorCode::WAITING);

    const auto open = UnlockChest(-3, EChestUnlockMode::NormalOpen);
    Answer(Gold(2));
    Answer(NetUnlockChestAck{ErrorCode::ERROR_CHEST_LOCKED, {}});
    EXPECT_EQ(open.error(), ErrorCode::SUCCEED);

    // The other way round the reward is shown all the same.
    const auto login = LoginRewardSync(true);
    Answer(NetGetLoginRewardAck{ErrorCode::SUCCEED, {}});
    EXPECT_EQ(login.error(), ErrorCode::SUCCEED);
    Answer(Gold(3));

    const auto refused = UnlockChest(-3, EChestUnlockMode::PayToOpen);
    Answer(Gold(4, ErrorCode::ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK));
    EXPECT_EQ(refused.error(), ErrorCode::ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK);
    EXPECT_EQ(ChestResult().Resource, 3);
    Answer(Gold(5));

    using enum EOpenChestType;
    EXPECT_EQ(m_Shown, (std::vector{None, unlockChest, LoginReward_newbie, None}));
}

TEST_F(OpenChest, TheGuideCanSkipOneReveal)
{
    KSGameData.SetData("SkipChestPerformance", 1);
    const auto open = UnlockChest(-3, EChestUnlockMode::NormalOpen);
    Answer(Gold(1));
    EXPECT_EQ(open.error(), ErrorCode::WAITING);
    EXPECT_TRUE(m_Shown.empty());
    Answer(Gold(2));
    EXPECT_EQ(ChestResult().Resource, 2);
}
