#include "app/content/outfit_loader.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "kit/tools/scene_tools.h"
#include "net/protocol/messages/outfits.h"
#include "server/server_player.h"
#include "tests/game/map/map_test.h"
#include "tests/server/test_client.h"

namespace {

using AvatarTest = MapTest;

TEST_F(AvatarTest, WhatIsBoughtAndPutOnIsWornOnTheMapAlsoAfterARestart)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Gold(1000); });
    RestartBoth();
    m_Game.Reach("lobby");
    m_Game.Tap("PageBar/Avatar");
    m_Game.Tap("AvatarPage/Item 1");
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.WaitFor("AvatarPage/Item 1/Worn");
    m_Game.Tap("AvatarPage/Tabs/Glasses");
    m_Game.WaitFor("AvatarPage/Item 0/Worn"); // None.
    m_Game.WaitFor("AvatarPage/Item 1/Locked");
    m_Game.Tap("AvatarPage/Item 1");
    m_Game.Tap("AvatarPage/Buy");
    m_Game.WaitFor("Hint");
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.WaitFor("AvatarPage/Item 1/Worn");
    m_Game.Shot("avatar");
    m_Game.Tap("AvatarPage/Tabs/Hair");
    m_Game.Tap("AvatarPage/Item 1"); // Only tried on.
    m_Game.Tap("PageBar/Town");

    for (const bool restart : {false, true}) {
        if (restart) {
            RestartBoth();
            m_Game.Reach("map");
        }
        EXPECT_EQ(Outfit::WornBy(DataCenter::Account()), (Outfit{130010, 550001, 550101, 550210}));
        EXPECT_EQ(DataCenter::Account().Gender(), CoreObjects::EGender::Female);
        EXPECT_EQ(DataCenter::Account().Gold(), 200);
        EXPECT_EQ(KSCoreTools::GetChildByEquals(Avatar().Object(), "Point Glasses")->ChildCount(), 1u);
    }

    m_Game.Tap("PageBar/Avatar");
    m_Game.Tap("AvatarPage/Tabs/Glasses");
    m_Game.Tap("AvatarPage/Item 0");
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.WaitFor("AvatarPage/Item 0/Worn");

    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(150); });
    m_Game.Tap("AvatarPage/Tabs/Rides");
    m_Game.WaitFor("AvatarPage/Item 0/Worn");
    m_Game.Tap("AvatarPage/Item 1");
    m_Game.Tap("AvatarPage/Buy");
    m_Game.WaitFor("Hint");
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.WaitFor("AvatarPage/Item 1/Worn");
    m_Game.Shot("avatar-ride");
    m_Game.Tap("PageBar/Town");
    m_Game.WaitFor("Stand/Figure/Ride");
}

TEST_F(AvatarTest, WhatIsPutOnWhileThePageIsLeftIsWornOnTheMap)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(150); });
    m_Game.Tap("PageBar/Avatar");
    m_Game.Tap("AvatarPage/Tabs/Rides");
    m_Game.Tap("AvatarPage/Item 1");
    m_Game.Tap("AvatarPage/Buy");
    DelayAnswers(2);
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.Back();
    m_Game.WaitFor("Stand/Figure/Ride");
}

TEST_F(AvatarTest, ARefusedChangeOfAgentIsShownOnceAndLeavesThePageUsable)
{
    m_Server->Refused[WLClient::NetChangeBodyInfo::Op] = WLClient::ErrorCode::ERROR_DATA_NOT_FOUND;
    m_Game.Reach("lobby");
    m_Game.Tap("PageBar/Avatar");
    m_Game.Tap("AvatarPage/Item 1");
    m_Game.Tap("AvatarPage/PutOn");
    m_Game.WaitForMessage();
    m_Game.Answer();
    m_Game.Wait(5);
    EXPECT_EQ(TimesSent<WLClient::NetChangeBodyInfo>(), 1);
    EXPECT_TRUE(m_Game.IsShown("AvatarPage/Item 0/Worn"));
    m_Game.Tap("PageBar/Town");
}

TEST_F(AvatarTest, TheServerEquipsOnlyOwnedItems)
{
    TestClient client(m_Server);
    client.LogIn();
    const std::int64_t suit = client.Account().CurrentOutfitSuit().First().ID;
    const std::pair<WLClient::NetPutOnOutfit, int> cases[] = {{{{"OutfitItem", 550020}, suit}, 450},
                                                              {{{"Card", 550001}, suit}, 450},
                                                              {{{"OutfitItem", 550001}, suit - 1000}, 451},
                                                              {{{"OutfitItem", 550001}, suit}, 0}};
    for (const auto& [request, code] : cases)
        EXPECT_EQ(static_cast<int>(client.Ask(request).errorCode), code) << request.outfitCID.CombinedID();
}

TEST_F(AvatarTest, AnotherSuitIsWornWithItsBody)
{
    TestClient client(m_Server);
    client.LogIn();
    CoreObjects::Account& account = m_Server->Accounts.Find(client.ID)->Account;
    const CoreObjects::EGender other =
        account.Gender() == CoreObjects::EGender::Male ? CoreObjects::EGender::Female : CoreObjects::EGender::Male;
    auto& suit = m_Server->Records.Make<CoreObjects::OutfitSuitEntity>();
    suit.Body({CoreID{"OutfitItem", KSGameTools::GetBodyByGender(other)}});
    EXPECT_EQ(client.Ask(WLClient::NetExchangeCurrentSuit{suit.SerialNumber()}).errorCode,
              WLClient::ErrorCode::ERROR_OUTFIT_SUIT_NOT_FOUND);
    account.OutfitSuits({account.CurrentOutfitSuit().First(), suit.ID()});
    EXPECT_EQ(client.Ask(WLClient::NetExchangeCurrentSuit{suit.SerialNumber()}).errorCode,
              WLClient::ErrorCode::SUCCEED);
    EXPECT_EQ(client.Account().CurrentOutfitSuit().First(), suit.ID());
    EXPECT_EQ(client.Account().Gender(), other);
}

} // namespace
