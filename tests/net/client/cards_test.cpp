#include "tests/net/client/client.h"

using namespace WLClient;

using PlayerName = Client;

TEST_F(PlayerName, ASuggestedNameFitsTheLengthLimit)
{
    const struct
    {
        const char* Proposed;
        const char* Expected;
    } cases[] = {
        {"abcdefghijklmnopq-42", "abcdefghijklmn42"},
        {"abcde-42", "abcde42"},
        {"Jean-Luc-7", "JeanLuc7"},
        {"abcdefghijklmnopqrst", "abcdefghijklmnop"},
        {"a-01234567890123456789", "0123456789012345"},
        {"ééééééééééééééééé-42", "éééééééééééééé42"},
    };
    for (const auto& [proposed, expected] : cases) {
        ChangePlayerName("taken");
        Answer(NetChangePlayerNameAck{proposed, ErrorCode::ERROR_AVATARNAME_REPEAT, {}});
        EXPECT_EQ(RecommendNewName(), expected);
    }

    ChangePlayerName("taken").Discard();
    Answer(NetChangePlayerNameAck{"late", ErrorCode::ERROR_AVATARNAME_REPEAT, {}});
    EXPECT_EQ(RecommendNewName(), "éééééééééééééé42");
}
