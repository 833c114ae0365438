/*
 * Checks the byte layout of the version, account and login messages in both directions, with
 * ExpectFrame doing the round trip for each pair of message and bytes.
 */
#include "tests/net/protocol/frames.h"

using namespace WLClient;

TEST(LoginFrames, HoldTheirFieldsInOrder)
{
    // c704 is a member's default value, and it also shows up in two messages below that don't set
    // it. Changing a default therefore changes the frame.
    ExpectFrame(NetCheckVersion{}, "7100 c704 0000");
    ExpectFrame(NetCheckVersionAck{ErrorCode::ERROR_SERVER_MAINTENANCE, 0xffffffff}, "7200 02000000 ffffffff");
    // A text's length counts bytes, not characters: é is c3a9 in UTF-8, so its length is 2.
    ExpectFrame(NetGetRCode{"dev", "::1", SocialIDType::GooglePlayService, "é"},
                "6b00 0300'dev' 0300'::1' 01000000 0200c3a9");
    ExpectFrame(NetGetRCodeAck{"r", ErrorCode::SUCCEED, 1}, "6c00 0100'r' 00000000 01000000");
    ExpectFrame(NetGetSocialInfo{.socialType = SocialIDType::GameCenter, .socialID = "g"},
                "6f00 c704 02000000 0100'g'");
    ExpectFrame(NetGetSocialInfoAck{ErrorCode::SUCCEED, 1, -5, 12, "Vega"},
                "7000 00000000 01000000 fbffffffffffffff 0c000000 0400'Vega'");
    // 9000 is 0x2328 and takes only two bytes here.
    ExpectFrame(NetMemberLoginAck{ErrorCode::SUCCEED, "::1", 9000, 1}, "6e00 00000000 0300'::1' 2823 01000000");
    ExpectFrame(NetMemberLogin{.loginData = "{}"}, "6d00 c704 0200'{}' 0000 0000");
    ExpectFrame(NetLogin{.dataVersion = 7, .loginData = "{}"},
                "6500 02000000 07000000 0200'{}' 0000 0000 0000 0000 0000 0000 0000 0000");
    ExpectFrame(NetGetPlayerInfoAck{-5, {}}, "cc00 fbffffffffffffff 00000000 00000000");
}
