/*
 * Checks the bytes of matchmaking, battle and agent messages, and the packed forms used for turns
 * and players. Most cases go through ExpectFrame; the turn and player tests also read the data
 * directly, to cover input that the encoder wouldn't produce or that must be refused. The helpers
 * at the top build the player and the turns that several cases share.
 */
#include "base/digest.h"
#include "tests/net/protocol/frames.h"

using namespace WLClient;

namespace {

// The bytes of Ann() up to the deck. A caller has to append the deck itself, a four-byte count and
// then the cards; an empty deck is 00000000.
const char* const Player = "05000000 0000 0300'Ann' 0000 0000 0000 07000000 64000000 01000000 00";

WLNetPlayerData Ann(std::vector<WLNetCardData> deck)
{
    return {5, "", "Ann", "", "", "", 7, 100, 1, false, std::move(deck)};
}

// A turn of equal actions; only their number matters to the tests. Each one is written as
// 003c0000.
KSLSActionList Turn(std::size_t actions) { return {std::vector<KSLSAction>(actions, {0x3c000000})}; }

} // namespace

TEST(MatchFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetMatchRequest{7, MatchType::ProtectedNormalGame}, "c900 07000000 07000000 01000000");
    ExpectFrame(NetMatchedAck{{"::1", 80, "key", -2, ErrorCode::SUCCEED}},
                "ca00 0300'::1' 50000000 0300'key' feffffffffffffff 00000000");
    ExpectFrame(NetQueryUnfinishedGame{-2, 7}, "d300 feffffffffffffff 07000000");
    ExpectFrame(NetQueryUnfinishedGameAck{"::1", 80, -2, "key", ErrorCode::ERROR_DATA_NOT_FOUND},
                "d400 0300'::1' 50000000 feffffffffffffff 0300'key' c9000000");
    ExpectFrame(NetMatchInvite{7, CoreObjects::EGameType::NonMatchGame, -5}, "1202 07000000 09000000 fbffffffffffffff");
    ExpectFrame(NetMatchInviteNotifyAck{ErrorCode::SUCCEED,
                                        CoreObjects::EGameType::NormalGame2v2,
                                        -5,
                                        "Ann",
                                        CoreObjects::EAccountStatus::Busy,
                                        1,
                                        {1001}},
                "1b02 00000000 04000000 fbffffffffffffff 0300'Ann' 02000000 01000000 01000000 e9030000");
    // Brilliant is -1, hence ffffffff.
    ExpectFrame(NetGetGameRecordList{GameRecordListType::Brilliant, 3, 7}, "da00 feffffff 03000000 07000000");
    ExpectFrame(NetGetGameRecord{9}, "dc00 0900000000000000 00000000");
    ExpectFrame(NetPVPResult{CoreObjects::EBattleResult::Exit, -5}, "5302 02000000 fbffffffffffffff");
}

TEST(BattleFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetMatchCheckIn{-5, 9, "key"}, "3b01 fbffffffffffffff 0900000000000000 0300'key'");
    // The pair {1, 1} shares one byte, 03, with the first value in bit 0 and the second in bit 1.
    // That is why {0, 1} gives 02 further down.
    ExpectFrame(NetMatchCheckInAck{true, 9, MatchType::LeagueGame, {1, 1}, 42, 1, {Ann({{1001, 3, true}})}},
                std::string("2f01 01 09000000 08000000 03 2a000000 01000000 01000000") + Player +
                    "01000000 e9030000 03000000 01");
    ExpectFrame(NetMatchStartAck{2, 5}, "3101 02 05000000");
    ExpectFrame(NetMatchOverAck{-30, true, {{{{"Chest", 4}, 2}}}},
                "3d01 e2ffffff 01 01000000 0500'Chest' 0400000000000000 02000000");
    ExpectFrame(NetMatchPlayerConnectionStateChanged{{0, 1}, 1}, "0702 02 01");
    ExpectFrame(NetMatchPropertyChanged{BattleProperty::WatchCount, 5}, "0902 00000000 05000000");
}

TEST(TurnLists, RunsOfEmptyTurnsTakeOneByte)
{
    // An action's halves are swapped.
    ExpectFrame(NetSendAction{{{{0xe4020000}, {0x3c000000}}}}, "3201 02 02e40000 003c0000");
    // A byte with the high bit set stands for a run of empty turns, its length in the low seven
    // bits: 82 is two of them. A byte without that bit counts the actions that follow, and 80, a
    // run of none, ends the list.
    ExpectFrame(NetRecvMultiAction{{9, {{}, {}, Turn(1)}}}, "3e01 09000000 0300 82 01 003c0000 80");
    // A run holds at most 127 turns, so 300 are split into 127 + 127 + 46, or ff ff ae. The count
    // in front is 300 as 2c01.
    ExpectFrame(NetRecvMultiAction{{9, std::vector<KSLSActionList>(300)}}, "3e01 09000000 2c01 ff ff ae 80");
    ExpectFrame(NetRecvMultiAction{{9, {}}}, "3e01 09000000 0000 80");
    // 128 would need the bit that marks a run, so a turn can't have more than 127 actions.
    EXPECT_THROW(PackFrame(NetRecvMultiAction{{9, {Turn(128)}}}), std::length_error);

    // The leading count is only a hint, but there is a limit to what runs of empty turns may add up to.
    for (const char* const content : {"09000000 0200 83 80", "09000000 0400 83 80"})
        EXPECT_EQ(MessageReader(Bytes(content)).Read<KSMultiLSActionList>().MultiActionList.size(), 3u) << content;
    // 600 runs of 127 make 76,200 turns out of 600 bytes. The closing 80 is there, so the refusal
    // is due to the total and not to a cut-off list.
    const std::string flood = Bytes("09000000 0000") + std::string(600, '\xff') + '\x80';
    EXPECT_THROW(MessageReader(flood).Read<KSMultiLSActionList>(), std::runtime_error);
}

TEST(GameRecord, StoresItsPlayersInBase64)
{
    const std::string record = Bytes(std::string("01000000") + Player + "00000000");
    const WLNetPlayerDataPack pack = WLNetPlayerDataPack::Parse(Digest::Base64(record));
    ASSERT_EQ(pack.PlayerDatas.size(), 1U);
    EXPECT_EQ(pack.PlayerDatas[0].Name, "Ann");
    EXPECT_EQ(pack.PlayerDatas[0].Trophy, 100);
    // A question mark isn't in the Base64 alphabet; this has to surface as a runtime_error too.
    EXPECT_THROW(WLNetPlayerDataPack::Parse("no?"), std::runtime_error);
    EXPECT_THROW(WLNetPlayerDataPack::Parse("AQAAAA=="), std::runtime_error);
}

TEST(AgentFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(AIBotServiceAgent::NetAIBotMatchNow{MatchType::NormalGame, 1, 2, "x"},
                "4e04 01000000 01000000 02000000 0100'x'");
    // The turns come last and use the run form as well: 0300 announces three, 83 is a run of three
    // and 80 ends it.
    ExpectFrame(
        MatchValidateServiceAgent::NetMatchValidatorRequest{9, MatchType::NormalGame, 42, 2, {}, {{{}, {}, {}}}},
        "b004 09000000 01000000 2a000000 02000000 00000000 0300 83 80");
    ExpectFrame(MatchValidateServiceAgent::NetMatchValidatorResult{9, {{KSLSAction::InvSig::InvCardDep, 1, 12}}},
                "b204 09000000 01000000 02000000 01000000 0c000000");
}
