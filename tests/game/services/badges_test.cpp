// The lobby's badges: counted from the records, from the shop's offers and from the news page.
#include "app/badges/badge_counts.h"
#include "app/badges/special_offers.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/text/label.h"
#include "lobby/lobby.h"
#include "net/client/login.h"
#include "net/client/social/recommendations.h"
#include "tests/game/game_test.h"

namespace {

using Badges = GameTest;
using WLNotification::Check;

TEST_F(Badges, OnlyDirtyOnesAreRecounted)
{
    m_Game.Reach("welcome"); // Before the first count.
    SceneObject& button = Instantiate(*Template::Decode(R"(
NotificationBadge: { Flags: [LeveUpCard, Material], Mark: Badge, Count: Badge/Count }
children: [{ template: controls/badge }])",
                                                        "button"));
    CoreObjects::Account& account = *WLClient::Account();
    const auto cards = ResolveAll<CoreObjects::CardEntity>(account.CardBackpack());
    for (CoreObjects::CardEntity* const card : cards)
        card->Count(0);
    EXPECT_EQ(Check(WLNotification::LeveUpCard), -1);
    m_Game.Wait(3);
    EXPECT_EQ(Check(WLNotification::LeveUpCard), 0);
    EXPECT_EQ(Check(WLNotification::NextStage), 1);

    cards[0]->Count(1000);
    cards[1]->Count(1000);
    account.Gold(100'000);
    m_Game.Wait(3);
    EXPECT_FALSE(button.Find("Badge")->Active());
    WLNotification::Refresh(WLNotification::LeveUpCard);
    m_Game.Wait(3.1);
    EXPECT_TRUE(button.Find("Badge")->Active());
    EXPECT_EQ(button.Find("Badge/Count")->Get<Label>()->Text(), "2");

    account.Gold(0);
    WLNotification::Refresh(WLNotification::LeveUpCard);
    m_Game.Wait(3.1);
    EXPECT_FALSE(button.Find("Badge")->Active());
}

TEST_F(Badges, TheOneOfTheFriendsGoesWithTheLastReward)
{
    m_Game.Reach("lobby");
    for (const int rewards : {1, 0}) {
        WLClient::OnRecommendRewards()(rewards);
        m_Game.Wait(3.1);
        EXPECT_EQ(m_Game.IsShown("Recommend/Badge"), rewards > 0);
    }
}

TEST_F(Badges, ANewsPageShowsUntilItIsRead)
{
    m_Game.Reach("lobby");
    m_Game.WaitFor("Portrait/Badge"); // The lobby's own check, of the table, is over.
    ClientConfig().NewsURL("pages/news/{0}");
    std::optional<int> raised;
    WLNotification::OnEVTNotify().Add(UILobby::Instance, [&](WLNotification::ENotifyID flag, int count) {
        if (flag == WLNotification::News)
            raised = count;
    });
    for (const int expected : {1, 0}) {
        WLNotification::Cancel(WLNotification::News);
        raised.reset();
        Instantiate(*Template::Decode("BadgeCheck: {}", "check"));
        m_Game.WaitUntil(
            "the news check", [&] { return raised.has_value(); }, 600);
        EXPECT_EQ(raised, expected);
    }
}

TEST_F(Badges, AnOfferShowsUntilTheShopIsEnteredAndAgainWhenItIsRenewed)
{
    m_Game.Reach("lobby");
    static std::int64_t s_End;
    s_End = Time::UtcSeconds() + 1000;
    const auto shopsOwn = std::exchange(WLNotification::GetSpecialOffers, [] {
        return std::vector<WLNotification::SpecialOfferStall>{{7, s_End}};
    });
    std::string raised;
    WLNotification::OnEVTNotify().Add(UILobby::Instance,
                                      [&](WLNotification::ENotifyID, int count) { raised += std::to_string(count); });
    WLNotification::FixedDoStallCard();
    WLNotification::FixedDoStallCard();
    WLNotification::FixedCancelStallCardNotification();
    WLNotification::FixedDoStallCard();
    EXPECT_EQ(raised, "110");
    s_End += 1000;
    WLNotification::FixedDoStallCard();
    EXPECT_EQ(raised, "1101");
    WLNotification::GetSpecialOffers = shopsOwn;
}

} // namespace
