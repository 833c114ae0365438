#include "app/web/deep_link.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/chest_reveal.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "net/client/goods/shop.h"
#include "server/economy/goods.h"
#include "server/economy/open_chest.h"
#include "server/shop/shop_stock.h"
#include "shop/promotions/offer_popup.h"
#include "shop/stalls/shop_page.h"
#include "shop/stalls/stall_kinds.h"
#include "tests/game/game_test.h"
#include "ui/windows/window_manager.h"

#include <httplib.h>
#include <thread>

namespace {

using CoreObjects::EShopType;
using WLClient::NetBuyShopItem;

class ShopTest : public GameTest
{
protected:
    void EnterWith(int gold, int stones)
    {
        m_Game.Reach("shop");
        EditPlayer([=](ServerPlayer& player) {
            player.Account.Gold(gold);
            player.Account.Diamond(stones);
        });
    }

    void ScrollTo(EShopType stall)
    {
        UIShop::Instance->Drag2StallType(stall);
        m_Game.Wait(0.7);
    }

    int Bought(EShopType stall)
    {
        ShopStock stock = ShopStock::Of(Player());
        int count = 0;
        for (const ShopArticle& article : stock.Find(stall)->Articles)
            count += article.Bought;
        return count;
    }

    void CloseEverything()
    {
        m_Game.Wait(0.6);
        for (int taps = 0; ChestReveal::IsPending() && taps < 300; ++taps)
            m_Game.TapAt({270, 160});
        if (UIWindowManager::Instance->TopWindow())
            m_Game.Back();
        m_Game.Wait(0.4);
    }
};

TEST_F(ShopTest, EveryKindOfStallSellsByTapsAtThePriceThatItShows)
{
    EnterWith(90000, 9000);
    const struct
    {
        EShopType Stall;
        const char *Cell, *Confirm;
    } purchases[] = {{EShopType::Banner2, "Banner2/Cell/Buy", "SHOP_CONFIRM_OK"},
                     {EShopType::FreeChest, "FreeChest/Items/#0", nullptr},
                     {EShopType::Card, "Stalls/Cards/Items/#0", "SHOP_CONFIRM_CARD"},
                     {EShopType::ThreeGrid, "ThreeGrid/Items/#0", nullptr},
                     {EShopType::ThreeGrid, "ThreeGrid/Items/#2", "SHOP_CONFIRM_OK"},
                     {EShopType::ArenaPack, "ArenaPack/Cell/Buy", "SHOP_CONFIRM_OK"},
                     {EShopType::Zodiac, "Zodiac/Cell/Buy", "SHOP_CONFIRM_COMMON"},
                     {EShopType::Alien, "Aliens/Items/#2", "SHOP_CONFIRM_CARD"},
                     {EShopType::Banner5, "Banner5/Cell/Buy", nullptr},
                     {EShopType::Material, "Materials/Items/#1", "SHOP_CONFIRM_MATERIAL"},
                     {EShopType::OneGrid, "OneGrid/Cell/Buy", "SHOP_CONFIRM_CHEST_OFFER"},
                     {EShopType::TwoGrid, "TwoGrid/Items/#1", "SHOP_CONFIRM_COMMON"},
                     {EShopType::Banner11, "Stalls/Lures/Items/#3", "SHOP_CONFIRM_LURE"},
                     {EShopType::ChestOffer, "ChestOffer/Cell/Buy", "SHOP_CONFIRM_CHEST_OFFER"},
                     {EShopType::Banner7, "Combination/Items/#1", "SHOP_CONFIRM_CHEST"},
                     {EShopType::Chest, "Stalls/Chests/Items/#1", "SHOP_CONFIRM_CHEST"},
                     {EShopType::AP, "Energy/Items/#0", "SHOP_CONFIRM_COMMON"},
                     {EShopType::Resource, "Stalls/Gold/Items/#2", "SHOP_CONFIRM_COMMON"},
                     {EShopType::Stone, "Stalls/Stones/Items/#1", "SHOP_CONFIRM_COMMON"}};
    for (const auto& [stall, cell, confirm] : purchases) {
        SCOPED_TRACE(cell);
        const int before = Bought(stall), gold = Player().Account.Gold(), stones = Player().Account.Diamond();
        ScrollTo(stall);
        m_Game.Shot("stall-" + ShopTypes::Name(stall));
        m_Game.Tap(cell);
        if (confirm) {
            const std::string buy = std::string(confirm) + "/Buy";
            const Price shown = m_Game.WaitFor(buy + "/Price").Get<UIPrice>()->Shown();
            m_Game.Wait(0.6);
            m_Game.Shot("confirm-" + ShopTypes::Name(stall));
            m_Game.Tap(buy);
            m_Game.Wait(0.3);
            if (!ChestReveal::IsPending()) { // A chest pays some back.
                EXPECT_EQ(shown.Currency == Currency::Gold ? gold - Player().Account.Gold()
                                                           : stones - Player().Account.Diamond(),
                          shown.Amount);
            }
        }
        CloseEverything();
        EXPECT_EQ(Bought(stall), before + 1);
        EXPECT_EQ(m_Game.Message(), "");
    }
    ScrollTo(EShopType::Banner2);
    m_Game.Shot("shop-after");
    m_Game.Drag({450, 250}, {100, 250}, 0.2);
    m_Game.Tap("Banner13/Cell/Buy");
    m_Game.WaitForText("SHOP_CONFIRM_OK/Title", "Hiking pack");
}

TEST_F(ShopTest, MissingGoldIsBoughtOnTheWayAndTheCardDialogStaysUntilSoldOut)
{
    EnterWith(10, 1000);
    ScrollTo(EShopType::Card);
    m_Game.Tap("Stalls/Cards/Items/#0");
    const Vec2 buy = m_Game.PointOf("SHOP_CONFIRM_CARD/Buy");
    m_Game.TapAt(buy);
    m_Game.Wait(0.2);
    m_Game.TapAt(buy); // A double-click buys one.
    m_Game.WaitForText("SHOP_CONFIRM_CARD/Buy/Amount", "20");
    EXPECT_TRUE(m_Game.WaitFor("SHOP_CONFIRM_CARD/BuyAll/Currency").Get<Image>()->Gray());
    m_Game.Tap("SHOP_CONFIRM_CARD/BuyAll");
    m_Game.WaitForText("BUY_GOLD_WINDOW/Buy/Amount", "531"); // 12,740 gold at 24 per stone.
    m_Game.Wait(0.6);
    m_Game.Shot("dialog-gold");
    m_Game.Tap("BUY_GOLD_WINDOW/Buy");
    m_Game.Tap("SHOP_CONFIRM_CARD/BuyAll");
    m_Game.WaitUntilGone("SHOP_CONFIRM_CARD");
    EXPECT_EQ(Player().Account.Gold(), 0);
    m_Game.WaitForText("Stalls/Cards/Items/#0/Amount", "Sold out");
    m_Game.Tap("Stalls/Cards/Items/#0");
    EXPECT_FALSE(m_Game.IsShown("SHOP_CONFIRM_CARD"));

    m_Game.SkipPastMidnight();
    m_Game.WaitForText("Stalls/Cards/Items/#0/Amount", "10");
}

TEST_F(ShopTest, APlayerWithoutStonesIsLedToTheirStallWithoutARequest)
{
    EnterWith(0, 0);
    ScrollTo(EShopType::Card);
    m_Game.Tap("Stalls/Cards/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_CARD/Buy");
    m_Game.Tap("BUY_GOLD_WINDOW/Buy");
    m_Game.Wait(0.6);
    m_Game.Shot("dialog-stones");
    m_Game.Tap("BUY_STONE_WINDOW/Buy");
    m_Game.Tap("Stalls/Stones/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_COMMON/Buy"); // They cost gold.
    m_Game.WaitUntilGone("SHOP_CONFIRM_COMMON");
    m_Game.PointOf("Stalls/Gold/Items/#0");
    EXPECT_EQ(TimesSent<NetBuyShopItem>() + TimesSent<WLClient::NetShopBuyResource>(), 0);
}

// No page has these two: one only shows its offers, the other one sells them.
TEST_F(ShopTest, PlainStallsSellAnyShopType)
{
    EnterWith(1000, 0);
    for (const auto& [kind, sells] : {std::pair("StallCommon", false), {"StallPack3", true}}) {
        std::string yaml =
            Format("Canvas: {{ Order: 500 }}\n"
                   "children: [{{ name: Plain, template: shop/stall, {0}: {{ Type: AP, Cell: shop/cells/tile }} }}]",
                   kind);
        SceneObject& page = Instantiate(*Template::Decode(std::move(yaml), "test"));
        EXPECT_TRUE(page.GetInChildren<UIShopStall>().front()->Assign());
        m_Game.Tap("Plain/Items/#0");
        Destroy(&page);
        m_Game.Wait(0.6);
        EXPECT_EQ(m_Game.IsShown("SHOP_CONFIRM_OK/Buy"), sells) << kind;
    }
}

TEST_F(ShopTest, CountdownsEndWithTheirOffers)
{
    EnterWith(0, 0);
    ShopStock stock = ShopStock::Of(Player());
    for (const UIShopStall* const stall : UIShop::Instance->GetSpecialOffer())
        EXPECT_EQ(stall->RefreshTime(), stock.Find(stall->ShopType())->Ends) << ShopTypes::Name(stall->ShopType());
}

TEST_F(ShopTest, WhatCantBeBoughtIsExplainedWithoutARequest)
{
    EnterWith(0, 0);
    m_Game.Tap("Banner2/Cell/Buy");
    m_Game.Tap("SHOP_CONFIRM_OK/Buy");
    m_Game.WaitForText("Message/Hint", "You don't have enough stones.");
    m_Game.WaitUntilGone("SHOP_CONFIRM_OK");
    m_Game.PointOf("Stalls/Stones/Items/#0");
    ScrollTo(EShopType::FreeChest);
    m_Game.Tap("FreeChest/Items/#1");
    m_Game.WaitForText("Message/Hint", "Not ready yet");
    EXPECT_EQ(TimesSent<NetBuyShopItem>(), 0);
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(ShopTest, APurchaseIsPaidOnceWhereverTheLinkBreaks)
{
    EnterWith(1000, 0);
    ScrollTo(EShopType::AP);
    m_Game.Tap("Energy/Items/#0");
    LoseRequest<NetBuyShopItem>();
    m_Game.Tap("SHOP_CONFIRM_COMMON/Buy");
    m_Game.WaitForText("Energy/Items/#0/Amount", "200");
    EXPECT_EQ(Player().Account.Gold(), 900);
    m_Game.Tap("Energy/Items/#0");
    LoseAnswerTo<NetBuyShopItem>();
    m_Game.Tap("SHOP_CONFIRM_COMMON/Buy");
    m_Game.WaitForText("Energy/Items/#0/Amount", "300");
    EXPECT_EQ(Player().Account.Gold(), 700);
}

TEST_F(ShopTest, ABoughtChestIsRevealedThoughItsAnswerWasLost)
{
    EnterWith(90000, 9000);
    UIShop::Instance->Drag2StallType<UIShopStallOneGrid>();
    m_Game.Tap("OneGrid/Cell/Buy");
    EXPECT_TRUE(m_Game.Text("SHOP_CONFIRM_CHEST_OFFER/Description").starts_with("It holds"));
    LoseAnswerTo<NetBuyShopItem>();
    m_Game.Tap("SHOP_CONFIRM_CHEST_OFFER/Buy");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    EXPECT_EQ(Bought(EShopType::OneGrid), 1);
}

TEST_F(ShopTest, TappingOnThroughAChestBuysNoBannerBelowIt)
{
    EnterWith(5000, 0);
    ScrollTo(EShopType::Banner5);
    const Vec2 buy = m_Game.PointOf("Banner5/Cell/Buy");
    EditPlayer([](ServerPlayer& player) { GrantAndShow(player, {.Gold = 5}, 520001001); });
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    for (double inReach = 0; inReach < 1; inReach += ChestReveal::IsPending() ? 0 : 0.5) {
        m_Game.TapAt(buy);
        m_Game.Wait(0.5);
    }
    EXPECT_EQ(Bought(EShopType::Banner5), 0);
    m_Game.Wait(1);
    m_Game.TapAt(buy);
    m_Game.Wait(0.5);
    EXPECT_EQ(Bought(EShopType::Banner5), 1);
}

TEST_F(ShopTest, TappingOnAfterTheLastPieceBuysNothingBelowItsDialog)
{
    EnterWith(90000, 9000);
    EditPlayer([](ServerPlayer& player) {
        ShopStock stock = ShopStock::Of(player);
        for (ShopArticle& article : stock.Find(EShopType::Material)->Articles)
            article.Bought = 8;
        stock.Save(player);
    });
    UIShop::Instance->OnGUIClickShopRefresh();
    m_Game.Wait(1);
    ScrollTo(EShopType::Material);
    m_Game.Tap("Materials/Items/#2"); // Two are left.
    const Vec2 buy = m_Game.PointOf("SHOP_CONFIRM_MATERIAL/Buy");
    for (int taps = 0; taps < 5; ++taps, m_Game.Wait(0.45))
        m_Game.TapAt(buy);
    EXPECT_EQ(Bought(EShopType::Material), 8 * 3 + 2);
    EXPECT_EQ(Bought(EShopType::OneGrid), 0);
}

TEST_F(ShopTest, TappingOnWithoutEnoughGoldSpendsNoStones)
{
    EnterWith(0, 1000);
    ScrollTo(EShopType::Material);
    m_Game.Tap("Materials/Items/#0");
    const Vec2 buy = m_Game.PointOf("SHOP_CONFIRM_MATERIAL/Buy");
    for (int taps = 0; taps < 6; ++taps, m_Game.Wait(1))
        m_Game.TapAt(buy);
    EXPECT_EQ(Player().Account.Diamond(), 1000);
}

TEST_F(ShopTest, TheSecondTapOnAnArticleDoesNotBuyIt)
{
    EnterWith(90000, 9000);
    ScrollTo(EShopType::Material);
    m_Game.Tap("Materials/Items/#2");
    const Vec2 buy = m_Game.PointOf("SHOP_CONFIRM_MATERIAL/Buy");
    m_Game.Back();
    Vec2 article = m_Game.PointOf("Materials/Items/#2");
    m_Game.Press(article);
    m_Game.MoveTo({article.x, buy.y});
    m_Game.Wait(0.3);
    m_Game.Release();
    article = {(article.x + buy.x) / 2, buy.y}; // Both lie there.
    m_Game.Wait(1);
    const auto tapOn = [&](int taps) {
        for (int tap = 0; tap < taps; ++tap, m_Game.Wait(0.5))
            m_Game.TapAt(article);
    };
    tapOn(2);
    EXPECT_TRUE(m_Game.IsShown("SHOP_CONFIRM_MATERIAL"));
    EXPECT_EQ(Bought(EShopType::Material), 0);
    m_Game.Wait(1);
    tapOn(3); // Whoever buys one after another may do so quickly.
    EXPECT_EQ(Bought(EShopType::Material), 3);
}

TEST_F(ShopTest, ARefusedGoldPurchaseEndsItsDialogAndLeavesTheMessage)
{
    EnterWith(0, 50);
    ScrollTo(EShopType::Card);
    m_Game.Tap("Stalls/Cards/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_CARD/Buy");
    m_Server->Refused[WLClient::NetShopBuyResource::Op] = WLClient::ErrorCode::ERROR_SHOP_FAILED_TO_BUY;
    m_Game.Tap("BUY_GOLD_WINDOW/Buy");
    m_Game.WaitUntilGone("BUY_GOLD_WINDOW");
    EXPECT_EQ(m_Game.Message(), "The purchase did not work. Please try again.");
}

TEST_F(ShopTest, TheNextFreeChestBecomesReadyByItself)
{
    EnterWith(0, 0);
    m_Game.Tap("FreeChest/Items/#0");
    CloseEverything();
    m_Game.WaitFor("FreeChest/Items/#1/Countdown");
    m_Game.WaitUntilGone("FreeTag");
    m_Game.SkipTime(4 * 3600);
    m_Game.WaitFor("FreeChest/Items/#1/CanBuy");
    m_Game.WaitFor("FreeTag");
    m_Game.Tap("FreeChest/Items/#1");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
}

TEST_F(ShopTest, AnOfferPopsUpOnceADayAndSellsTheChestThatItShows)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.Trophy(700);
        player.Account.Diamond(320);
    });
    UIShop::Instance->OnGUIClickShopRefresh();
    m_Game.Wait(1);
    ShowInterstitial();
    EXPECT_EQ(m_Game.WaitFor("POPUP_BANNER3").Get<UIOfferView>()->Offer().Packs.Chest, 520005003);
    m_Game.Wait(0.6);
    m_Game.Shot("popup-offer");
    m_Game.Tap("POPUP_BANNER3/Submit");
    CloseEverything();
    EXPECT_EQ(Bought(EShopType::Banner3), 1);

    auto& popup = *UIWindowManager::FindWindow<UIInterstitial_AD_Window_Item>("POPUP_BANNER3");
    EXPECT_FALSE(popup.IsAvailable());
    m_Game.SkipTime(24 * 3600);
    EXPECT_TRUE(popup.IsAvailable());
    EXPECT_EQ(popup.FormatTimer(93784), "1 d 2:03:04");
}

TEST_F(ShopTest, ABannerOrTheCampaignsFlagLiftsTheDailyLimitOfAnOffer)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(700); });
    UIShop::Instance->OnGUIClickShopRefresh();
    m_Game.Wait(1);
    const auto popsUp = [this](std::string_view popup) {
        m_Game.Wait(2);
        const bool isShown = m_Game.IsShown(popup);
        CloseEverything();
        return isShown;
    };
    for (int time = 0; time < 2; ++time) {
        ShowInterstitial(EShopType::Banner3);
        EXPECT_TRUE(popsUp("POPUP_BANNER3"));
    }
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE, true);
    for (const bool expected : {true, false}) {
        ShowInterstitial();
        EXPECT_EQ(popsUp("POPUP_BANNER2"), expected);
    }

    ShowInterstitial(EShopType::OneGrid); // It has no popup.
    m_Game.PointOf("OneGrid/Cell/Buy");
}

TEST_F(ShopTest, APlayerWhoRanOutOfEnergyInACaptureIsLedToItsStall)
{
    m_Game.Reach("lobby");
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_GOTO_PAGE, "Shop");
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_AMMO_IS_ZERO, 1);
    UILobby::Instance->StartTask(LobbyPopups::ShowAll());
    m_Game.PointOf("Energy/Items/#0");
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_GOTO_PAGE), "");
}

TEST_F(ShopTest, ALureReplacesARunningOneOnlyWhenThePlayerAgrees)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        Grant(player, {.Things = {{{"Lure", 570020}, 1}}});
        player.Account.LureCurrentExpire(player.Server.UtcSeconds() + 600);
    });
    int uses = 0;
    for (const int button : {2, 1}) {
        ShowUseLureWindow(Player().Account.LureBackpack().First().ID, 570020, [&uses] { ++uses; });
        m_Game.Tap("SHOP_CONFIRM_LURE/Use");
        m_Game.Answer(button);
        m_Game.WaitUntilGone("SHOP_CONFIRM_LURE");
        EXPECT_EQ(uses, button == 1 ? 1 : 0);
    }
}

// It is the window in which the shop has offered one before.
TEST_F(ShopTest, ALureCanBeUsedWhileTheShopGetsNewGoods)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570020}, 1}}}); });
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_FIRST_LURE_BUY, 1);
    UIShop::Instance->Drag2StallType(EShopType::Lures);
    m_Game.Tap("Stalls/Lures/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_LURE/Close");
    m_Game.Tap("PageBar/Town");
    ShowUseLureWindow(Player().Account.LureBackpack().First().ID, 570020, [] {});
    m_Game.PointOf("SHOP_CONFIRM_LURE/Use");
    m_Game.SkipPastMidnight();
    m_Game.Wait(3);
    m_Game.Tap("SHOP_CONFIRM_LURE/Use");
}

// After a purchase it would go on offering the last price.
TEST_F(ShopTest, ALinkToAnotherPageClosesTheShopsQuestion)
{
    EnterWith(1000, 0);
    ScrollTo(EShopType::AP);
    m_Game.Tap("Energy/Items/#0");
    m_Game.PointOf("SHOP_CONFIRM_COMMON/Buy");
    WLDeepLink::linkBehaviour().Next(
        WLDeepLinkData::Parse("brightfall://deeplink.ingame/lobby?cmd=goto&val=page-town"));
    WLDeepLink::Execute();
    m_Game.WaitUntilGone("SHOP_CONFIRM_COMMON");
}

TEST_F(ShopTest, AGuideCanLeadToTheFirstBannerOnceFourAliensAreCaptured)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.CaptureSuccessCount(4); });
    RestartBoth();
    UIShop::Instance->Drag2Banner1();
    m_Game.Wait(1.5);
    m_Game.Shot("first-banner");
    EXPECT_TRUE(UILobby::Instance->CheckIsInPage(UIShop::Instance));
    m_Game.Tap("Banner1/Cell/Buy");
}

TEST_F(ShopTest, NewsPopUpOnceForEachVersionThatAsksForIt)
{
    m_Game.Reach("lobby");
    httplib::Server web;
    web.Get("/(\\d+)/(\\w+)", [](const httplib::Request& request, httplib::Response& response) {
        response.body =
            R"({"version": )" + request.matches.str(1) + R"(, "show_popup": )" + request.matches.str(2) + "}";
    });
    const std::string host = "http://127.0.0.1:" + std::to_string(web.bind_to_any_port("127.0.0.1"));
    const std::jthread listener([&](const std::stop_token& stop) {
        const std::stop_callback stopServer(stop, [&] { web.stop(); });
        web.listen_after_bind();
    });
    const struct
    {
        const char* Document;
        bool PopsUp;
    } checks[] = {{"/2/false", false}, {"/2/broken", false}, {"/2/true", true}, {"/2/true", false}, {"/3/true", true}};
    for (const auto& check : checks) {
        ClientConfig().NewsVersionCheckURL(host + check.Document);
        ShowInterstitial();
        m_Game.Wait(2);
        EXPECT_EQ(m_Game.IsShown("POPUP_NEWS"), check.PopsUp) << check.Document;
        if (check.PopsUp) {
            m_Game.Shot("popup-news");
            m_Game.Tap("POPUP_NEWS/More");
            m_Game.WaitFor("NEWS_WINDOW");
        }
        CloseEverything();
    }
}

TEST_F(ShopTest, ASlotWhoseSourceHasNothingShowsItsLastOfferAsSoldOut)
{
    m_Game.Reach("shop");
    m_Game.SkipPastMidnight(); // Another lure is free now, not the slot's default.
    m_Game.Wait(2);
    ScrollTo(EShopType::Lures);
    const std::string lure = m_Game.Text("Stalls/Lures/Items/#0/Name");
    WLClient::ShopType2Info().erase(EShopType::Banner8);
    UIShop::Instance->Assign(true);
    EXPECT_EQ(m_Game.Text("Stalls/Lures/Items/#0/Name"), lure);
    m_Game.Tap("Stalls/Lures/Items/#0");
    EXPECT_EQ(m_Game.Text("Stalls/Lures/Items/#0/Amount"), "Sold out");
    EXPECT_FALSE(m_Game.IsShown("SHOP_CONFIRM_LURE"));
    ScrollTo(EShopType::Zodiac); // Its chest has its turn.
    m_Game.Shot("stall-ZodiacChest");
    m_Game.Tap("Zodiac/Cell/Buy");
    m_Game.WaitForText("SHOP_CONFIRM_CHEST_OFFER/Promised/Count", "×6–12");
}

} // namespace
