#include "tests/net/protocol/frames.h"

using namespace WLClient;

TEST(LoginFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetCheckVersion{}, "7100 c704 0000");
    ExpectFrame(NetCheckVersionAck{ErrorCode::ERROR_SERVER_MAINTENANCE, 0xffffffff}, "7200 02000000 ffffffff");
    ExpectFrame(NetGetRCode{"dev", "::1", SocialIDType::GooglePlayService, "é"},
                "6b00 0300'dev' 0300'::1' 01000000 0200c3a9");
    ExpectFrame(NetMemberLogin{.loginData = "{}"}, "6d00 c704 0200'{}' 0000 0000");
    ExpectFrame(NetLogin{.dataVersion = 7, .loginData = "{}"},
                "6500 02000000 07000000 0200'{}' 0000 0000 0000 0000 0000 0000 0000 0000");
    ExpectFrame(NetGetPlayerInfoAck{-5, {}}, "cc00 fbffffffffffffff 00000000 00000000");
}
