#include "tests/expected_errors.h"
#include "tests/net/client/client.h"

using namespace WLClient;

namespace {

class BattleLink : public Client
{
protected:
    static NetMatchCheckInAck Players(std::int32_t count)
    {
        return {true, 9, MatchType::NormalGame, {1, 0}, 42, 2, std::vector<WLNetPlayerData>(count)};
    }

    struct Listener : EngineObject
    {
    };
    Listener m_Listener;
};

} // namespace

TEST_F(BattleLink, OnlyACheckInSetsTheBattleUp)
{
    ExpectError("the players of the match aren't complete");
    const WLBattleData& battle = WLBattleData::Instance();
    Answer(Players(2));
    EXPECT_EQ(battle.MatchID, 0);

    const NetAsyncOperation refused = CheckInMatch({});
    Answer(NetMatchCheckInAck{});
    EXPECT_EQ(refused.error(), ErrorCode::FAILED);
    EXPECT_EQ(battle.MatchID, 0);

    const NetAsyncOperation accepted = CheckInMatch({.Token = "key", .MatchID = 9});
    Answer(Players(2));
    EXPECT_EQ(accepted.error(), ErrorCode::SUCCEED);
    EXPECT_EQ(battle.MatchID, 9);
    EXPECT_EQ(battle.Players.size(), 2U);

    // Without all players the battle would desync here.
    CheckInMatch({});
    EXPECT_FALSE(ReceiveFrame(PackFrame(Players(1)).substr(2)));
}

TEST_F(BattleLink, TurnsOfAnotherMatchCountInAReplayOnly)
{
    int received = 0;
    Battle().OnReceiveMultiAction.Add(m_Listener, [&](const KSMultiLSActionList&) { ++received; });
    WLBattleData& battle = WLBattleData::Instance();
    const struct
    {
        WLBattleData::Mode Mode;
        std::int64_t MatchID;
        bool Used;
    } cases[] = {
        {WLBattleData::Mode::Multiple, -5, true},
        {WLBattleData::Mode::Multiple, 8, false},
        {WLBattleData::Mode::Replay, 0x1'0000'0000, true},
    };
    for (const auto& [mode, match, used] : cases) {
        received = 0;
        battle.PlayMode = mode;
        battle.MatchID = match;
        Answer(NetRecvMultiAction{{-5, {}}});
        EXPECT_EQ(received, used) << match;
    }
}

TEST_F(BattleLink, AnOpponentIsTakenOnSuccessOnly)
{
    const WLBattleData& battle = WLBattleData::Instance();
    Load({{"PVPPlayerView", {}}});
    NetPVPPreBattleAck deck{ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND, {"CardDeck", -7}, {}};
    NetPVPRequestAck profile{ErrorCode::ERROR_PVP_EXCEED_TIME, {}, {}};
    profile.pvpPlayerDetail->PlayerName("Ann");
    Answer(deck);
    Answer(profile);
    EXPECT_EQ(battle.OpponentCardDeck, CoreID::Empty);
    EXPECT_FALSE(battle.OpponentDetail);

    deck.errorCode = profile.errorCode = ErrorCode::SUCCEED;
    Answer(deck);
    Answer(profile);
    EXPECT_EQ(battle.OpponentCardDeck, (CoreID{"CardDeck", -7}));
    ASSERT_TRUE(battle.OpponentDetail);
    EXPECT_EQ((*battle.OpponentDetail)->PlayerName(), "Ann");
}

TEST_F(BattleLink, AListOfRecordsIsWhatItsAnswerBrings)
{
    Load({{"GameRecord", {}}});
    const auto list = GetGameRecordList(GameRecordListType::User, 0);
    NetGetGameRecordListAck answer;
    answer.records.UpdateList.push_back({{"GameRecord", 8}, 0, {}});
    answer.records.UpdateList.push_back({{"GameRecord", 7}, 0, {}});
    Answer(answer);
    EXPECT_EQ(list.data().GameRecords(), (std::vector<CoreID>{{"GameRecord", 8}, {"GameRecord", 7}}));

    const NetAsyncOperation replay = GetGameRecord(Get<CoreObjects::GameRecord>(8));
    Answer(NetUniversalRequestAck{RequestID::GetGameRecord, ErrorCode::INVALID_GAME_RECORD});
    EXPECT_EQ(replay.error(), ErrorCode::INVALID_GAME_RECORD);
}
