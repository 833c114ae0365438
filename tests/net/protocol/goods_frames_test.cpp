/*
 * Checks the byte layout of card, chest, shop and reward messages by handing ExpectFrame a
 * filled-in message and the bytes it must become. The bytes start with a two-byte message number
 * and go on with the members in the order of the initialiser. Numbers have their lowest byte
 * first, a text has a two-byte length in front and a list a four-byte count.
 */
#include "tests/net/protocol/frames.h"

using namespace WLClient;

TEST(CardFrames, HoldTheirFieldsInOrder)
{
    // 1001 is 0x3e9 and takes eight bytes here, while the numbers before it take four. The last
    // 00000000 is a member that the initialiser leaves out; it is still written.
    ExpectFrame(NetUpdateDeck{{1, {{1, 2, {1001}}}}},
                "cd00 01000000 01000000 01000000 02000000 01000000 e903000000000000 00000000");
    // Error codes are signed, so -101 becomes 9bffffff. The closing {} is written as two empty
    // lists, which makes eight zero bytes.
    ExpectFrame(NetChangePlayerNameAck{"Ann-7", ErrorCode::ERROR_AVATARNAME_REPEAT, {}},
                "2b01 0500'Ann-7' 9bffffff 00000000 00000000");
    ExpectFrame(NetSynthesis{{{{"ItemEntity", -2}}, {{0, 1, 3}}}},
                "f200 01000000 0a00'ItemEntity' feffffffffffffff 01000000 00000000 01000000 03000000");
}

TEST(ChestFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetUnlockChest{-3, EChestUnlockMode::NormalOpen}, "e000 fdffffffffffffff 02000000");
    ExpectFrame(NetOpenChestAck{ErrorCode::SUCCEED, 5, 100, 2, 3, 4, {}, {}, {{{6, 1001}}}, {7}, {}},
                "e400 00000000 0500000000000000 64000000 02000000 03000000 04000000 00000000 00000000"
                "01000000 02000000 0600000000000000 e903000000000000 01000000 07000000 00000000 00000000");
}

TEST(ShopFrames, HoldTheArticlesOfEachStallInItsForm)
{
    using enum EShopType;
    // content is the part that depends on the stall: its type, the article count and the articles.
    // The shop's 5 and 9 enclose it.
    const auto expectShop = [](const WLShop& shop, const std::string& content) {
        ExpectFrame(NetGetShopsAck{ErrorCode::SUCCEED, All, {shop}, {}},
                    "e800 00000000 00000000 01000000 0500000000000000" + content +
                        "0900000000000000 00000000 00000000");
    };
    expectShop({5, Resource, {}, 9}, "01000000 00000000");
    // No tag in front of an article tells its form, so a reader has to go by the stall type before
    // the count. Each card takes 12 bytes, eight for the first number and four for the second.
    expectShop({5, Card, {WLShopItemCard{1, 2}, WLShopItemCard{3, 4}}, 9},
               "04000000 02000000 0100000000000000 02000000 0300000000000000 04000000");
    expectShop({5, Material, {WLShopItemMaterial{1, 2}}, 9}, "05000000 01000000 0100000000000000 02000000");
    expectShop({5, ArenaPack, {WLShopItemArenaPack{1, true}}, 9}, "06000000 01000000 0100000000000000 01");
    expectShop({5, ChestOffer, {WLShopItemChestOffer{1, false}}, 9}, "07000000 01000000 0100000000000000 00");
    expectShop({5, Banner7, {WLShopItemGrid{1, 2}}, 9}, "14000000 01000000 0100000000000000 02000000");
    expectShop({5, FreeChest, {WLShopFreeChest{1, EFreeChestStatus::Countdown, 6}}, 9},
               "22000000 01000000 0100000000000000 01000000 06000000");
    expectShop({5, Alien, {WLShopItemAlien{1, 2, true}}, 9}, "25000000 01000000 0100000000000000 02000000 01");
}

TEST(ShopFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetBuyShopItem{EShopType::Zodiac, 7, 2}, "f000 0d000000 0700000000000000 02000000");
    ExpectFrame(NetSale{{{{"ItemEntity", -2}, 3}}}, "2c02 01000000 0a00'ItemEntity' feffffffffffffff 03000000");
    ExpectFrame(NetShopGetPromotionSettingsAck{{EShopType::Card}, {}, {8}},
                "ab01 01000000 04000000 00000000 01000000 0800000000000000");
    ExpectFrame(NetGetLimitInfoAck{ErrorCode::SUCCEED, {{{"Item", 4}, 1, 2}}},
                "2f02 00000000 01000000 0400'Item' 0400000000000000 01000000 02000000");
}

TEST(RewardFrames, HoldTheirFieldsInOrder)
{
    // The inner list {3, 1200} has its own count, 02000000. Of the four zero groups at the end,
    // two are the entry's empty members and two the final {}.
    ExpectFrame(NetFortuneWheelExecAck{ErrorCode::SUCCEED, {{1, 2, 3, 4, {{{3, 1200}}}, {}, {}}}, {}},
                "2b02 00000000 01000000 0100000000000000 02000000 03000000 04000000"
                "01000000 02000000 03000000 b0040000 00000000 00000000 00000000 00000000");
    ExpectFrame(NetGetLoginReward{true}, "a801 01");
    ExpectFrame(NetSeasonReward{ESeasonRewardType::Choose, 2}, "0f01 01000000 02000000");
    ExpectFrame(NetUploadBrilliantScore{-2, 0.5}, "eb00 feffffffffffffff 000000000000e03f");
    ExpectFrame(NetFinishAchievementAck{ErrorCode::SUCCEED, -4, {}},
                "3202 00000000 fcffffffffffffff 00000000 00000000");
}
