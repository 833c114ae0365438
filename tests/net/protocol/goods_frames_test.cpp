#include "tests/net/protocol/frames.h"

using namespace WLClient;

TEST(CardFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetUpdateDeck{{1, {{1, 2, {1001}}}}},
                "cd00 01000000 01000000 01000000 02000000 01000000 e903000000000000 00000000");
    ExpectFrame(NetChangePlayerNameAck{"Ann-7", ErrorCode::ERROR_AVATARNAME_REPEAT, {}},
                "2b01 0500'Ann-7' 9bffffff 00000000 00000000");
    ExpectFrame(NetSynthesis{{{{"ItemEntity", -2}}, {{0, 1, 3}}}},
                "f200 01000000 0a00'ItemEntity' feffffffffffffff 01000000 00000000 01000000 03000000");
}

TEST(ChestFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetUnlockChest{-3, EChestUnlockMode::NormalOpen}, "e000 fdffffffffffffff 02000000");
    ExpectFrame(NetOpenChestAck{ErrorCode::SUCCEED, 5, 100, 2, 3, 4, {}, {}, {{{6, 1001}}}, {7}, {}},
                "e400 00000000 0500000000000000 64000000 02000000 03000000 04000000 00000000 00000000"
                "01000000 02000000 0600000000000000 e903000000000000 01000000 07000000 00000000 00000000");
}
