// End-to-end test: a new player's first hour.
#include "base/format.h"
#include "datacenters/campaign.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/data_center.h"
#include "driver/follower.h"
#include "driver/stops/campaign_stops.h"
#include "driver/stops/capture_stops.h"
#include "driver/stops/map_stops.h"
#include "kit/guide_flags.h"
#include "map/map_access.h"
#include "server/server_player.h"
#include "tests/game/game_test.h"
#include "ui/scene_guide.h"

using CoreObjects::CardEntity;

namespace {

class FirstHour : public GameTest
{
protected:
    // What the game shows and teaches on the way is followed.
    void BackToTown()
    {
        Follower(m_Game).PlayToEnd();
        m_Game.Tap("PageBar/Town");
    }
    void OpenCampaign()
    {
        m_Game.Tap("Town/Campaign");
        m_Game.Wait(1);
        Follower(m_Game).PlayUntil("the stages", [] { return !UIGuide::IsLeading(); });
    }

    static std::vector<std::int64_t> CardsOf(const CoreIDs& entities)
    {
        std::vector<std::int64_t> cards;
        for (const CardEntity* const entity : ResolveAll<CardEntity>(entities))
            cards.push_back(entity->Template());
        return cards;
    }
    static std::vector<std::int64_t> Deck()
    {
        const CoreObjects::Account& account = DataCenter::Account();
        return CardsOf(ResolveID<CoreObjects::CardDeck>(account.DeckList()[account.Deck()])->CardList());
    }
    // An alien outside the deck with enough copies for a level; 0 when there is none.
    static std::int64_t NewAlienToLevel()
    {
        for (const std::int64_t serial : CardsOf(DataCenter::Account().CardBackpack())) {
            const bool isAlien = CoreObjects::Card::Resolve(serial)->Type() == KSGlobalEnum::CARD_TYPE::ARMY;
            if (isAlien && std::ranges::count(Deck(), serial) == 0 &&
                HeldCard(DataCenter::Account(), serial).CanEvolute())
                return serial;
        }
        return 0;
    }
    static auto Progress()
    {
        const CoreObjects::Account& account = DataCenter::Account();
        return std::tuple(account.Level(), account.Gold(), account.Diamond(), account.Trophy(), Deck(),
                          CardsOf(account.CardBackpack()), account.MissionRecord(), account.CaptureSuccessCount());
    }
};

TEST_F(FirstHour, NeedsNoWaitingAndSurvivesARestart)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    Follower(m_Game).PlayUntil("the end of the tutorial", [] { return GuideFlags::IsClosed("PveSummery"); });
    BackToTown();
    EXPECT_EQ(KSGameTools::NumberOfPasses(DataCenter::Account()), 1);

    // The first supply point in reach is explained at once.
    m_Game.Reach("map");
    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng(MapStops::Nearest(EPlayableLocationsType::Supply)->WorldPosition()));
    BackToTown();
    for (int capture = 1; capture < 4; ++capture) {
        CaptureStops::Catch(m_Game);
        BackToTown();
    }
    EXPECT_EQ(DataCenter::Account().CaptureSuccessCount(), 4);

    m_Game.Tap("Town/FreeChest");
    BackToTown();
    const std::int64_t alien = NewAlienToLevel();
    ASSERT_NE(alien, 0);
    m_Game.Tap("PageBar/Cards");
    m_Game.ScrollTo(Format("Card_{0}", alien));
    m_Game.Tap(Format("Card_{0}", alien));
    m_Game.Tap("Focus/Use");
    m_Game.Tap("DeckSlots/#2");
    m_Game.Wait(1);
    m_Game.Tap("DeckSlots/#2");
    m_Game.Tap("Toolbar/Upgrade");
    m_Game.Tap("CARD_UPGRADE_WINDOW/Close");
    m_Game.Tap("ACCOUNT_UPGRADE_UI/Body/OK");
    m_Game.Tap("CARDINFO_WINDOW/Top/Back");
    m_Game.Tap("PageBar/Town");

    for (int stage = 2; stage <= 5; ++stage) {
        OpenCampaign();
        CampaignStops::OpenStage(m_Game, stage);
        ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game)) << stage;
        BackToTown();
    }
    OpenCampaign();
    m_Game.Tap("StarChest/Open");
    BackToTown();

    m_Game.Reach("victory");
    m_Game.Tap("BATTLE_RESULT/Continue");
    BackToTown();
    m_Game.Tap("Chests/Slot1");
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Body/Start");
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Body/Pay");
    m_Game.Answer();
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    BackToTown();

    const int gold = DataCenter::Account().Gold();
    m_Game.Tap("PageBar/Shop");
    m_Game.ScrollTo("Stalls/Cards/Items/#0");
    m_Game.Tap("Stalls/Cards/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_CARD/Buy");
    BackToTown();
    EXPECT_LT(DataCenter::Account().Gold(), gold);

    m_Game.Tap("Left/Activity");
    m_Game.Tap("Tabs/Achievements");
    m_Game.Tap("Pages/Achievements/Claim");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    BackToTown();

    const auto before = Progress();
    RestartBoth();
    EXPECT_EQ(Progress(), before);
    EXPECT_EQ(Deck()[2], alien);
    EXPECT_EQ(HeldCard(DataCenter::Account(), alien).level(), 2);
    EXPECT_EQ(KSGameTools::NumberOfPasses(DataCenter::Account()), 5);
    EXPECT_GT(DataCenter::Account().Trophy(), 0);
}

} // namespace
