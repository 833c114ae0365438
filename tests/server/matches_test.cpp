#include "coreobjects/records/player/player_entities.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/game_config.h"
#include "net/protocol/packed_game_record.h"
#include "server/guilds/create_guild.h"
#include "server/matches/match_rewards.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"
#include "server/matches/trophies.h"
#include "server/people/friends.h"
#include "tests/expected_errors.h"
#include "tests/server/served_test.h"

#include <SQLiteCpp/SQLiteCpp.h>

using namespace WLClient;

namespace {

struct Matches : ServedTest
{
    Matches() { Other.LogIn(); }

    const int Version = Client.Version();

    void Befriend(const TestClient& other)
    {
        Server->Transactions.Run(
            [&] { MakeFriends(Player(), *Server->Accounts.Find(other.ID), FriendsQueryFilter::Manual); });
    }

    // Into the battle, but not ready yet.
    static NetMatchCheckInAck CheckIn(TestClient& client, const WLNetGameServerInfo& info)
    {
        client.Connect({info.Host, static_cast<std::uint16_t>(info.Port)});
        EXPECT_FALSE(client.Ask(NetMatchCheckIn{client.ID, info.MatchID, "guessed"}).IsSuccess);
        return client.Ask(NetMatchCheckIn{client.ID, info.MatchID, info.Token});
    }
    static NetMatchCheckInAck CheckIn(TestClient& client)
    {
        return CheckIn(client, client.Receive<NetMatchedAck>().info);
    }

    // Returns the match's id once its turns run.
    std::int32_t StartMatchOfBoth()
    {
        Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
        Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
        CheckIn(Other);
        const std::int32_t id = CheckIn(Client).MatchID;
        Other.Send(NetMatchStart{});
        Client.Ask(NetMatchStart{});
        return id;
    }

    // The action words of the next turn, after the client has sent these.
    std::vector<KSLSAction> Relayed(std::vector<KSLSAction> masked)
    {
        Client.Send(NetSendAction{{std::move(masked)}});
        Client.Ask(NetPing{});
        Server.Time.Advance(0.25);
        return Client.Receive<NetRecvAction>().actions.ActionList;
    }

    void LetEverybodyLeave()
    {
        Client.Disconnect();
        Other.Disconnect();
        Server.ServeUntil([&] { return Server->Accounts.Online.empty(); });
        Server.Time.Advance(61);
        Server.Step();
    }

    CoreObjects::GameRecord* Record(std::int64_t id)
    {
        return Server->Records.getCoreObject<CoreObjects::GameRecord>("GameRecord", id);
    }
    NetMatchOverAck Settle(MatchOutcome outcome, MatchType type = MatchType::NormalGame)
    {
        NetMatchOverAck result;
        Server->Transactions.Run([&] { result = SettlePlayer(Player(), type, outcome, 30); });
        return result;
    }
    std::size_t ChestCount()
    {
        return Server->Records.AllIn<CoreObjects::ChestEntity>(Player().Account.ChestList()).size();
    }

    TestClient Other{Server};
};

constexpr WLBattlePlayerID FirstSeat{0, 0}, SecondSeat{1, 0};

} // namespace

// Joining

TEST_F(Matches, RefuseWhatCantBePlayed)
{
    for (const int type : {-1, 0, 9, 10})
        EXPECT_EQ(CodeOf(NetMatchRequest{Version, static_cast<MatchType>(type)}), ErrorCode::ERROR_INVALID_PARAM)
            << type;
    EXPECT_EQ(CodeOf(NetMatchRequest{Version + 1, MatchType::NormalGame}), ErrorCode::ERROR_ABVERSION_NOT_MATCHED);
    EXPECT_EQ(CodeOf(NetMatchRequest{Version, MatchType::ProtectedNormalGame}), ErrorCode::SUCCEED);
    Client.Receive<NetMatchedAck>();
    EXPECT_EQ(CodeOf(NetMatchRequest{Version, MatchType::NormalGame}), ErrorCode::ERROR_MATCH_ALREADY_REGISTERED);
}

TEST_F(Matches, ATokenOpensOnlyItsMatch)
{
    Client.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    CheckIn(Client);
    EXPECT_EQ(CodeOf(NetGetChestInfo{}), ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_EQ(CodeOf(NetMatchRequest{Version, MatchType::NormalGame}), ErrorCode::ERROR_UNAUTHORIZED);
    Client.Account().Level(0);
    Client.Send(NetGetPlayerUpdateInfo{});
    Client.Ask(NetPing{});
    EXPECT_EQ(Client.Account().Level(), 0); // No records have arrived.
}

TEST_F(Matches, AreAgainstTheAIWhenNobodyElseJoins)
{
    Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Other.Send(NetCancelMatch{});
    Other.Ask(NetPing{});
    Player().Account.Trophy(400);
    Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    EXPECT_EQ(CodeOf(NetQueryUnfinishedGame{0, Version}), ErrorCode::ERROR_DATA_NOT_FOUND);
    Server.Time.Advance(10);
    const NetMatchCheckInAck match = CheckIn(Client);
    EXPECT_EQ(match.Type, MatchType::ProtectedNormalGame);
    ASSERT_EQ(match.Players.size(), 2u);
    EXPECT_EQ(match.Players[0].AccID, Client.ID);
    EXPECT_EQ(match.Players[1].AccID, 0);
    EXPECT_EQ(match.Players[1].Deck.size(), 4u);
}

TEST_F(Matches, TheAIFillsAMatchOfFour)
{
    for (TestClient* const client : {&Client, &Other})
        client->Ask(NetMatchRequest{Version, MatchType::FixedCardLevelGame2v2});
    Server.Time.Advance(10);
    const NetMatchCheckInAck match = CheckIn(Client);
    std::vector<std::int64_t> seated;
    for (const WLNetPlayerData& player : match.Players) {
        seated.push_back(player.AccID);
        EXPECT_EQ(player.Deck.at(0).Level, 5);
    }
    EXPECT_EQ(seated, (std::vector<std::int64_t>{Client.ID, Other.ID, 0, 0}));
}

TEST_F(Matches, StartWithoutAnAbsentPlayerAndPutThatOneOnAuto)
{
    Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Other.Send(NetMatchStart{}); // Without a check-in it means nothing.
    CheckIn(Client);
    Client.Send(NetMatchStart{});
    Client.Ask(NetPing{});
    Server.Time.Advance(16);
    Client.Receive<NetMatchStartAck>();
    EXPECT_EQ(Relayed({}), std::vector{KSLSAction::CreateAuto(SecondSeat, true)});
}

TEST_F(Matches, WaitAMinuteForAPlayerWhoIsStillLoading)
{
    Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    CheckIn(Other);
    const std::int32_t id = CheckIn(Client).MatchID;
    Client.Send(NetMatchStart{});
    Client.Ask(NetPing{});
    for (const auto& [time, hasStarted] : {std::pair(58, false), {3, true}}) {
        Server.Time.Advance(time);
        Server.Step();
        Server.Time.Advance(0.25);
        Server.Step();
        EXPECT_EQ(Server->Matches.Find(id)->Battle().GameFrame() > 0, hasStarted);
    }
}

TEST_F(Matches, BeginAtLastAlsoWithoutAnybodyUnlessItIsAgainstTheAI)
{
    TestClient third(Server);
    third.LogIn();
    Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    third.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    CheckIn(Other);
    const std::int32_t id = CheckIn(Client).MatchID, againstAI = CheckIn(third).MatchID;
    Server.Time.Advance(290);
    Server.Step();
    EXPECT_EQ(Server->Matches.Find(id)->Battle().GameFrame(), 0);
    for (int seconds = 0; seconds < 600; ++seconds) {
        Server.Time.Advance(1);
        Server.Step();
    }
    EXPECT_FALSE(Server->Matches.Find(id)); // The prizes of a league, for example, wait for its matches.
    EXPECT_EQ(Server->Matches.Find(againstAI)->Battle().GameFrame(), 0); // It waits for its only player.
}

TEST_F(Matches, InvitedPartnersShareASide)
{
    using CoreObjects::EGameType;
    EXPECT_EQ(CodeOf(NetMatchInvite{Version, EGameType::NormalGame2v2, Other.ID}),
              ErrorCode::ERROR_MATCH_INVITE_WAITING)
        << "Only friends and members of the guild may.";
    Befriend(Other);
    EXPECT_EQ(CodeOf(NetMatchInvite{Version, EGameType::NormalGame, Other.ID}), ErrorCode::ERROR_INVALID_PARAM);
    EXPECT_EQ(CodeOf(NetMatchInvited{Version}), ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetMatchInvite{Version, EGameType::NormalGame2v2, Other.ID}), ErrorCode::SUCCEED);
    EXPECT_EQ(Other.Receive<NetMatchInviteNotifyAck>().cards.size(), 4u);
    EXPECT_EQ(Other.Ask(NetMatchInvited{Version}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetMatchInviteCancel{}), ErrorCode::ERROR_MATCH_ALREADY_EXISTS);
    Server.Time.Advance(10);
    EXPECT_EQ(CheckIn(Client).PlayerID, (WLBattlePlayerID{0, 0}));
    EXPECT_EQ(CheckIn(Other).PlayerID, (WLBattlePlayerID{0, 1}));
}

TEST_F(Matches, AnInvitationDoesntKeepAPlayerFromInviting)
{
    TestClient third(Server);
    third.LogIn();
    Befriend(third);
    Befriend(Other);
    EXPECT_EQ(third.Ask(NetMatchInvite{Version, CoreObjects::EGameType::NonMatchGame, Client.ID}).errorCode,
              ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetMatchInvite{Version, CoreObjects::EGameType::NonMatchGame, Other.ID}), ErrorCode::SUCCEED);
    third.Receive<NetMatchInvitedCancelAck>();
    EXPECT_EQ(Other.Ask(NetMatchInvited{Version}).errorCode, ErrorCode::SUCCEED);
}

TEST_F(Matches, AnInvitationEndsWhenItsSenderLeaves)
{
    Befriend(Other);
    EXPECT_EQ(CodeOf(NetMatchInvite{Version, CoreObjects::EGameType::NonMatchGame, Other.ID}), ErrorCode::SUCCEED);
    Client.Disconnect();
    Other.Receive<NetMatchInviteCancelAck>();
    EXPECT_EQ(Other.Ask(NetMatchInvited{Version}).errorCode, ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND);
}

TEST_F(Matches, InvitationsThatNobodyAcceptsAreShownLessAndLessOften)
{
    Befriend(Other);
    const NetMatchInvite invite{Version, CoreObjects::EGameType::NormalGame2v2, Other.ID};
    const auto shown = [&] {
        Other.Ask(NetPing{}); // Behind the notices.
        return Other.Ask(NetMatchInviteNotify{});
    };
    const auto isShown = [&] { return shown().errorCode == ErrorCode::SUCCEED; };
    const auto secondsUntilShown = [&] {
        EXPECT_EQ(CodeOf(invite), ErrorCode::SUCCEED);
        int seconds = 0;
        for (; !isShown(); ++seconds)
            Server.Time.Advance(1);
        return seconds;
    };
    EXPECT_EQ(secondsUntilShown(), 0);
    EXPECT_EQ(CodeOf(NetMatchInviteCancel{}), ErrorCode::SUCCEED);
    for (int i = 0; i < 200; ++i) {
        EXPECT_EQ(CodeOf(invite), ErrorCode::SUCCEED);
        EXPECT_FALSE(isShown());
        EXPECT_EQ(CodeOf(NetMatchInviteCancel{}), ErrorCode::SUCCEED);
    }
    TestClient third(Server); // Whom he knows.
    third.LogIn();
    Server->Transactions.Run([&] {
        MakeFriends(*Server->Accounts.Find(Other.ID), *Server->Accounts.Find(third.ID), FriendsQueryFilter::Manual);
    });
    EXPECT_EQ(CodeOf(invite), ErrorCode::SUCCEED);
    EXPECT_EQ(third.Ask(invite).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(shown().accID, third.ID);
    EXPECT_EQ(Other.Ask(NetMatchInvitedCancel{}).errorCode, ErrorCode::SUCCEED);

    const int pause = secondsUntilShown();
    EXPECT_GT(pause, 0);
    EXPECT_EQ(Other.Ask(NetMatchInvitedCancel{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_GT(secondsUntilShown(), pause);

    // A rematch doesn't wait.
    EXPECT_EQ(Other.Ask(NetMatchInvited{Version}).errorCode, ErrorCode::SUCCEED);
    Client.Send(NetMatchInviteWaitMatchedCancel{});
    Client.Ask(NetPing{});
    EXPECT_EQ(secondsUntilShown(), 0);
}

TEST_F(Matches, AnInvitationThatWaitsIsShownToWhoeverInvitesItsSender)
{
    Befriend(Other);
    Welcome(*Server->Accounts.Find(Other.ID), Player()); // They know each other.
    const NetMatchInvite invite{Version, CoreObjects::EGameType::NonMatchGame, Other.ID};
    EXPECT_EQ(CodeOf(invite), ErrorCode::SUCCEED);
    EXPECT_EQ(Other.Ask(NetMatchInvitedCancel{}).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(invite), ErrorCode::SUCCEED);
    EXPECT_EQ(Other.Ask(NetMatchInviteNotify{}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
    Other.Ask(NetMatchInvite{Version, CoreObjects::EGameType::NonMatchGame, Client.ID});
    EXPECT_EQ(Other.Ask(NetMatchInviteNotify{}).accID, Client.ID);
    EXPECT_EQ(Other.Ask(NetMatchInvited{Version}).errorCode, ErrorCode::SUCCEED);
}

// Action words

TEST_F(Matches, TakeOnlyThePlayersOwnWords)
{
    StartMatchOfBoth();
    const KSLSAction own = KSLSAction::CreateAuto(FirstSeat, true);
    const KSLSAction guardian = KSLSAction::Create(FirstSeat, KSLSAction::Type::GuardianCast);
    EXPECT_EQ(Relayed({KSLSAction::CreateAuto(SecondSeat, true).Transform(0), guardian.Transform(1), own.Transform(2),
                       own.Transform(2) /* repeated */}),
              std::vector{own});
}

TEST_F(Matches, TakeNoWordsForThePartner)
{
    Befriend(Other);
    Client.Ask(NetMatchInvite{Version, CoreObjects::EGameType::NormalGame2v2, Other.ID});
    Other.Ask(NetMatchInvited{Version});
    Server.Time.Advance(10);
    const WLBattlePlayerID partner{0, 1};
    CheckIn(Client);
    ASSERT_EQ(CheckIn(Other).PlayerID, partner);
    Other.Send(NetMatchStart{});
    Client.Ask(NetMatchStart{});
    const KSLSAction own = KSLSAction::CreateAuto(FirstSeat, true);
    EXPECT_EQ(Relayed({KSLSAction::CreateAuto(partner, true).Transform(0), own.Transform(1)}), std::vector{own});
}

// However often a player taps, and whatever else that uses up.
TEST_F(Matches, AlwaysTakeCommandsAndTheServersOwnWords)
{
    StartMatchOfBoth();
    const KSLSAction tap = KSLSAction::CreateFocusTarget(FirstSeat, 1),
                     command = KSLSAction::CreateCommand(FirstSeat, 1, 1);
    int sent = 0;
    for (int turn = 0; turn < 13; ++turn) {
        std::vector<KSLSAction> taps;
        while (taps.size() < 100)
            taps.push_back(tap.Transform(sent++));
        Relayed(taps);
    }
    EXPECT_EQ(Relayed({tap.Transform(sent), command.Transform(sent + 1)}), std::vector{command});
    Client.Disconnect();
    Server.ServeUntil([&] { return !Player().Client; });
    Server.Time.Advance(0.25);
    bool isOnAuto = false;
    for (int turn = 0; turn < 15 && !isOnAuto; ++turn)
        isOnAuto =
            Other.Receive<NetRecvAction>().actions.ActionList == std::vector{KSLSAction::CreateAuto(FirstSeat, true)};
    EXPECT_TRUE(isOnAuto);
}

TEST_F(Matches, ASpectatorCheersOnceInFiveSeconds)
{
    const std::int32_t id = StartMatchOfBoth();
    TestClient spectator(Server);
    spectator.LogIn();
    const NetQueryUnfinishedGameAck match = spectator.Ask(NetQueryUnfinishedGame{id, Version});
    spectator.Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
    spectator.Ask(NetMatchCheckIn{spectator.ID, id, match.Token});
    using enum AudienceAction;
    for (const auto& [pause, cheer] : {std::pair(0.0, HomeCheer), {0.1, RoadCheer}, {5.0, HomeCheer}}) {
        Server.Time.Advance(pause);
        spectator.Send(NetMatchAudienceAction{cheer});
        spectator.Ask(NetPing{});
    }
    EXPECT_EQ(Client.Receive<NetMatchRecvAudienceAction>().action, HomeCheer);
    EXPECT_EQ(Client.Receive<NetMatchRecvAudienceAction>().action, HomeCheer);
}

TEST_F(Matches, AgainstTheAIAreForBeginnersAndCantBeRushed)
{
    Player().Account.Trophy(KSGameConfigDataCenter::GConfig().ProtectMatchMaxTrophy() + 1);
    Client.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    Other.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    EXPECT_EQ(CheckIn(Client).Type, MatchType::NormalGame);

    TestClient third(Server);
    third.LogIn();
    third.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    CheckIn(third);
    third.Ask(NetMatchStart{});
    third.Send(NetSendAction{{{KSLSAction::CreateMatchOver().Transform(0)}}});
    third.Receive<NetMatchOverAck>(); // Settled at once.
    EXPECT_EQ(Server->Accounts.Find(third.ID)->Account.BattleCount(), 1);
    third.LogIn(third.Code);
    third.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    third.Ask(NetPing{});
    EXPECT_EQ(third.Ask(NetQueryUnfinishedGame{0, Version}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
    Server.Time.Advance(30 * 60);
    third.Receive<NetMatchedAck>();
}

TEST_F(Matches, AcceptTheAIsWordsFromItsOpponent)
{
    Client.Ask(NetMatchRequest{Version, MatchType::ProtectedNormalGame});
    CheckIn(Client);
    Client.Ask(NetMatchStart{});
    const KSLSAction emote = KSLSAction::Create(SecondSeat, KSLSAction::Type::Emote);
    EXPECT_EQ(Relayed({emote.Transform(0), KSLSAction::CreateAuto(SecondSeat, true).Transform(1),
                       KSLSAction::CreateFocusTarget(SecondSeat, 1).Transform(2),
                       KSLSAction::CreateCommand(SecondSeat, 1, 1).Transform(3)}),
              std::vector{emote});
}

TEST_F(Matches, TheMatchOverWordWinsNothing)
{
    const std::int32_t id = StartMatchOfBoth();
    Relayed({KSLSAction::CreateMatchOver().Transform(0)});
    ASSERT_TRUE(Server->Matches.Find(id));
    EXPECT_EQ(Player().Account.BattleCount(), 0);
}

// The end

TEST_F(Matches, OneThatEverybodyLeavesOutlastsARestartAndIsSettledOnce)
{
    for (const TestClient* const client : {&Client, &Other})
        Server->Accounts.Find(client->ID)->Account.Trophy(100);
    const std::int32_t id = StartMatchOfBoth();
    const KSLSAction word = KSLSAction::CreateAuto(FirstSeat, true);
    Relayed({word.Transform(0)});
    const std::uint64_t hash = Server->Matches.Find(id)->Battle().Hash();

    Restart();
    EXPECT_EQ(Client.Ask(NetQueryUnfinishedGame{0, Version}).MatchID, id);
    EXPECT_EQ(Server->Matches.Find(id)->Battle().Hash(), hash);
    LetEverybodyLeave();
    Restart();
    LetEverybodyLeave();
    EXPECT_FALSE(Server->Matches.Find(id));
    EXPECT_EQ(Player().Account.BattleCount(), 1);

    // The record replays to the result that was paid.
    const PackedGameRecord stored = PackedGameRecord::FromBase64(PackedGameRecord::ToBase64(*Record(id)));
    EXPECT_EQ(stored.Turns.at(0).ActionList, std::vector{word});
    const BattleTables tables(CoreObjects::GameConfig::InForce(0));
    BattleSimulation replay(tables, BattleSetup::ForMatch(stored.RandomSeed, stored.Players));
    for (const KSLSActionList& turn : stored.Turns)
        replay.PlayTurn(turn);
    ASSERT_TRUE(replay.IsOver());
    const bool hasWon = replay.Winner() == 0;
    EXPECT_EQ(Player().Account.Trophy(), hasWon ? 130 : 70);
    EXPECT_EQ(Server->Accounts.Find(Other.ID)->Account.Trophy(), hasWon ? 70 : 130);
    EXPECT_EQ(Record(id)->Team1Score() > Record(id)->Team2Score(), hasWon);
    EXPECT_EQ(Player().Account.GameRecordList().size(), 1u);

    Server.Time.Advance(7 * Day);
    Server.Step();
    EXPECT_FALSE(Record(id));
    EXPECT_TRUE(Player().Account.GameRecordList().empty());
}

TEST_F(Matches, FillAGuildsChestWithTheStarsOfItsOwnMembers)
{
    Server.Time.Advance(Day); // To a Friday: the chests can be filled.
    std::vector<const CoreObjects::Guild*> guilds;
    Server->Transactions.Run([&] {
        for (const auto& [client, name] : {std::pair(&Client, "Comets"), {&Other, "Meteors"}})
            guilds.push_back(
                &CreateGuild(*Server->Accounts.Find(client->ID),
                             {0, name, "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001}));
    });
    const std::int32_t id = StartMatchOfBoth();
    LetEverybodyLeave();
    ASSERT_NE(Record(id)->Team1Score(), Record(id)->Team2Score());
    EXPECT_EQ(guilds[0]->ChestCount(), Record(id)->Team1Score());
    EXPECT_EQ(guilds[1]->ChestCount(), Record(id)->Team2Score());
}

TEST_F(Matches, ThoseWhoMissedTheEndAreToldOnceInTheLobby)
{
    for (const TestClient* const client : {&Client, &Other})
        Server->Accounts.Find(client->ID)->Account.Trophy(100);
    StartMatchOfBoth();
    Other.LogIn(Other.Code); // Has left, and is there at the end.
    Client.Disconnect();
    Server.ServeUntil([&] { return !Player().Client; });
    Server.Time.Advance(61);
    Server.Step();
    Other.Ask(NetPing{});
    Client.LogIn(Client.Code);
    SyncClient();
    SyncClient();
    constexpr std::string_view Defeat = "1600013019", Victory = "1600013020";
    const bool hasWon = Player().Account.Trophy() == 130;
    for (const auto& [client, text] :
         {std::pair(&Client, hasWon ? Victory : Defeat), {&Other, hasWon ? Defeat : Victory}}) {
        ASSERT_EQ(client->Notices.size(), 1u);
        EXPECT_NE(client->Notices[0].find(text), std::string::npos) << client->Notices[0];
    }
}

TEST_F(Matches, AfterOneThatWasLeftTheNextSearchTellsHowLongItWaits)
{
    StartMatchOfBoth();
    LetEverybodyLeave();
    Client.LogIn(Client.Code);
    SyncClient();
    Client.Notices.clear();
    Client.Ask(NetMatchRequest{Version, MatchType::NormalGame});
    Server.Time.Advance(10);
    Server.Step();
    EXPECT_EQ(CodeOf(NetQueryUnfinishedGame{0, Version}), ErrorCode::ERROR_DATA_NOT_FOUND);
    ASSERT_EQ(Client.Notices.size(), 1u);
    EXPECT_NE(Client.Notices[0].find("1600013022"), std::string::npos) << Client.Notices[0];

    Server->Matches.Request({&Player()}, MatchType::NonMatchGame); // It pays nothing, and its window can't be closed.
    Server.Time.Advance(10);
    Server.Step(); // It pairs players, after it has answered what came.
    EXPECT_EQ(CodeOf(NetQueryUnfinishedGame{0, Version}), ErrorCode::SUCCEED);
}

TEST_F(Matches, ThoseWhoseLinkWasSilentAtTheEndAreToldToo)
{
    const std::int32_t id = StartMatchOfBoth();
    while (Server->Matches.Find(id)) {
        Server.Time.Advance(1);
        Server.Step();
    }
    Other.Send(NetSendAction{}); // Has shown the end.
    Other.Ask(NetPing{});
    for (TestClient* const client : {&Client, &Other}) {
        client->LogIn(client->Code);
        client->Ask(NetGetPlayerUpdateInfo{client->ID});
        client->Ask(NetPing{});
    }
    EXPECT_EQ(Client.Notices.size(), 1u);
    EXPECT_TRUE(Other.Notices.empty());
}

TEST_F(Matches, OneThatWasCalledOffIsNotTakenUpAgain)
{
    ExpectError("is called off");
    const std::int32_t id = StartMatchOfBoth();
    {
        SQLite::Database blocker((Server.Options().Data / GameServer::DatabaseName).string(), SQLite::OPEN_READWRITE);
        blocker.exec("BEGIN IMMEDIATE"); // Makes every server write fail, as a full disk does.
        Client.Send(NetSendAction{{{KSLSAction::CreateAuto(FirstSeat, true).Transform(0)}}});
        Client.Ask(NetPing{});
        Server.Time.Advance(0.25);
        Client.Receive<NetMatchOverAck>();
    }
    Server.Time.Advance(2);
    Server.Step();
    Restart();
    EXPECT_FALSE(Server->Matches.Find(id));
    EXPECT_FALSE(Record(id));
}

TEST(Trophies, AtStakeDependOnTheDifference)
{
    const int cases[][3] = {{500, 500, 30}, {500, 511, 30}, {500, 512, 31}, {511, 500, 30},
                            {512, 500, 29}, {0, 2000, 59},  {2000, 0, 1}};
    for (const auto& [winner, loser, stake] : cases)
        EXPECT_EQ(TrophiesAtStake(winner, loser), stake) << winner << " beats " << loser;
}

TEST_F(Matches, EachTypeHasItsOwnStakes)
{
    const CoreObjects::Account& account = Player().Account;
    const int gold = account.Gold();
    EXPECT_EQ(Settle(MatchOutcome::Victory, MatchType::NonMatchGame).iTrophyDiff, 0);
    EXPECT_EQ(std::pair(account.Gold(), ChestCount()), std::pair(gold, std::size_t{1}));
    EXPECT_EQ(Settle(MatchOutcome::Victory, MatchType::NormalGame2v2).iTrophyDiff, 0);
    EXPECT_EQ(std::pair(account.Gold(), ChestCount()), std::pair(gold + 20, std::size_t{2}));
    Player().Account.Trophy(12);
    EXPECT_EQ(Settle(MatchOutcome::Defeat).iTrophyDiff, -12);
    EXPECT_EQ(std::pair(account.Gold(), ChestCount()), std::pair(gold + 20, std::size_t{2}));
}

TEST_F(Matches, ChestsAndGoldHaveTheirLimits)
{
    const CoreObjects::Account& account = Player().Account;
    const int gold = account.Gold();
    for (int win = 0; win < 22; ++win)
        Settle(MatchOutcome::Victory, MatchType::NormalGame2v2);
    EXPECT_EQ(ChestCount(), 4u);
    EXPECT_EQ(account.ChestIndex(), 4); // It has waited since the slots were full.
    EXPECT_EQ(account.Gold(), gold + 20 * 20);
    Server.Time.Advance(Day);
    Settle(MatchOutcome::Victory, MatchType::NormalGame2v2);
    EXPECT_EQ(account.Gold(), gold + 21 * 20);
}

TEST_F(Matches, AThirdWinInTimeEarnsTheStreakChest)
{
    const struct
    {
        std::string_view Run; // Win, Loss, or Pause of eleven minutes.
        bool IsCountingDown, HasChest;
    } cases[] = {{"W", false, false},    {"WW", true, false},   {"WWW", false, true}, {"WLW", false, false},
                 {"WWLW", false, false}, {"WWPW", true, false}, {"WWWW", false, true}};
    for (const auto& [run, isCountingDown, hasChest] : cases) {
        Settle(MatchOutcome::Defeat);
        Player().Account.StreakChest(0);
        for (const char step : run) {
            if (step == 'P')
                Server.Time.Advance(660);
            else
                Settle(step == 'W' ? MatchOutcome::Victory : MatchOutcome::Defeat);
        }
        EXPECT_EQ(Player().Account.Streak2Expire() > Server->UtcSeconds(), isCountingDown) << run;
        EXPECT_EQ(Player().Account.StreakChest() != 0, hasChest) << run;
    }
}

TEST_F(Matches, WinsDropItemsWhileAnActivityRuns)
{
    const CoreID item{"Item", 141000010};
    const auto held = [&] {
        return Server->Records.FindByTemplate<CoreObjects::ItemEntity>(Player().Account.ItemBackpack(), item.ID)
            ->Count();
    };
    const auto dropped = [&] {
        int count = 0;
        for (int win = 0; win < 60; ++win)
            count += Settle(MatchOutcome::Victory, MatchType::ProtectedNormalGame).dropResult.Drop2Num[item];
        return count;
    };
    EXPECT_EQ(dropped(), 0);
    Server.Time.Advance(360 * Day);
    const int before = held(), reported = dropped();
    EXPECT_GT(reported, 0);
    EXPECT_EQ(held(), before + reported);
}
