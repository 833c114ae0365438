/*
 * Takes a match from a GameRecord row to Base64 text and back, and compares what comes out with
 * what went in. The row itself holds its players and turns as Base64, so the test first encodes
 * those two columns with MessageWriter.
 */
#include "net/protocol/packed_game_record.h"

#include "base/digest.h"
#include "tests/coreobjects/tables.h"

using PackedRecords = Tables;

TEST_F(PackedRecords, AMatchSurvivesPackingAndACutTextIsRefused)
{
    WLNetPlayerDataPack players{std::vector<WLNetPlayerData>(2)};
    players.PlayerDatas[1].Name = "Vega";
    // One empty turn and one with a single action, so that both forms of a turn are covered.
    const std::vector<KSLSActionList> turns{{}, {{KSLSAction::CreateMatchOver()}}};
    MessageWriter playerData, turnData;
    playerData.Write(players);
    KSMultiLSActionList::PackTurnData(turnData, turns);
    Load({{"GameRecord",
           {{12,
             {{"PlayerCount", 2},
              {"GameType", 7},
              {"RandomSeed", -5},
              {"PlayerData", Digest::Base64(playerData.Data())},
              {"TurnData", Digest::Base64(turnData.Data())}}}}}});

    const std::string text = PackedGameRecord::ToBase64(Get<CoreObjects::GameRecord>(12));
    const PackedGameRecord match = PackedGameRecord::FromBase64(text);
    EXPECT_EQ(std::tuple(match.MatchID, match.GameType, match.RandomSeed, match.Players.at(1).Name, match.Turns),
              std::tuple(12, CoreObjects::EGameType::ProtectedNormalGame, -5, "Vega", turns));
    // Eight characters are two whole Base64 groups, so the grouping stays intact and the missing
    // content has to be noticed.
    EXPECT_ANY_THROW(PackedGameRecord::FromBase64(text.substr(0, text.size() - 8)));
}
