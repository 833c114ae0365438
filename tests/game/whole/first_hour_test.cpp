// End-to-end test: a new player's first hour.
#include "base/format.h"
#include "datacenters/campaign.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/data_center.h"
#include "driver/stops/campaign_stops.h"
#include "driver/stops/capture_stops.h"
#include "driver/stops/map_stops.h"
#include "server/server_player.h"
#include "tests/game/whole/whole_game.h"

using CoreObjects::CardEntity;

namespace {

class FirstHour : public WholeGame
{
protected:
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
    m_Game.Reach("map");
    for (int capture = 0; capture < 4; ++capture) {
        if (capture == 2) {
            MapStops::TapNearest(m_Game, EPlayableLocationsType::Supply);
            m_Game.Tap("SUPPLY_UI/PickUp");
            m_Game.Tap("SUPPLY_UI/Reward");
            m_Game.Wait(3);
        }
        CaptureStops::Catch(m_Game);
        BackToPages();
    }
    EXPECT_EQ(DataCenter::Account().CaptureSuccessCount(), 4);

    m_Game.Tap("Town/FreeChest");
    BackToPages();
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
    BackToPages();
    m_Game.Tap("PageBar/Town");

    m_Game.Tap("Town/Campaign");
    for (int stage = 1; stage <= 5; ++stage) {
        CampaignStops::OpenStage(m_Game, stage);
        ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game)) << stage;
        CampaignStops::WaitForReturn(m_Game);
    }
    m_Game.Tap("StarChest/Open");
    BackToPages();

    m_Game.Reach("victory");
    m_Game.Tap("BATTLE_RESULT/Continue");
    BackToPages();
    m_Game.Tap("Chests/Slot1");
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Body/Start");
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Body/Pay");
    m_Game.Answer();
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    BackToPages();

    const int gold = DataCenter::Account().Gold();
    m_Game.Tap("PageBar/Shop");
    m_Game.ScrollTo("Stalls/Cards/Items/#0");
    m_Game.Tap("Stalls/Cards/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_CARD/Buy");
    BackToPages();
    EXPECT_LT(DataCenter::Account().Gold(), gold);

    m_Game.Tap("PageBar/Town");
    m_Game.Tap("Left/Activity");
    m_Game.Tap("Tabs/Achievements");
    m_Game.Tap("Pages/Achievements/Claim");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    BackToPages();

    const auto before = Progress();
    RestartBoth();
    EXPECT_EQ(Progress(), before);
    EXPECT_EQ(Deck()[2], alien);
    EXPECT_EQ(HeldCard(DataCenter::Account(), alien).level(), 2);
    EXPECT_EQ(KSGameTools::NumberOfPasses(DataCenter::Account()), 5);
    EXPECT_GT(DataCenter::Account().Trophy(), 0);
}

} // namespace
