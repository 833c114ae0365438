#include "coreobjects/records/cards.h"
#include "tests/server/test_client.h"

using namespace WLClient;

TEST(Lobby, CreatesANewPlayerAndKeepsItAcrossARestart)
{
    TestServer server;
    TestClient client(server);
    client.LogIn();
    ASSERT_EQ(client.Account().DeckList().size(), 6u);
    const auto* const deck = client.Records.getCoreObject<CoreObjects::CardDeck>(client.Account().DeckList().First());
    std::vector<std::int64_t> cards;
    for (const CoreID& card : deck->CardList())
        cards.push_back(client.Records.getCoreObject<CoreObjects::CardEntity>(card)->Template());
    EXPECT_EQ(cards, (std::vector<std::int64_t>{205020, 202320, 201020, 202220}));

    // Changes are sent by themselves, and persisted.
    server->Accounts.Find(client.ID)->Account.Gold(77);
    const auto updates = client.Receive<NetGetPlayerUpdateInfoAck>();
    EXPECT_TRUE(updates.records.UpdateList.empty());
    ASSERT_EQ(updates.records.SyncList.size(), 1u);
    EXPECT_EQ(updates.records.SyncList[0].Fields.size(), 1u);
    EXPECT_EQ(client.Account().Gold(), 77);

    server.Restart();
    TestClient again(server), other(server);
    again.LogIn(client.Code);
    other.LogIn();
    EXPECT_EQ(again.ID, client.ID);
    EXPECT_EQ(again.Account().Gold(), 77);
    EXPECT_EQ(again.Account().DeckList(), client.Account().DeckList());
    EXPECT_LT(other.Account().DeckList().First().ID, client.Account().DeckList().First().ID); // Serials stay unique.
}

TEST(Lobby, SplitsManyRecordsOverSeveralMessages)
{
    TestServer server;
    TestClient client(server);
    client.LogIn();
    std::vector<CoreID> cards;
    for (int i = 0; i < 1500; ++i)
        cards.push_back(server->Records.Make<CoreObjects::CardEntity>().ID());
    server->Accounts.Find(client.ID)->Account.CardBackpack(cards);
    client.Ask(NetGetPlayerInfo{});
    EXPECT_TRUE(std::ranges::all_of(client.Account().CardBackpack(),
                                    [&](const CoreID& card) { return client.Records.contains(card); }));
    EXPECT_EQ(client.Account().CardBackpack().size(), cards.size());
}

TEST(Lobby, AnswersEveryRequestOfTheClientsStartUp)
{
    TestServer server;
    TestClient client(server);
    client.LogIn();
    EXPECT_EQ(client.Ask(NetRecommendSet{-99, "mail"}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetGetPlayerUpdateInfo{client.ID}).response, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetGetChestInfo{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetGetServerTimestamp{}).timestamp, server->UtcSeconds());
    EXPECT_EQ(client.Ask(NetSeasonRenew{}).errorCode, ErrorCode::SUCCEED);
    client.Ask(NetShopGetPromotionSettings{});
    EXPECT_EQ(client.Ask(NetGetShops{EShopType::All}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetGuildDonateReceive{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetRecommendInfo{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetMatchInviteNotify{}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND); // As the client expects.
    EXPECT_EQ(client.Ask(NetMissionRefresh{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetGetRandomSeed{}).randomSeedType2TimeT.size(), 10u);
}

TEST(Lobby, RefusesInTheAnswerOfTheRequest)
{
    TestServer server;
    TestClient client(server);
    client.Connect(server->LoginAddress());
    for (const NetCheckVersion& other :
         {NetCheckVersion{.version = 1, .sharedVersion = std::string(SharedVersion)}, NetCheckVersion{}})
        EXPECT_EQ(client.Ask(other).errorCode, ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED);
    EXPECT_EQ(client.Ask(NetMemberLogin{.loginData = R"({"rcode":"what"})"}).errorCode,
              ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL);
    EXPECT_EQ(client.Ask(NetGetChestInfo{}).errorCode, ErrorCode::ERROR_UNAUTHORIZED);

    server->Refused[NetMemberLogin::Op] = ErrorCode::ERROR_SERVER_MAINTENANCE;
    server->MaintenanceEnd = 1'800'000'000;
    const NetMemberLoginAck maintenance = client.Ask(NetMemberLogin{});
    EXPECT_EQ(maintenance.errorCode, ErrorCode::ERROR_SERVER_MAINTENANCE);
    EXPECT_EQ(maintenance.serviceAvailableTime, 1'800'000'000u);
    server->Refused.clear();

    client.LogIn();
    EXPECT_EQ(client.Ask(AIBotServiceAgent::NetAIBotCheckIn{}).errorCode, // No client sends it.
              ErrorCode::ERROR_SERVICE_UNAVAILABLE);
    const NetUniversalRequestAck wrongTables = client.Ask(NetLogin{.dataVersion = 5, .loginData = ""});
    EXPECT_EQ(wrongTables.requestID, RequestID::Login);
    EXPECT_EQ(wrongTables.errorCode, ErrorCode::ERROR_ABVERSION_NOT_MATCHED);
}

TEST(Lobby, ARefusalBringsTheChangesThatAPlayerDoesntKnowYet)
{
    TestServer server;
    TestClient client(server);
    client.LogIn();
    CoreObjects::Account& account = server->Accounts.Find(client.ID)->Account;
    for (const int gold : {77, 78})
    { // The first change is sent by itself, and the next one not within the same second.
        account.Gold(gold);
        EXPECT_EQ(client.Ask(NetCardEvolution{1}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
        EXPECT_EQ(client.Account().Gold(), gold);
    }
}

TEST(Lobby, LetsAPlayerInFromOneDeviceAtATime)
{
    TestServer server;
    TestClient first(server), second(server);
    first.LogIn();
    second.LogIn(first.Code);
    first.Receive<NetUserKickAck>();
    EXPECT_EQ(first.Ask(NetGetChestInfo{}).errorCode, ErrorCode::ERROR_UNAUTHORIZED);
    first.Disconnect();
    EXPECT_EQ(second.Ask(NetGetChestInfo{}).errorCode, ErrorCode::SUCCEED);
}
