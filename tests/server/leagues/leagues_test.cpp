// Leagues from their founding to the last prize.
#include "datacenters/league_prizes.h"
#include "datacenters/leagues.h"
#include "server/leagues/league_matches.h"
#include "server/leagues/league_standings.h"
#include "server/leagues/leagues.h"
#include "tests/server/served_test.h"

#include <nlohmann/json.hpp>

namespace {

using namespace WLClient;
using CoreObjects::League;
using enum ErrorCode;

// Three players with just enough trophies and round sums of diamonds and gold, from which the
// tests work out what fees and prizes must leave. Time moves only when a test says so, and Win
// settles matches without playing them, so scores and dates can be set up exactly.
struct LeagueRequests : ServedTest
{
    LeagueRequests()
    {
        for (TestClient* const other : {&Ann, &Ben})
            other->LogIn();
        for (TestClient* const client : {&Client, &Ann, &Ben}) {
            // The least that is accepted: with 699, founding and joining are refused.
            On(*client).Account.HighestTrophy(700);
            On(*client).Account.Diamond(1000);
            On(*client).Account.Gold(1000);
        }
    }

    // The client must have logged in before, as the result of the search is dereferenced.
    ServerPlayer& On(const TestClient& client) { return *Server->Accounts.Find(client.ID); }
    template <class Request> static ErrorCode Code(TestClient& client, const Request& request)
    {
        return client.Ask(request).errorCode;
    }

    // A small league of a day, which begins in an hour.
    static NetLeagueCreate Settings(std::string title = "Comet Cup")
    {
        return {std::move(title), "For friends.", R"(["Red","Blue"])", 3600, 0, 0, "abc"};
    }
    // The default password is the one in Settings. The host himself gets in with an empty one, as
    // CreateLeague shows.
    static NetLeagueJoin Join(const League& league, std::uint32_t group, std::string password = "abc")
    {
        return {league.SerialNumber(), group, std::move(password)};
    }

    // Only what the flags name changes. A longer preparing time and duration.
    static NetLeagueEditInfo Edit(std::uint8_t flags, std::string description = "", std::string groupNames = "")
    {
        return {flags, std::move(description), std::move(groupNames), 21600, 1, ""};
    }

    // Hosted by the player, who joins the first group.
    League& CreateLeague()
    {
        EXPECT_EQ(CodeOf(Settings()), SUCCEED);
        League& league = *Leagues::Of(Player());
        EXPECT_EQ(CodeOf(Join(league, 0, "")), SUCCEED);
        return league;
    }
    // The match is dated with the present time, which decides whether it counts and on which day
    // of the league. A count of 0 does nothing.
    void Win(const TestClient& winner, int count = 1)
    {
        for (int i = 0; i < count; ++i)
            LeagueMatches::Settle(On(winner), nullptr, MatchOutcome::Victory, Server->UtcSeconds());
    }

    // An empty keyword without an ID gives the recommended leagues. With an ID, the tests pass an
    // empty keyword to get that one league.
    std::vector<KSLeagueView> Query(std::string keyword, std::int64_t id = 0)
    {
        return Client.Ask(NetLeagueQuery{std::move(keyword), static_cast<std::int32_t>(id)}).leagueViews;
    }

    TestClient Ann{Server}, Ben{Server};
};

TEST_F(LeagueRequests, EachPrizeIsPaidOnceAndAllTogetherAreAtMostTheFees)
{
    const League& league = CreateLeague();
    // Kept apart from the record, because the league is looked up again after the restart, when it
    // should be gone.
    const std::int64_t id = league.SerialNumber();
    EXPECT_EQ(Code(Ann, Join(league, 1)), SUCCEED);
    PassTime(Hour);
    EXPECT_EQ(Code(Ben, Join(league, 1)), SUCCEED); // It runs already.
    // The host pays 80 diamonds for founding and no gold for joining, while the others pay 50 gold
    // each. The pool is therefore the worth of the 80 diamonds plus 100 gold.
    EXPECT_EQ(Client.Account().Diamond(), 1000 - 80);
    EXPECT_EQ(Client.Account().Gold(), 1000);
    EXPECT_EQ(Ann.Account().Gold(), 1000 - 50);
    const int pool = LeaguePrizes::HostFeeWorth(80) + 2 * 50;

    // Ann leads with two wins to one, which also puts her group, the second, in front.
    Win(Ann, 2);
    Win(Client);
    // With true the prize is taken, with false it is only shown. Until the league is decided, the
    // first is refused and the second gives rank -1.
    EXPECT_EQ(Code(Ann, NetLeagueGetReward{true}), ERROR_OUT_OF_DATE);
    EXPECT_EQ(Ann.Ask(NetLeagueGetReward{false}).rank, -1);

    PassTime(Day);
    const NetLeagueQueryPrizeDetailAck shown = Client.Ask(NetLeagueQueryPrizeDetail{id});
    EXPECT_EQ(shown.participantsCnt, 3);
    EXPECT_EQ(shown.totalPrize, pool);
    const std::vector<int> prizes = nlohmann::json::parse(shown.detailJSON)["prize"];
    // The prizes shown before the restart must be those paid after it, so the standings can't
    // depend on what was only in memory.
    Restart();
    Ann.LogIn(Ann.Code);
    Ben.LogIn(Ben.Code);

    const NetLeagueGetRewardAck first = Ann.Ask(NetLeagueGetReward{false});
    EXPECT_EQ(first.rank, 1);
    EXPECT_EQ(first.prize, prizes.at(0));
    EXPECT_EQ(first.grpPrize, shown.grpPrize);
    // Still 1000 less the fee of 50: looking at the prize doesn't pay it.
    EXPECT_EQ(Ann.Account().Gold(), 950);
    Server.Time.Advance(30 * Day);
    // Taking the prize also takes the player out of the league, so his second try finds none and
    // is refused. When the last of the three has left, the league itself is removed.
    for (TestClient* const client : {&Ann, &Ben, &Client}) {
        EXPECT_EQ(Code(*client, NetLeagueGetReward{true}), SUCCEED);
        EXPECT_EQ(client->Account().LeagueID(), 0);
        EXPECT_EQ(Code(*client, NetLeagueGetReward{true}), ERROR_UNAUTHORIZED);
    }
    EXPECT_EQ(Ann.Account().Gold(), 950 + first.prize + first.grpPrize);
    EXPECT_EQ(Ben.Account().Gold(), 950); // In the best group, but has never played.
    // Three times 1000, less two fees of 50, plus the pool. It is an upper bound, so that prizes
    // may add up to less than the pool.
    EXPECT_LE(Ann.Account().Gold() + Ben.Account().Gold() + Client.Account().Gold(), 3000 - 100 + pool);
    EXPECT_FALSE(Leagues::Find(*Server, id));
    EXPECT_EQ(CodeOf(Settings()), SUCCEED); // The title is free again.
}

TEST_F(LeagueRequests, OnlyWhatTheWindowOffersMakesALeague)
{
    // Changes one thing in settings that are otherwise accepted, so that a refusal can only come
    // from that.
    const auto with = [](auto change) {
        NetLeagueCreate settings = Settings();
        change(settings);
        return settings;
    };
    const std::pair<NetLeagueCreate, ErrorCode> refused[] = {
        {with([](auto& s) { s.title = "  "; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.title = "open sky league"; }), ERROR_AVATARNAME_REPEAT},
        {with([](auto& s) { s.groupNames = R"(["Red","Red"])"; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.groupNames = "[["; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.startTime = 1; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.durationType = 3; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.scaleType = 0xffffffff; }), ERROR_INVALID_PARAMS},
        {with([](auto& s) { s.password = std::string(13, 'x'); }), ERROR_INVALID_PARAMS}};
    for (const auto& [settings, code] : refused)
        EXPECT_EQ(CodeOf(settings), code) << settings.title << settings.groupNames;
    // One diamond short of the fee.
    Player().Account.Diamond(79);
    EXPECT_EQ(CodeOf(Settings()), ERROR_SHORT_OF_RESOURCE);
    // The diamonds are still too few here, so this also shows that the trophies are checked before
    // the price.
    Player().Account.HighestTrophy(699);
    EXPECT_EQ(CodeOf(Settings()), ERROR_NOT_QUALIFIED);
    // Neither refusal has taken anything.
    EXPECT_EQ(Player().Account.Diamond(), 79);
    EXPECT_TRUE(Query("comet").empty());
}

TEST_F(LeagueRequests, OnePlayerIsInOneLeagueAndPaysToJoin)
{
    const League& league = CreateLeague();
    EXPECT_EQ(CodeOf(Settings("Another")), ERROR_SERVICE_UNAVAILABLE);
    EXPECT_EQ(CodeOf(Join(league, 1)), ERROR_SERVICE_UNAVAILABLE);
    EXPECT_EQ(Code(Ann, Settings()), ERROR_AVATARNAME_REPEAT);
    // The league has two groups, numbered 0 and 1.
    EXPECT_EQ(Code(Ann, Join(league, 2)), ERROR_INVALID_PARAMS);
    EXPECT_EQ(Code(Ann, NetLeagueJoin{-1, 0, ""}), ERROR_DATA_NOT_FOUND);
    // One short of the fee of 50.
    On(Ann).Account.Gold(49);
    EXPECT_EQ(Code(Ann, Join(league, 0)), ERROR_SHORT_OF_RESOURCE);
    On(Ben).Account.HighestTrophy(699);
    EXPECT_EQ(Code(Ben, Join(league, 0)), ERROR_NOT_QUALIFIED);
    // The refused tries have changed neither the number of players nor the pool, which holds only
    // the host's fee.
    EXPECT_EQ(league.ParticipantCnt(), 1);
    EXPECT_EQ(league.TotalPrize(), LeaguePrizes::HostFeeWorth(80));

    PassTime(Hour + Day);
    // Enough for the fee again, so that only the date can be the reason for the refusal.
    On(Ann).Account.Gold(50);
    EXPECT_EQ(Code(Ann, Join(league, 0)), ERROR_OUT_OF_DATE);
}

TEST_F(LeagueRequests, NobodyJoinsAFullGroupOrAFullLeague)
{
    League& league = CreateLeague();
    // Written straight into the record to save forty logins. Names and counts match, four of each,
    // and 16 + 8 + 8 + 8 are the 40 participants.
    league.GroupNames(R"(["Red","Blue","Green","Gold"])");
    league.GroupPlayerCnts("[16,8,8,8]");
    league.ParticipantCnt(40);
    EXPECT_EQ(Code(Ann, Join(league, 0)), ERROR_GUILD_ARRIVE_MAX_MEMBER);
    EXPECT_EQ(Code(Ann, Join(league, 1)), SUCCEED);
    // The second group still has room, with 9 players after Ann joined, so this refusal comes from
    // the size of the whole league.
    league.ParticipantCnt(100);
    EXPECT_EQ(Code(Ben, Join(league, 1)), ERROR_GUILD_ARRIVE_MAX_MEMBER);
}

TEST_F(LeagueRequests, ThePasswordIsNeverSentAndItsTriesAreLimited)
{
    const League& league = CreateLeague();
    // Even the server's record shows an empty password. Clients learn from HasPassword alone that
    // there is one.
    EXPECT_EQ(league.Password(), "");
    const std::vector<KSLeagueView> found = Query("COMET");
    ASSERT_EQ(found.size(), 1u);
    EXPECT_TRUE(found[0]->HasPassword());
    EXPECT_EQ(found[0]->Password(), "");

    // Five wrong tries use up what is allowed, so the right password is then refused as well,
    // until a minute has passed.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Code(Ann, Join(league, 0, "wrong")), ERROR_UNAUTHORIZED);
    EXPECT_EQ(Code(Ann, Join(league, 0)), ERROR_WAIT_FOR_MORE);
    Server.Time.Advance(60);
    EXPECT_EQ(Code(Ann, Join(league, 0)), SUCCEED);

    EXPECT_EQ(CodeOf(Edit(NetLeagueEditInfo::Password)), SUCCEED); // Removes it.
    EXPECT_FALSE(Query("comet").at(0)->HasPassword());
    EXPECT_EQ(Code(Ben, Join(league, 0, "")), SUCCEED);
}

TEST_F(LeagueRequests, TheHostChangesItUntilItBegins)
{
    using enum NetLeagueEditInfo::Changes;
    const League& league = CreateLeague();
    const int founded = Server->UtcSeconds();
    EXPECT_EQ(Code(Ann, Join(league, 1)), SUCCEED);
    // Ann takes part but isn't the host.
    EXPECT_EQ(Code(Ann, Edit(Description, "Mine!")), ERROR_UNAUTHORIZED);
    EXPECT_EQ(CodeOf(Edit(GroupNames, "", R"(["Red"])")), ERROR_INVALID_PARAMS);

    Server.Time.Advance(600);
    // Description isn't among the flags, so the text sent with it must have no effect.
    EXPECT_EQ(CodeOf(Edit(GroupNames | PreparingTime | Duration, "ignored", R"(["Sun","Moon"])")), SUCCEED);
    const KSLeagueView view = Query("", league.SerialNumber()).at(0);
    EXPECT_EQ(view->Description(), "For friends.");
    EXPECT_EQ(view->GroupNames(), R"(["Sun","Moon"])");
    // The preparing time counts from the founding and not from the change: 21600 seconds less the
    // 600 that have passed leave 21000.
    EXPECT_EQ(view->RemainingTime(), founded + 21600 - Server->UtcSeconds()); // So he can't put it off for ever.
    EXPECT_EQ(view->Duration(), 3 * 86400);

    PassTime(2 * Hour);
    // 3600 seconds after the founding lie in the past by now, as about 7800 have gone by. The
    // league starts at the present moment instead, and so still has its full three days.
    EXPECT_EQ(CodeOf(NetLeagueEditInfo{PreparingTime, "", "", 3600, 0, ""}), SUCCEED); // So it begins now, not earlier.
    EXPECT_TRUE(Query("", league.SerialNumber()).at(0)->HasBegan());
    EXPECT_EQ(Query("", league.SerialNumber()).at(0)->RemainingTime(), 3 * 86400);
    EXPECT_EQ(CodeOf(Edit(Description)), ERROR_OUT_OF_DATE);
}

TEST_F(LeagueRequests, ALeagueMatchIsForItsPlayersAndMovesItsScore)
{
    const int version = Client.Version();
    const NetMatchRequest match{version, MatchType::LeagueGame};
    const League& league = CreateLeague();
    EXPECT_EQ(CodeOf(match), ERROR_UNAUTHORIZED); // It hasn't begun.
    Code(Ann, Join(league, 1));
    PassTime(Hour);
    EXPECT_EQ(Code(Ben, match), ERROR_UNAUTHORIZED);

    // Ben is in another league, and so no opponent.
    const std::int64_t other = Query("open sky").at(0)->LeagueID();
    EXPECT_EQ(Code(Ben, NetLeagueJoin{other, 0, ""}), SUCCEED);
    // Ben searches first and is already waiting when Client comes. Pairing without regard to the
    // league would put those two together.
    for (TestClient* const client : {&Ben, &Client, &Ann})
        EXPECT_EQ(Code(*client, match), SUCCEED);
    const std::int32_t id = Client.Receive<NetMatchedAck>().info.MatchID;
    EXPECT_EQ(Ann.Receive<NetMatchedAck>().info.MatchID, id);
    Server.Time.Advance(9);
    EXPECT_NE(Ben.Receive<NetMatchedAck>().info.MatchID, id); // Against the computer.

    // The sum is compared after the match, as a league match must move the score and leave the
    // trophies alone.
    const int trophies = Player().Account.Trophy() + On(Ann).Account.Trophy();
    Server.Time.Advance(61); // Nobody has come, so the AI plays it at once.
    EXPECT_TRUE(Server.ServeUntil([&] { return !Server->Matches.Find(id); }));
    // Made only after the match is gone, so that its result is in the standings.
    const LeagueStandings standings(*Server, league);
    EXPECT_EQ(standings.Players().at(1).Matches, 1);
    EXPECT_EQ(standings.Players().at(0).Score, LeaguePrizes::VictoryPoints(0, 0));
    EXPECT_EQ(Player().Account.Trophy() + On(Ann).Account.Trophy(), trophies);
}

TEST_F(LeagueRequests, TenMatchesADayCountAndTheEarlierOfEqualScoresLeads)
{
    const League& league = CreateLeague();
    CodeOf(Edit(NetLeagueEditInfo::Duration)); // Three days.
    Code(Ann, Join(league, 1));
    Win(Ann); // It hasn't begun.
    PassTime(Hour);
    // The moment before Ben joins, used below to date a match that must not count for him although
    // the league was running.
    const int begun = Server->UtcSeconds();
    Server.Time.Advance(1);
    Code(Ben, Join(league, 1));
    LeagueMatches::Settle(On(Ben), nullptr, MatchOutcome::Victory, begun); // A match from before he joined.
    // Two more than count in a day, so Ann and Client both end at ten victories. Ann got there a
    // second earlier and has to lead.
    Win(Ann, 12);
    Server.Time.Advance(1);
    Win(Client, 12);
    const auto players = [&] {
        return Client.Ask(NetLeaguePlayerQuery{league.SerialNumber(), 0, 100}).leaguePlayerViews;
    };
    const int points = LeaguePrizes::VictoryPoints(0, 0);
    ASSERT_EQ(players().size(), 3u);
    EXPECT_EQ(players()[0]->PlayerID(), Ann.ID);
    EXPECT_EQ(players()[0]->Score(), 10 * points);
    EXPECT_EQ(players()[1]->Score(), 10 * points);
    EXPECT_EQ(players()[2]->Score(), 0);
    // Ten of Client's matches have counted on this day, so the win that follows must add nothing.
    PassTime(23 * Hour); // Another date, but still the league's first day.
    Win(Client);
    EXPECT_EQ(players()[0]->Score(), 10 * points);
    // Now 24 hours have passed since the start and the second day has begun. Ten of the next
    // twelve wins count, which makes 20.
    PassTime(Hour);
    Win(Client, 12);
    EXPECT_EQ(players()[0]->PlayerID(), Client.ID);
    EXPECT_EQ(players()[0]->Score(), 20 * points);
}

TEST_F(LeagueRequests, AMatchThatWasSearchedForInTimeCountsAndThePrizesWaitForIt)
{
    const NetMatchRequest match{Client.Version(), MatchType::LeagueGame};
    const League& league = CreateLeague();
    Code(Ann, Join(league, 1));
    // Five seconds before the end, so Client's search starts in time but its match can't.
    PassTime(Hour + Day - 5);
    EXPECT_EQ(CodeOf(match), SUCCEED);
    const auto expectUndecided = [&] {
        EXPECT_EQ(Ann.Ask(NetLeagueGetReward{false}).rank, -1);
        EXPECT_EQ(Code(Ann, NetLeagueGetReward{true}), ERROR_OUT_OF_DATE);
    };
    // One second after the end. Ann's search comes too late, yet the prizes have to wait, as
    // Client is still searching.
    Server.Time.Advance(6);
    EXPECT_EQ(Code(Ann, match), ERROR_UNAUTHORIZED);
    expectUndecided();
    // Nine seconds after the search began, the computer steps in. The league stays undecided while
    // this match runs.
    Server.Time.Advance(3);
    const std::int32_t id = Client.Receive<NetMatchedAck>().info.MatchID; // Against the computer.
    expectUndecided();

    Server.Time.Advance(61); // Nobody has come, so the AI plays it at once.
    EXPECT_TRUE(Server.ServeUntil([&] { return !Server->Matches.Find(id); }));
    // The match counts although it was played after the end.
    EXPECT_EQ(LeagueStandings(*Server, league).Players().at(0).Matches, 1);
    EXPECT_EQ(Client.Ask(NetLeagueGetReward{false}).rank, 1);
    EXPECT_EQ(Code(Ann, NetLeagueGetReward{true}), SUCCEED);
}

TEST_F(LeagueRequests, ALeagueOfHouseAccountsAlwaysRuns)
{
    std::int64_t last = 0;
    for (int day = 0; day < 3; ++day) {
        // No player has founded a league, so the only one listed is that of the house accounts.
        const std::vector<KSLeagueView> recommended = Query("");
        ASSERT_EQ(recommended.size(), 1u);
        const CoreObjects::LeagueView& view = *recommended[0];
        EXPECT_TRUE(view.HasBegan() && !view.HasFinished() && !view.HasPassword());
        EXPECT_NE(view.LeagueID(), last);
        last = view.LeagueID();
        // This puts the time just before the start of the running league, which must neither hide
        // it nor bring a second one.
        Server.Time.Advance(-1); // The machine's clock is set right.
        EXPECT_EQ(Query("").size(), 1u);
        Server.Time.Advance(1);

        // Asks for the first player only. It reads last by reference, so it follows the league of
        // the current day.
        const auto best = [&] { return Client.Ask(NetLeaguePlayerQuery{last, 0, 1}).leaguePlayerViews.at(0)->Score(); };
        EXPECT_EQ(best(), 0);
        Server.Time.Advance(Day / 2);
        const int half = best();
        EXPECT_GT(half, 0);
        // Together with the first half this is a whole day, so the next round must find a new
        // league.
        Server.Time.Advance(Day / 2);
        EXPECT_GT(best(), half);
    }
    // The leagues of the earlier days are no longer stored.
    EXPECT_EQ(Server->Records.StoredSerials("League").size(), 1u);
}

TEST_F(LeagueRequests, OneThatIsGoneOrHasOtherDatesIsNoLongerListed)
{
    // First the league gets a start far in the past, then one is removed altogether. Founding
    // again in the second round also shows that the first has left neither the title taken nor the
    // host bound.
    for (const bool isGone : {false, true}) {
        ASSERT_EQ(CodeOf(Settings()), SUCCEED);
        League& league = *Leagues::Of(Player());
        Server->Transactions.Run([&] {
            if (isGone)
                Server->Records.Remove(league);
            else
                league.StartTime(0);
        });
        Restart();
        EXPECT_EQ(Query("").size(), 1u) << "that of the house";
        EXPECT_TRUE(Query("Comet").empty());
    }
}

// Whatever several players do in whatever order, nobody is stuck in a league, and none pays more than it has taken.
TEST_F(LeagueRequests, RandomOnesKeepTheBooks)
{
    const std::vector<TestClient*> clients{&Client, &Ann, &Ben};
    std::mt19937 random(3);
    const auto draw = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
    // Takes a pointer to a getter, so that gold and diamonds are added up by the same code.
    const auto sumOf = [&](auto field) {
        int sum = 0;
        for (const TestClient* const client : clients)
            sum += (On(*client).Account.*field)();
        return sum;
    };
    using Account = CoreObjects::Account;
    using Read = int (Account::*)() const;
    // The type Read picks the getter, as the same names with an argument set the value.
    const Read gold = &Account::Gold, stones = &Account::Diamond;
    for (const TestClient* const client : clients)
        Grant(On(*client), {.Gold = 10000, .Stones = 100000});
    // Read after the grants, so that these don't count as winnings.
    const int goldBefore = sumOf(gold), stonesBefore = sumOf(stones);
    std::set<std::int64_t> houseLeagues;

    for (int step = 1; step <= 1500; ++step) {
        // About an hour on average, so 1500 steps cover some 60 days and well over 20 leagues of
        // the house accounts.
        Server.Time.Advance(draw(2 * 3600));
        if (step % 300 == 0) {
            Restart();
            Ann.LogIn(Ann.Code);
            Ben.LogIn(Ben.Code);
        }
        TestClient& client = *clients[static_cast<std::size_t>(draw(3))];
        const std::vector<KSLeagueView> leagues = client.Ask(NetLeagueQuery{}).leagueViews;
        // The list must not be empty here, which holds as long as the house accounts' league is
        // always running.
        const auto& league = leagues.at(static_cast<std::size_t>(draw(static_cast<int>(leagues.size()))));
        houseLeagues.insert(Query("open sky").at(0)->LeagueID());
        switch (draw(6)) {
        case 0:
            client.Ask(Settings("Cup " + std::to_string(draw(3))));
            break;
        case 1:
            // The numbers 0 to 31 cover every combination of the five flags, including none.
            client.Ask(Edit(static_cast<std::uint8_t>(draw(32)), "New", R"(["Sun","Moon"])"));
            break;
        case 2:
            // The password fits the leagues founded here. Group 2 doesn't exist in them, so some
            // tries are refused.
            client.Ask(NetLeagueJoin{league->LeagueID(), static_cast<std::uint32_t>(draw(3)), "abc"});
            break;
        case 3:
            client.Ask(NetLeagueGetReward{draw(2) == 0});
            break;
        default:
            Win(client, draw(12));
        }

        // The most gold that may have come in: the worth of all diamonds spent, and 1600 for each
        // house league seen so far. Fees paid in gold need no entry, as they leave the sum and can
        // only return as prizes.
        const int worth =
            LeaguePrizes::HostFeeWorth(stonesBefore - sumOf(stones)) + 1600 * static_cast<int>(houseLeagues.size());
        ASSERT_LE(sumOf(gold), goldBefore + worth) << "step " << step;
        // Holds in both directions: an account has a negative league ID exactly when its league
        // can be found. Otherwise a player could neither leave nor join another.
        for (const TestClient* const each : clients)
            ASSERT_EQ(On(*each).Account.LeagueID() < 0, Leagues::Of(On(*each)) != nullptr) << "step " << step;
    }
    EXPECT_GT(houseLeagues.size(), 20u);
    // By then the players' leagues are over, so each player can collect and leave, and nothing of
    // theirs may remain stored.
    Server.Time.Advance(30 * Day);
    for (TestClient* const client : clients)
        client->Ask(NetLeagueGetReward{true});
    Client.Ask(NetLeagueQuery{});
    EXPECT_EQ(Server->Records.StoredSerials("League").size(), 1u); // The new one of the house accounts.
}

} // namespace
