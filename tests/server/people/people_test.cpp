#include "coreobjects/records/player/views.h"
#include "datacenters/chests/chest_config.h"
#include "server/economy/progress.h"
#include "server/people/friends.h"
#include "server/people/mailbox.h"
#include "server/pvp/house_accounts.h"
#include "server/rewards/gift_codes.h"
#include "tests/server/served_test.h"

using namespace WLClient;
using enum ErrorCode;

namespace {

struct PeopleRequests : ServedTest
{
    std::vector<KSMailContent::MailContent> Mails(TestClient& client)
    {
        return client.Ask(NetMailList{client.ID, 0, 30, false}).mailContents.Contents;
    }
};

TEST_F(PeopleRequests, ANameIsUniqueAndMadeOfLettersAndDigits)
{
    TestClient other(Server);
    other.LogIn();
    EXPECT_NE(Client.Account().PlayerName(), other.Account().PlayerName());

    const std::pair<const char*, ErrorCode> names[] = {
        {"V", ERROR_AVATARNAME_NOTINRULE},
        {"VegaVegaVega1", ERROR_AVATARNAME_NOTINRULE},
        {"<b>Vega", ERROR_AVATARNAME_NOTINRULE},
        {"Vega 7", SUCCEED},
        {"vega7", SUCCEED}, // One's own in other letters.
        {"Łucja9", SUCCEED},
        {"ヴェガ", SUCCEED},
        {"Ünal", SUCCEED},
        {"\u3164\u115f\uffa0", ERROR_AVATARNAME_NOTINRULE},
        {"Ann\u3164", ERROR_AVATARNAME_NOTINRULE}, // It would look like another's.
    };
    for (const auto& [name, expected] : names)
        EXPECT_EQ(CodeOf(NetChangePlayerName{name}), expected) << name;
    EXPECT_EQ(Client.Account().PlayerName(), "Ünal");

    const NetChangePlayerNameAck taken = other.Ask(NetChangePlayerName{"üNAL"});
    EXPECT_EQ(taken.errorCode, ERROR_AVATARNAME_REPEAT);
    std::string suggested = taken.recommendNewName;
    std::erase(suggested, '-');
    EXPECT_EQ(other.Ask(NetChangePlayerName{suggested}).errorCode, SUCCEED) << suggested;
    EXPECT_EQ(other.Ask(NetChangePlayerName{"Vega7"}).errorCode, SUCCEED) << "A name that was given up is free.";
    Restart();
    EXPECT_EQ(CodeOf(NetChangePlayerName{"VEGA7"}), ERROR_AVATARNAME_REPEAT);
}

TEST_F(PeopleRequests, ALeaderboardForgetsAccountsThatCouldNotBeStored)
{
    const NetLeaderboardGet board{ELeaderboardType::Human, ELeaderboardLocation::Global};
    const auto failAfterServing = [&] {
        Client.Send(board);
        Server.ServeUntil([&] { return Server->Accounts.All().size() > 1; }); // Those of the house.
        throw std::runtime_error("the disk is full");
    };
    EXPECT_THROW(Server->Transactions.Run(failAfterServing), std::runtime_error);
    EXPECT_EQ(Server->Accounts.All().size(), 1u);
    Client.Ask(board);
    Server.Time.Advance(10);
    EXPECT_FALSE(Client.Ask(board).page.Current.empty());
}

TEST_F(PeopleRequests, AProfileShowsPublicFieldsOnly)
{
    Player().Account.LastIP("10.0.0.9");
    Player().Account.HighestTrophy(1300);
    TestClient other(Server);
    other.LogIn();
    const auto view = other.Ask(NetGetPlayerDetail{Client.ID}).playerDetail;
    EXPECT_EQ(view->PlayerName(), Client.Account().PlayerName());
    EXPECT_EQ(view->HighestTrophy(), 1300);
    EXPECT_EQ(other.Records.getCoreObject<CoreObjects::Account>("Account", Client.ID)->LastIP(), "");
    EXPECT_EQ(CodeOf(NetGetPlayerDetail{-999999}), ERROR_DATA_NOT_FOUND);
}

TEST_F(PeopleRequests, AMailIsCollectedOnceAndAFullMailboxKeepsGifts)
{
    EXPECT_EQ(Client.Ask(NetMailCount{}).newCount, 1);
    const auto welcome = Mails(Client);
    ASSERT_EQ(welcome.size(), 1u);
    EXPECT_EQ(Client.Ask(NetMailCount{}).newCount, 1) << "Its gift waits.";
    EXPECT_EQ(welcome[0].MailID / 1'000'000, static_cast<std::uint64_t>(Server->UtcSeconds()));
    const int gold = Client.Account().Gold();
    EXPECT_EQ(CodeOf(NetMailReceive{Client.ID, welcome[0].MailID}), SUCCEED);
    EXPECT_EQ(Client.Ask(NetMailCount{}).newCount, 0);
    EXPECT_GT(Client.Account().Gold(), gold);
    EXPECT_EQ(CodeOf(NetMailReceive{Client.ID, welcome[0].MailID}), ERROR_DATA_NOT_FOUND);
    Server->Transactions.Run([&] { // In the same second.
        EXPECT_NE(SendMail(Player(), {.Title = "next", .Message = ""}), welcome[0].MailID);
    });

    const int allowed = CoreObjects::GameConfig::InForce(0, Server->Records).MaxUserMailNum();
    Server->Transactions.Run([&] {
        SendMail(Player(), {.Title = "gift", .Message = "", .Gifts = {{{"Resources", 140000001}, 5}}});
        for (int i = 0; i < allowed + 3; ++i)
            SendMail(Player(), {.Title = std::to_string(i), .Message = ""});
    });
    EXPECT_EQ(Client.Ask(NetMailCount{}).totalCount, allowed);
    std::set<std::uint64_t> ids;
    std::string titles;
    for (const int offset : {0, 30})
        for (const auto& mail :
             Client.Ask(NetMailList{Client.ID, static_cast<std::uint16_t>(offset), 30, false}).mailContents.Contents)
        {
            ids.insert(mail.MailID);
            titles = mail.Title;
        }
    EXPECT_EQ(ids.size(), static_cast<std::size_t>(allowed)) << "All of one second.";
    EXPECT_EQ(titles, "gift") << "The oldest is the last.";
}

TEST_F(PeopleRequests, AGiftCodePaysByMail)
{
    const CoreID chest{"ChestConfig", 520001001};
    IssueGiftCode(*Server, "Stars", chest.ID);
    EXPECT_EQ(CodeOf(NetRedeemCode{"stars"}), SUCCEED);
    EXPECT_TRUE(Client.Rewards.empty());
    const int cards = KSChestConfigDataCenter::GetChestConfig(chest).Total;
    for (const std::size_t chests : {1, 2}) { // The second mail holds two.
        EXPECT_EQ(CodeOf(NetMailReceive{Client.ID, Mails(Client)[0].MailID}), SUCCEED);
        ASSERT_EQ(Client.Rewards.size(), chests);
        int received = 0;
        for (const Reward& line : Client.Rewards.back().cardInfo)
            received += static_cast<int>(line.Count);
        EXPECT_EQ(received, static_cast<int>(chests) * cards);
        Server->Transactions.Run([&] { SendMail(Player(), {.Title = "", .Message = "", .Gifts = {{chest, 2}}}); });
    }
}

TEST_F(PeopleRequests, AnInvitedPlayerBecomesAFriendAndBothEarnTicketsOnce)
{
    TestClient guest(Server);
    guest.LogIn();
    guest.Ask(NetRecommendSet{Client.ID, "line"});
    const auto friends = Client.Ask(NetQueryFriends{FriendsQueryFilter::LINE, 0, 30}).friends;
    ASSERT_EQ(friends.size(), 1u);
    EXPECT_EQ(friends[0]->PlayerID(), guest.ID);
    EXPECT_EQ(guest.Ask(NetQueryFriendshipStatus{1}).newlyLINEFriendCnt, 1);
    EXPECT_EQ(Mails(Client).size(), 2u);
    EXPECT_EQ(Mails(guest).size(), 2u);

    const auto statusOf = [](TestClient& client, std::int64_t other) {
        return client.Ask(NetRecommendStatusQuery{{other}}).accID2Info.at(other);
    };
    EXPECT_LT(statusOf(Client, guest.ID).Reward, 0);
    EXPECT_EQ(CodeOf(NetRecommendReceive{guest.ID}), ERROR_RECOMMEND_REWARD_NOT_FOUND);
    for (int i = 0; i < 10; ++i)
        CountProgress(*Server->Accounts.Find(guest.ID), Progress::Win);
    EXPECT_EQ(Client.Ask(NetRecommendInfo{}).rewardCount, 1);
    for (TestClient* const client : {&Client, &guest}) {
        const std::int64_t other = client == &Client ? guest.ID : Client.ID;
        const int tickets = statusOf(*client, other).Reward;
        EXPECT_GT(tickets, 0);
        EXPECT_EQ(client->Ask(NetRecommendReceive{0}).errorCode, SUCCEED);
        EXPECT_EQ(client->Account().Tickets(), tickets);
        EXPECT_EQ(statusOf(*client, other).Reward, 0);
        EXPECT_EQ(client->Ask(NetRecommendReceive{other}).errorCode, ERROR_RECOMMEND_REWARD_NOT_FOUND);
    }

    EXPECT_EQ(CodeOf(NetRecommendDel{guest.ID}), ERROR_RECOMMEND_DAYS_REACHED_NOT_YET);
    guest.Disconnect();
    EXPECT_TRUE(Server.ServeUntil([&] { return !Server->Accounts.Find(guest.ID)->Client; }));
    PassTime(15 * Day);
    EXPECT_EQ(CodeOf(NetRecommendDel{guest.ID}), SUCCEED);
    EXPECT_TRUE(Client.Ask(NetQueryFriends{FriendsQueryFilter::LINE, 0, 30}).friends.empty());
}

TEST_F(PeopleRequests, InventedFriendsTakeUpNoPlaceAndBringLittle)
{
    const auto invite = [&] {
        TestClient guest(Server);
        guest.LogIn();
        guest.Ask(NetRecommendSet{Client.ID, "manual"});
        return guest.ID;
    };
    const auto friends = [&] { return Client.Ask(NetQueryFriends{FriendsQueryFilter::Manual, 0, 100}).friends; };
    std::vector<std::int64_t> invented;
    const int places = CoreObjects::GameConfig::InForce(0, Server->Records).RecommendMax();
    while (std::ssize(invented) < places)
        invented.push_back(invite());
    EXPECT_EQ(friends().size(), 10u);
    EXPECT_LT(Mails(Client).size(), 15u);

    const std::int64_t last = invite(); // A real one.
    const auto winTen = [&](std::int64_t guest) {
        for (int i = 0; i < 10; ++i)
            CountProgress(*Server->Accounts.Find(guest), Progress::Win);
    };
    winTen(last);
    EXPECT_EQ(CodeOf(NetRecommendReceive{last}), SUCCEED);
    EXPECT_EQ(friends().front()->PlayerID(), last);

    const int tickets = Player().Account.Tickets();
    std::ranges::for_each(invented, winTen);
    EXPECT_EQ(CodeOf(NetRecommendReceive{0}), SUCCEED);
    EXPECT_EQ(Player().Account.Tickets(), places * tickets) << "There are only so many places.";
    EXPECT_EQ(CodeOf(NetRecommendReceive{0}), ERROR_RECOMMEND_REWARD_NOT_FOUND);
    EXPECT_EQ(friends().size(), 11u) << "To collect from all at once welcomes nobody.";

    PassTime(14 * Day + 1);
    for (int day = 0; day < 2; ++day, PassTime(Day))
        EXPECT_EQ(
            std::ranges::count_if(invented, [&](auto guest) { return CodeOf(NetRecommendDel{guest}) == SUCCEED; }), 3);
}

TEST_F(PeopleRequests, OnlyANewPlayerCanBeInvitedAndOnlyByAnother)
{
    TestClient guest(Server);
    guest.LogIn();
    const auto friendsOf = [](TestClient& client) {
        return client.Ask(NetQueryFriends{FriendsQueryFilter::Manual, 0, 30}).totalCount;
    };
    Server->Transactions.Run([&] { HouseAccounts::CatchUp(*Server); });
    const std::int64_t house = Server->Accounts.All().begin()->first;               // The newest.
    EXPECT_GT(Client.Ask(NetGetPlayerDetail{house}).playerDetail->CareerWins(), 0); // It has trophies.
    for (const std::int64_t inviter : {guest.ID, std::int64_t{-999999}, house})
        guest.Ask(NetRecommendSet{inviter, "manual"});
    EXPECT_EQ(friendsOf(guest), 0);

    guest.Ask(NetRecommendSet{Client.ID, "manual"});
    Client.Ask(NetRecommendSet{guest.ID, "manual"}); // Whom one has invited.
    EXPECT_TRUE(Player().Account.Recommend().empty());
    TestClient third(Server);
    third.LogIn();
    guest.Ask(NetRecommendSet{third.ID, "manual"}); // A second time.
    EXPECT_EQ(friendsOf(guest), 1);
    Server.Time.Advance(8 * Day);
    third.Ask(NetRecommendSet{Client.ID, "manual"}); // Too late.
    EXPECT_EQ(friendsOf(third), 0);

    TestClient last(Server);
    last.LogIn();
    Server->Transactions.Run([&] {
        for (int i = 0; i < CoreObjects::GameConfig::InForce(0, Server->Records).FriendMax(); ++i)
            MakeFriends(Player(), Server->Accounts.Create(std::to_string(i)), FriendsQueryFilter::Manual);
    });
    last.Ask(NetRecommendSet{Client.ID, "manual"}); // Whose list is full.
    EXPECT_EQ(friendsOf(last), 0);
}

TEST_F(PeopleRequests, BoardsRankByTrophiesAndTellTheChangeOfTheDay)
{
    const auto board = [&](ELeaderboardType type, ELeaderboardLocation location = ELeaderboardLocation::Global) {
        return Client.Ask(NetLeaderboardGet{type, location}).page;
    };
    const auto before = board(ELeaderboardType::Personal);
    ASSERT_GT(before.Rank, 3);
    Player().Account.Trophy(before.Current[0].trophy + 1);
    const auto after = board(ELeaderboardType::Personal);
    EXPECT_EQ(after.Current[0].accID, Client.ID);
    EXPECT_EQ(after.Current[0].diffRank, before.Rank - 1);
    EXPECT_EQ(after.Current[1].diffRank, -1);
    EXPECT_EQ(board(ELeaderboardType::Personal, ELeaderboardLocation::Local).Current.size(), 1u);

    // The starter deck's only alien with a race is a human one.
    const auto isOn = [&](ELeaderboardType type) {
        return std::ranges::count(board(type).Current, Client.ID, &KSLeaderboardInfo::SLeaderboardInfo::accID) == 1;
    };
    EXPECT_TRUE(isOn(ELeaderboardType::Human));
    EXPECT_FALSE(isOn(ELeaderboardType::Demon));
}

TEST_F(PeopleRequests, EachCountryHasItsOwnBoard)
{
    const NetLeaderboardGet board{ELeaderboardType::Personal, ELeaderboardLocation::Local};
    TestClient ann(Server), ben(Server);
    const std::tuple<TestClient*, const char*, std::size_t> players[] = {
        {&Client, "DE", 2}, {&ann, "DE", 2}, {&ben, "FR", 1}};
    for (const auto& [client, country, count] : players) {
        if (client != &Client)
            client->LogIn();
        Server->Accounts.Find(client->ID)->Account.Location(country);
    }
    for (const auto& [client, country, count] : players) {
        EXPECT_EQ(client->Ask(board).page.Current.size(), count) << country;
    }
    Player().Account.Location("FR");
    Server.Time.Advance(10);
    EXPECT_EQ(Client.Ask(board).page.Current.size(), 2u);
}

TEST_F(PeopleRequests, TheBoardOfGuildsTellsTheChangeOfTheDay)
{
    const auto board = [&] {
        return Client.Ask(NetLeaderboardGet{ELeaderboardType::Guild, ELeaderboardLocation::Global}).page.Current;
    };
    const auto before = board();
    ASSERT_EQ(before.size(), 3u);
    PassTime(Day);
    board(); // Counts what the house guilds have won since.
    Server->Records.getCoreObject<CoreObjects::Guild>("Guild", before[2].guildID)->Trophy(before[0].trophy + 1);
    const auto after = board();
    EXPECT_EQ(after[0].guildID, before[2].guildID);
    EXPECT_EQ(after[0].diffRank, 2);
    EXPECT_EQ(after[1].diffRank, -1);
}

TEST_F(PeopleRequests, ASeasonEndsForEverybodyAtOnce)
{
    const auto pass = [this](int days) {
        for (const double seconds : {days * Day, Hour}) { // A date that has jumped is believed after an hour.
            Server.Time.Advance(seconds);
            Server->Step();
        }
    };
    pass(280); // Into the first season.
    Client.LogIn(Client.Code);
    TestClient absent(Server);
    absent.LogIn();
    Client.Ask(NetSeasonRenew{});
    absent.Ask(NetSeasonRenew{});
    EXPECT_TRUE(Player().Account.SeasonReward().empty()) << "There was no season before.";
    Player().Account.Trophy(700);
    Player().Account.CurrentSeasonHighestTrophy(1200);
    Server->Accounts.Find(absent.ID)->Account.Trophy(900);
    Server->Accounts.Find(absent.ID)->Account.BestSeasonRank(1);
    absent.Disconnect();
    const NetLeaderboardGet board{ELeaderboardType::Personal, ELeaderboardLocation::Global};
    const auto strongest = Client.Ask(board).page.Current.at(0); // A house account, which keeps its rung.
    const CoreObjects::Account& house = Server->Accounts.Find(strongest.accID)->Account;

    Server.Time.Advance(92 * Day);
    Server->Step();
    EXPECT_EQ(Player().Account.PreviousSeasonTrophy(), 0) << "Such a jump may be a wrong date.";
    Server.Time.Advance(-91 * Day);
    Server->Step();
    pass(91);
    EXPECT_EQ(house.Trophy(), strongest.trophy); // Before a request lets it catch up.
    Client.LogIn(Client.Code);
    const auto last =
        Client.Ask(NetLeaderboardGet{ELeaderboardType::PersonalPrevious, ELeaderboardLocation::Global}).page.Previous;
    const auto place = std::ranges::find(last, absent.ID, &KSLeaderboardInfo::SLeaderboardInfo::accID);
    ASSERT_NE(place, last.end());
    EXPECT_EQ(place->trophy, 900);
    const auto ofCountry =
        Client.Ask(NetLeaderboardGet{ELeaderboardType::PersonalPrevious, ELeaderboardLocation::Local}).page.Previous;
    EXPECT_EQ(ofCountry.size(), 1u);
    EXPECT_EQ(house.PreviousSeasonTrophy(), strongest.trophy);
    EXPECT_EQ(Player().Account.PreviousSeasonTrophy(), 700);
    EXPECT_EQ(Player().Account.PreviousSeasonHighestTrophy(), 1200); // Which the rewards depend on.
    EXPECT_EQ(Player().Account.CurrentSeasonHighestTrophy(), Player().Account.Trophy());
    EXPECT_EQ(Server->Accounts.Find(absent.ID)->Account.PreviousSeasonRank(), place - last.begin() + 1);
    EXPECT_EQ(Server->Accounts.Find(absent.ID)->Account.BestSeasonRank(), 1);

    const CoreIDs reward = Player().Account.SeasonReward();
    pass(92); // Another season without the player.
    Client.LogIn(Client.Code);
    EXPECT_EQ(Player().Account.PreviousSeasonHighestTrophy(), 700);
    EXPECT_EQ(Player().Account.SeasonReward(), reward);
    for (const ErrorCode code : {SUCCEED, ERROR_CHEST_ALREADY_RECEIVED})
        for (const auto type : {ESeasonRewardType::Fixed, ESeasonRewardType::Choose})
            EXPECT_EQ(CodeOf(NetSeasonReward{type, 0}), code);
}

} // namespace
