#include "cards/card_requests.h"
#include "datacenters/cards/card_stats.h"
#include "lobby/goods/goods_windows.h"
#include "net/client/account_cache.h"
#include "net/protocol/messages/shop.h"
#include "tests/game/cards/cards_test.h"

namespace {

using WLClient::NetActivateSpecialAbility;
using WLClient::NetCardEvolution;
using WLClient::NetSynthesis;

TEST_F(CardsTest, ALevelUpIsPaidOnceThoughItsAnswerIsLost)
{
    GiveCards(Vega, 7); // Enough for two levels.
    const std::int64_t gold = Gold();
    m_Game.Tap("DeckSlots/#1");
    m_Game.PointOf("Toolbar/Upgrade");
    const int health = Health(Vega), gain = health / 10;
    EXPECT_TRUE(m_Game.Text("Stats/#0").ends_with(Format(" {0} <color=gain><size=26>+{1}", health, gain)));
    m_Game.Shot("card-info");
    LoseAnswerTo<NetCardEvolution>();
    m_Game.Tap("Toolbar/Upgrade");
    m_Game.WaitForText("Gains/#0/Value", std::to_string(health + gain));
    m_Game.Wait(1.2);
    EXPECT_EQ(m_Game.Text("CARD_UPGRADE_WINDOW/Bar"), "5/4");
    EXPECT_EQ(m_Game.Text("CARD_UPGRADE_WINDOW/Subtitle"), "Lv. 2");
    m_Game.Shot("card-level-up");
    m_Game.Tap("CARD_UPGRADE_WINDOW/Close");
    m_Game.WaitForText("Toolbar/Upgrade/Amount", "120");

    RestartBoth();
    EXPECT_EQ(std::tuple(OwnCard(Vega).level(), OwnCard(Vega).Copies(), Gold()), std::tuple(2, 5, gold - 50));
}

TEST_F(CardsTest, ThePlayersOwnLevelUpFollowsThatOfACard)
{
    GiveCards(Vega, 2);
    Give({.Experience = 39}); // One short of level 2.
    m_Game.Tap("DeckSlots/#1");
    m_Game.Tap("Toolbar/Upgrade");
    m_Game.Tap("CARD_UPGRADE_WINDOW/Close");
    m_Game.WaitForText("ACCOUNT_UPGRADE_UI/Level", "2", 1.5);
}

TEST_F(CardsTest, MissingGoldForALevelUpIsOfferedAndNothingIsSentUntilItIsBought)
{
    GiveCards(Vega, 2);
    EditPlayer([](ServerPlayer& player) { player.Account.Gold(20); });
    m_Game.Tap("DeckSlots/#1");
    m_Game.Tap("Toolbar/Upgrade");
    m_Game.PointOf("BUY_GOLD_WINDOW/Buy");
    m_Game.Shot("card-gold");
    m_Game.Tap("BUY_GOLD_WINDOW/Buy");
    m_Game.WaitUntilGone("BUY_GOLD_WINDOW");
    m_Game.WaitForText("Show/Gold/Count", "50");
    EXPECT_EQ(TimesSent<NetCardEvolution>(), 0);
    m_Game.Tap("Toolbar/Upgrade");
    m_Game.WaitFor("CARD_UPGRADE_WINDOW");
    EXPECT_EQ(std::tuple(OwnCard(Vega).level(), Gold()), std::tuple(2, 0));
}

TEST_F(CardsTest, AMatchWithFixedLevelsShowsThatLevelAndNoGain)
{
    GiveCards(Vega, 2);
    ShowCardInfo({.Card = Vega, .Level = CardLevels::GetCompetitionRulesCardLV(&OwnCard(Vega).cardData())});
    const std::string fixed = m_Game.Text("Stats/#0");
    EXPECT_FALSE(fixed.ends_with(std::to_string(Health(Vega))));
    ShowCardInfo({.Card = Vega});
    m_Game.Wait(1);
    ShowCardInfo({.Card = Vega, .Match = WLClient::MatchType::FixedCardLevelGame});
    m_Game.WaitForText("Stats/#0", fixed);
}

TEST_F(CardsTest, TheCampaignShortCutDoesNotStayForTheNextCard)
{
    m_Game.Tap("DeckSlots/#1");
    m_Game.Tap("Slots/Ability");
    m_Game.Tap("Special/Search");
    m_Game.PointOf("ShortCut/Cancel");
    m_Game.Back();
    m_Game.Tap("DeckSlots/#2");
    m_Game.WaitFor("CARDINFO_WINDOW");
    EXPECT_FALSE(m_Game.IsShown("ShortCut"));
}

TEST_F(CardsTest, WeaponPartsAreLookedForAtTheBranches)
{
    constexpr int BountiesText = 1600008241;
    m_Game.Tap("DeckSlots/#0");
    m_Game.Tap("Slots/Ability");
    m_Game.Tap("Special/Search");
    EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(BountiesText));
}

TEST_F(CardsTest, TheAbilityPanelMakesWhatIsMissingAndThenActivates)
{
    GiveItems(Cells, 22); // 32, of which the ability takes 8, and its 2 tissue another 8.
    Give({.Gold = 2000});
    const std::int64_t gold = Gold();
    m_Game.Tap("DeckSlots/#1");
    m_Game.Tap("Slots/Ability");
    m_Game.PointOf("Special/Activate");
    m_Game.Shot("card-ability");
    m_Game.Tap("Special/Search");
    m_Game.Wait(0.5);
    m_Game.Shot("card-short-cut");
    m_Game.Tap("ShortCut/Cancel");
    m_Game.Tap("Special/Activate");
    m_Game.PointOf("SYNTHESIZE_WINDOW/Synthesize");
    m_Game.Shot("quick-synthesis");
    LoseAnswerTo<NetSynthesis>();
    m_Game.Tap("SYNTHESIZE_WINDOW/Synthesize");
    m_Game.WaitForText("Special/Activate/Amount", "500");
    m_Game.WaitUntilGone("SYNTHESIZE_WINDOW");
    LoseAnswerTo<NetActivateSpecialAbility>();
    m_Game.Tap("Special/Activate");
    m_Game.WaitFor("Special/Burst");
    m_Game.Wait(0.3);
    m_Game.Shot("card-activated");
    EXPECT_EQ(m_Game.Message(), "");

    RestartBoth();
    EXPECT_TRUE(OwnCard(Vega).IsSPActivated());
    EXPECT_EQ(std::tuple(Items(Cells), Items(Tissue), Gold()), std::tuple(16, 0, gold - 510));
}

TEST_F(CardsTest, ARefusedActivationIsNotCelebrated)
{
    GiveItems(Tissue, 2);
    Give({.Gold = 500});
    m_Game.Tap("DeckSlots/#1");
    m_Game.Tap("Slots/Ability");
    m_Server->Refused[NetActivateSpecialAbility::Op] = WLClient::ErrorCode::ERROR_ASA_COST_NOT_ENOUGH;
    m_Game.Tap("Special/Activate");
    EXPECT_NE(m_Game.WaitForMessage().find("1018"), std::string::npos);
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("Special/Burst") || m_Game.IsShown("Special/Activated"));
}

TEST_F(CardsTest, SwipingShowsOneModelAtATimeAndNeverLeavesALimitedCard)
{
    m_Game.Tap("DeckSlots/#1");
    const Vec2 middle = m_Game.PointOf("Show/Swipe");
    m_Game.Drag(middle, middle + Vec2(75, 0));
    EXPECT_EQ(m_Game.Text("CARDINFO_WINDOW/Top/Title"), "Vega");
    m_Game.Drag(middle, middle + Vec2(80, 0));
    m_Game.WaitFor("Gun/#0");
    EXPECT_FALSE(m_Game.IsShown("Swipe/Previous") || m_Game.IsShown("Stage/Alien/#0"));
    m_Game.Tap("Slots/Skill");
    m_Game.Shot("card-weapon");

    ShowCardInfo({.Card = Grumm});
    ShowCardInfo({.Card = Azhur}); // In the same frame.
    m_Game.Wait(1);
    EXPECT_TRUE(m_Game.IsShown("Stage/Alien/#0") && !m_Game.IsShown("Stage/Alien/#1") && m_Game.IsShown("NotFound"));
    m_Game.Shot("card-not-owned");
    ShowCardInfo({.Card = 207020});
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("Slots/Ability"));
    m_Game.Shot("card-spell");

    GiveCards(Aquila, 1);
    ShowCardInfo({.Card = Aquila, .Toolbar = true});
    m_Game.Drag(middle, middle - Vec2(120, 0));
    EXPECT_EQ(m_Game.Text("CARDINFO_WINDOW/Top/Title"), "Aquila");
    EXPECT_FALSE(m_Game.IsShown("Toolbar/Upgrade"));
    m_Game.Tap("Slots/RuneButton");
    m_Game.Tap("Runes/#0");
    m_Game.Wait(0.5);
    m_Game.Shot("card-limited");
}

TEST_F(CardsTest, AnItemMakesAsManyTargetsAsAreChosen)
{
    const std::int64_t gold = Gold();
    m_Game.Tap("Tools/Items");
    m_Game.PointOf("Materials/Items/#0");
    m_Game.Shot("items");
    m_Game.Tap("Materials/Items/#0"); // 10 cells make 2 tissue.
    m_Game.Tap("Making/All");
    EXPECT_EQ(m_Game.Text("Making/Stepper/Count"), "2");
    EXPECT_FALSE(m_Game.WaitFor("Making/More").Get<Control>()->Interactable());
    m_Game.Tap("Making/Less");
    m_Game.Shot("item-info");
    LoseAnswerTo<NetSynthesis>();
    m_Game.Tap("Making/Synthesize");
    m_Game.WaitFor("Making/Burst");
    EXPECT_EQ(m_Game.Text("Making/Stepper/Count"), "0");

    RestartBoth();
    EXPECT_EQ(std::tuple(Items(Cells), Items(Tissue), Gold()), std::tuple(6, 1, gold - 5));
}

TEST_F(CardsTest, AnItemsWindowStaysUntilItsSaleIsAnswered)
{
    GiveCards(Aquila, 1);
    GiveItems(Feather, 40);
    m_Game.Tap("Tools/Items");
    m_Game.Tap("Tabs/Fragments");
    m_Game.Tap("Fragments/Items/#0");
    m_Game.Tap("Selling/All");
    DelayAnswers(1);
    m_Game.Tap("Selling/Sell");
    m_Game.Back(); // Another item's window would be closed by the answer.
    m_Game.Wait(0.5);
    EXPECT_TRUE(m_Game.IsShown("ITEMINFO_WINDOW"));
    m_Game.WaitUntilGone("ITEMINFO_WINDOW");
}

TEST_F(CardsTest, FragmentsMakeALimitedCardAndTheRestIsSold)
{
    GiveItems(Feather, 120);
    KSGameTools::AccountCache(true);
    Give({.Gold = 3000, .Things = {{{"Item", Feather}, 5}}});
    const CoreIDs backpack = DataCenter::Account().ItemBackpack();
    ShowZodiacScrapWindow(*CoreObjects::ItemEntity::Resolve(backpack[backpack.size() - 1].ID));
    m_Game.WaitForText("ZODIAC_SCRAP_WINDOW/Bar", "125/60");
    EXPECT_EQ(m_Game.Text("Gained"), "×5");
    m_Game.Wait(1);
    m_Game.Shot("zodiac-scrap");
    m_Game.Tap("ZODIAC_SCRAP_WINDOW/Thing");

    const std::int64_t gold = Gold();
    m_Game.Tap("Tools/Items");
    m_Game.Tap("Tabs/Fragments");
    m_Game.Tap("Fragments/Items/#0");
    m_Game.Tap("Making/More");
    EXPECT_FALSE(m_Game.WaitFor("Making/More").Get<Control>()->Interactable());
    m_Game.Shot("fragment-info");
    m_Game.Tap("Making/Synthesize");
    m_Game.WaitForText("SHOW_SYNTHESIZE_WINDOW/Title", "Aquila");
    m_Game.Wait(1);
    m_Game.Shot("limited-card-made");
    m_Game.Tap("SHOW_SYNTHESIZE_WINDOW/Thing");
    m_Game.Tap("Selling/All");
    m_Game.Shot("fragment-sale");
    m_Game.Tap("Selling/Sell");
    m_Game.WaitUntilGone("ITEMINFO_WINDOW");
    EXPECT_EQ(Gold(), gold - 3000 + 65 * 40);
}

} // namespace
