#include "lobby/chest_reveal.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/goods/open_chest.h"
#include "server/economy/goods.h"
#include "server/economy/open_chest.h"
#include "shop/rewards/chest_reveal_window.h"
#include "tests/game/game_test.h"

namespace {

class RevealTest : public GameTest
{
protected:
    void Give(const Goods& goods, std::int64_t chest)
    {
        EditPlayer([&](ServerPlayer& player) { GrantAndShow(player, goods, chest); });
    }

    void TapScreen() { m_Game.TapAt({270, 900}); }
};

TEST_F(RevealTest, EveryRewardIsShownOnceHoweverFastThePlayerTaps)
{
    m_Game.Reach("lobby");
    Give({.Gold = 120, .ActionPoints = 5, .Things = {{{"Card", 203220}, 1}, {{"Item", 141000010}, 3}}}, 520004001);
    const UIOpenChest& window = *m_Game.WaitFor("OPEN_CHEST_WINDOW").Get<UIOpenChest>();
    std::vector<std::string> seen;
    for (int taps = 0; ChestReveal::IsPending() && taps < 200; ++taps) {
        if (window.Total() >= 0 && m_Game.IsShown("Reward/Face") && window.Total() == 3 - std::ssize(seen))
            seen.push_back(m_Game.Text("Face/Amount"));
        TapScreen();
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"+120", "+5", "×3", "×1"}));
    EXPECT_FALSE(ChestReveal::IsPending());
    m_Game.WaitForText("Strip/Gold", "620");
}

TEST_F(RevealTest, CountsUpFromWhatWasHeldAndMarksOnlyNewKinds)
{
    m_Game.Reach("lobby");
    // The starter card has no spare copies, like a new one.
    Give({.Gold = 120, .Things = {{{"Card", 202320}, 3}, {{"Card", 203220}, 1}, {{"Item", 141000010}, 3}}}, 520013001);
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    m_Game.Wait(0.6);
    m_Game.Shot("reveal-opening");
    const struct
    {
        const char *Amount, *Before, *After;
        bool IsNew, CanLevelUp;
    } rewards[] = {{"+120", "500", "620", false, false},
                   {"×3", "10", "13", false, false},
                   {"×3", "0/2", "3/2", false, true},
                   {"×1", "0/1", "1/1", true, true}};
    for (const auto& reward : rewards) {
        m_Game.WaitForText("Face/Amount", reward.Amount);
        EXPECT_EQ(m_Game.Text("Texts/Bar"), reward.Before);
        TapScreen(); // Meant for the back of the card, which has just turned.
        m_Game.Wait(0.2);
        m_Game.Shot("reveal-" + std::to_string(&reward - rewards));
        m_Game.Wait(1.5);
        EXPECT_EQ(m_Game.Text("Texts/Bar"), reward.After);
        EXPECT_EQ(m_Game.IsShown("Face/New"), reward.IsNew) << reward.After;
        EXPECT_EQ(m_Game.IsShown("Hints/LevelUp"), reward.CanLevelUp) << reward.After;
        TapScreen();
        m_Game.Wait(0.1);
    }
    m_Game.WaitUntilGone("OPEN_CHEST_WINDOW"); // Everything has been seen.
}

TEST_F(RevealTest, WhatATaskPaysIsShownAtOnceAndClosesOnATap)
{
    m_Game.Reach("lobby");
    WLClient::mOpenChestInfo() = {.OpenChestType = WLClient::EOpenChestType::Achievement};
    Give({.Gold = 120, .Things = {{{"Card", 203220}, 1}, {{"Item", 141000010}, 3}}}, 520001001);
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    m_Game.Wait(2.5);
    EXPECT_EQ(m_Game.WaitFor("Summary/Cells").ChildCount(), 3u);
    m_Game.Shot("reveal-summary");
    TapScreen();
    m_Game.WaitUntilGone("OPEN_CHEST_WINDOW");
}

TEST_F(RevealTest, ZodiacFragmentsCountTowardsTheirCard)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        const Goods chest = DrawChest(player, 520054002);
        Goods fragments;
        for (const auto& [id, count] : chest.Things)
            if (id.Category == CoreObjects::Item::Category && IsChip(id))
                fragments.Things[id] = 7;
        GrantAndShow(player, fragments, 520054002);
    });
    m_Game.WaitForText("Face/Amount", "×7");
    m_Game.Wait(2);
    m_Game.Shot("reveal-zodiac");
    EXPECT_TRUE(m_Game.Text("Texts/Bar").starts_with("7/")) << m_Game.Text("Texts/Bar");
}

TEST_F(RevealTest, AChestOnTheSkipListIsSkippedOnce)
{
    m_Game.Reach("lobby");
    KSGameTools::AddSkipChestWindow(520001001, false);
    Give({.Gold = 7}, 520001001);
    Give({.Gold = 8}, 520001001);
    m_Game.WaitForText("Face/Amount", "+8"); // Without a tap, so it is the first reveal.
}

TEST_F(RevealTest, RewardsInQuickSuccessionComeOneAfterTheOther)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        GrantAndShow(player, {.Gold = 7}); // Names no chest.
        GrantAndShow(player, {.Gold = 90}, 520001001);
    });
    for (const auto& [amount, before] : {std::pair("+7", "500"), {"+90", "507"}}) {
        m_Game.WaitForText("Face/Amount", amount);
        EXPECT_EQ(m_Game.Text("Texts/Bar"), before);
        m_Game.Wait(0.5);
        EXPECT_TRUE(m_Game.IsShown("Reward/Face"));
        TapScreen();
    }
    m_Game.WaitUntil("the end of the reveals", [] { return !ChestReveal::IsPending(); });
}

} // namespace
