#include "coreobjects/global_string.h"
#include "coreobjects/records/player/guilds.h"
#include "kit/localization.h"
#include "net/protocol/messages/game_records.h"
#include "net/protocol/messages/guilds.h"
#include "progression/replays/replays.h"
#include "server/matches/match_players.h"
#include "tests/game/battle/battle_test.h"
#include "tests/server/finished_match.h"
#include "tests/server/test_client.h"

namespace {

struct ReplaysTest : BattleTest
{
    // A finished match of the player in that seat. No scores: it has no result.
    void AddRecord(WLClient::MatchType type, std::size_t seat, std::optional<std::pair<int, int>> scores)
    {
        EditPlayer([&](ServerPlayer& player) {
            std::vector<ServerPlayer*> seats(static_cast<std::size_t>(MatchRules::Of(type).PlayerCount));
            seats[0] = &player;
            std::vector<WLNetPlayerData> players = MakeMatchPlayers(seats, type);
            std::swap(players[0], players[seat]);
            CoreObjects::GameRecord& record = StoredMatches::Create(player.Server, type, players);
            if (scores) {
                record.GameTime(60);
                record.Team1Score(scores->first);
                record.Team2Score(scores->second);
                record.TrophyDiff(30);
            }
            StoredMatches::Finish(player.Server, record, 1, 10);
        });
    }

    void OpenOwnList()
    {
        m_Game.Tap("Town/Review");
        m_Game.Tap("REVIEW_WINDOW/Tabs/Own");
        m_Game.Wait(0.5);
    }

    static constexpr auto Duel = WLClient::MatchType::NormalGame, Teams = WLClient::MatchType::NormalGame2v2;
};

TEST_F(ReplaysTest, AReplayEndsWithTheHashOfItsMatchEvenWhenItIsAskedForTwice)
{
    m_Game.Reach("victory");
    const std::uint64_t hash = WLBattle::Instance->Battle().Hash();
    const std::int64_t match = WLBattle::Instance->Session().MatchID;
    m_Game.Tap("BATTLE_RESULT/Continue");
    m_Game.Reach("lobby");
    OpenOwnList();
    EXPECT_TRUE(m_Game.IsShown("Pages/Own/Row 0/Victory"));

    LoseAnswerTo<WLClient::NetGetGameRecord>();
    m_Game.Tap("Pages/Own/Row 0/Play");
    WLBattle& replay = BattleStops::WaitUntilRunning(m_Game);
    EXPECT_EQ(TimesSent<WLClient::NetGetGameRecord>(), 2);
    EXPECT_EQ(replay.Session().Turns,
              StoredMatches::TurnsOf(*m_Server->Records.getCoreObject<CoreObjects::GameRecord>("GameRecord", match)));
    m_Game.WaitUntil(
        "the end of the replay", [&] { return replay.gameState() == WLBattle::State::FINISH; }, 600);
    EXPECT_EQ(replay.Battle().Hash(), hash);
}

TEST_F(ReplaysTest, AReplayWhoseListIsClosedBeforeTheAnswerDoesntBegin)
{
    m_Game.Reach("victory");
    m_Game.Tap("BATTLE_RESULT/Continue");
    m_Game.Reach("lobby");
    OpenOwnList();
    DelayAnswers(3);
    m_Game.Tap("Pages/Own/Row 0/Play");
    m_Game.Back();
    m_Game.Wait(5);
    EXPECT_FALSE(WLBattle::Instance);
}

TEST_F(ReplaysTest, RowsShowThePlayerOnTheLeftAndKeepNothingOfTheirLastRecord)
{
    AddRecord(Teams, 3, std::pair(5, 2));
    AddRecord(Duel, 1, std::pair(1, 4));
    OpenOwnList();
    m_Game.Shot("records-own");
    EXPECT_EQ(m_Game.Text("Row 0/Left/PlayerName"), "Recruit");
    EXPECT_EQ(m_Game.Text("Row 0/LeftScore"), "4");
    EXPECT_EQ(m_Game.Text("Row 0/Left/Won"), "+30");
    EXPECT_TRUE(m_Game.IsShown("Row 0/Victory"));
    EXPECT_EQ(m_Game.Text("TeamRow 1/LeftPartner/PlayerName"), "Recruit");
    EXPECT_TRUE(m_Game.IsShown("TeamRow 1/Defeat"));
    EXPECT_FALSE(m_Game.IsShown("Row 0/Share"));

    m_Game.Back();
    AddRecord(Duel, 0, std::nullopt);
    OpenOwnList();
    EXPECT_EQ(m_Game.Text("Row 0/LeftScore"), "");
    EXPECT_FALSE(m_Game.IsShown("Row 0/Victory") || m_Game.IsShown("Row 0/Play") || m_Game.IsShown("Row 0/LeftCrown"));
}

TEST_F(ReplaysTest, TheBestMatchesArePagedByArenaInACircle)
{
    EditPlayer([](ServerPlayer& player) {
        std::vector<WLNetPlayerData> players = MakeMatchPlayers({&player, nullptr}, Duel);
        std::swap(players[0], players[1]);
        AddFinishedMatch(player.Server, Duel, players, 5, 10);
    });
    m_Game.Tap("Town/Review");
    m_Game.WaitFor("Pages/Own/Row 0"); // Not the best ones: the player's arena has none.
    m_Game.Tap("REVIEW_WINDOW/Tabs/Best");
    m_Game.WaitFor("Pages/Best/Empty");
    m_Game.Tap("Pages/Best/Previous");
    m_Game.WaitForText("Best/Row 0/Right/PlayerName", "Recruit");
    EXPECT_FALSE(m_Game.IsShown("Row 0/Victory") || m_Game.IsShown("Row 0/Defeat") || m_Game.IsShown("Best/Empty"));
    m_Game.Shot("records-best");
    m_Game.Tap("Pages/Best/Next");
    m_Game.WaitFor("Pages/Best/Empty");
}

TEST_F(ReplaysTest, DamagedRecordsAreLeftOutAndARefusedReplayKeepsTheList)
{
    for (int i = 0; i < 3; ++i)
        AddRecord(Duel, 0, std::pair(4, i));
    EditPlayer([](ServerPlayer& player) {
        const auto records = player.Server.Records.AllIn<CoreObjects::GameRecord>(player.Account.GameRecordList());
        records[0]->GameType(99); // Has no icon, but can be shown.
        records[1]->PlayerCount(4);
        records[2]->PlayerData("AAAA?");
    });
    ExpectError("Unrecognized player count: 4");
    ExpectError("is left out of the list");

    m_Server->Refused[WLClient::NetGetGameRecord::Op] = WLClient::ErrorCode::INVALID_GAME_RECORD;
    OpenOwnList();
    EXPECT_EQ(m_Game.Text("Own/Row 0/RightScore"), "0");
    EXPECT_FALSE(m_Game.IsShown("Own/Row 0/Type") || m_Game.IsShown("Own/Row 1"));
    m_Game.Tap("Own/Row 0/Play");
    m_Game.WaitForText("Hint", WLLocalization::Get(KSGlobalString::MATCH_INVALID_RECORD));
    m_Game.Wait(3);
    EXPECT_TRUE(m_Game.IsShown("REVIEW_WINDOW"));
}

TEST_F(ReplaysTest, OnlyAShareThatSucceedsIsMarked)
{
    EditPlayer([](ServerPlayer& player) {
        player.Account.BelongGuild({player.Server.Records.Make<CoreObjects::Guild>().ID()});
    });
    AddRecord(Duel, 0, std::pair(4, 0));
    OpenOwnList();
    const Ref<Button> share = m_Game.WaitFor("Row 0/Share").Get<Button>();

    m_Server->Refused[WLClient::NetGuildShare::Op] = WLClient::ErrorCode::ERROR_GUILD_SHARE_TIMES_UP;
    m_Game.Tap("Row 0/Share");
    m_Game.Answer();
    EXPECT_TRUE(share->Interactable());

    m_Server->Refused.clear();
    m_Game.Tap("Row 0/Share");
    EXPECT_EQ(m_Game.WaitForMessage(), "The battle was shared with your guild.");
    EXPECT_FALSE(share->Interactable());
}

TEST_F(ReplaysTest, ARunningMatchIsWatchedFromTheChosenSideToItsEnd)
{
    using namespace WLClient;
    std::array<TestClient, 2> players{TestClient(m_Server), TestClient(m_Server)};
    for (TestClient& player : players) {
        player.LogIn();
        player.Ask(NetMatchRequest{player.Version(), Duel});
    }
    std::int32_t match = 0;
    for (TestClient& player : players) {
        const WLNetGameServerInfo server = player.Receive<NetMatchedAck>().info;
        match = server.MatchID;
        player.Connect({server.Host, static_cast<std::uint16_t>(server.Port)});
        player.Ask(NetMatchCheckIn{player.ID, match, server.Token});
        player.Send(NetMatchStart{});
    }
    m_Game.Wait(10);
    const auto* const record = m_Server->Records.getCoreObject<CoreObjects::GameRecord>("GameRecord", match);
    const std::int64_t viewed = WLNetPlayerDataPack::ConvertPlayerDataPack(*record).PlayerDatas.at(1).AccID;

    Replays::Watch(match, viewed);
    EXPECT_NE(m_Game.Message(), "");
    const WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    EXPECT_EQ(battle.Session().Kind, BattleKind::Watched);
    EXPECT_EQ(battle.Session().MainSide(), 1);
    EXPECT_EQ(m_Game.Message(), "");

    for (TestClient& player : players)
        player.Disconnect(); // Their units no longer wait for commands.
    WaitForResult();
    EXPECT_EQ(battle.HasWon(), m_Server->Accounts.Find(viewed)->Account.CareerWins() == 1);
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
}

TEST_F(ReplaysTest, AMatchThatIsOverCantBeWatched)
{
    Replays::Watch(-12345, 0);
    m_Game.WaitUntil("the message", [&] { return m_Game.Message() == "A battle is over"; });
    m_Game.Answer();
    m_Game.Tap("Town/Review");
    m_Game.WaitFor("REVIEW_WINDOW");

    TestClient player(m_Server);
    player.LogIn();
    Replays::Watch(player.StartProtectedMatch(), 0);
    m_Game.WaitUntil("the match to be loaded", [] { return WLModuleManager::Instance->isLoading(); });
    player.Disconnect();
    m_Game.SkipTime(70);
    EXPECT_EQ(m_Game.WaitForMessage(), "A battle is over");
    m_Game.Answer();
    WaitForLobby();
}

} // namespace
