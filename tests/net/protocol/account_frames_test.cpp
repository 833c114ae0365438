#include "tests/net/protocol/frames.h"

using namespace WLClient;

TEST(AccountFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetBindAccountTransferCode{"AB12", PlatformType::ANDROID, "dev", SocialIDType::GooglePlayService, "g1"},
                "6900 0400'AB12' 00000000 0300'dev' 01000000 0200'g1'");
    ExpectFrame(NetBindSocialId{"r", "dev", SocialIDType::GameCenter, "g1", "{}"},
                "4502 0100'r' 0300'dev' 02000000 0200'g1' 0200'{}'");
    ExpectFrame(NetBindSocialIdAck{}, "4602 00000000 0000 00000000 00000000");
    ExpectFrame(NetGetAccountStatus{{-5, 6}}, "0901 02000000 fbffffffffffffff 0600000000000000");
    ExpectFrame(NetGetAccountStatusAck{{}, {{-5, {CoreObjects::EAccountStatus::Busy, 7}}}},
                "0a01 00000000 01000000 fbffffffffffffff 02000000 07000000");
    ExpectFrame(NetRedisLog{"Guide", -5, 1, {"a"}},
                "7017 0500'Guide' fbffffffffffffff 01000000 0100'a' 0000 0000 0000 0000 00000000 00000000");
    ExpectFrame(NetAmazonGameOnSessionUpdate{"", "s"}, "a701 0000 0100's'");
}

// The key is 71 37 57 64. It restarts for each string, and one byte of each character arrives.
TEST(AccountFrames, ScrambleTransferData)
{
    ExpectFrame(NetApplyAccountTransfer{{"-5"}, {"ab"}, {"éЖ"}}, "2701 02000000 5c02 02000000 1055 02000000 9821");
    ExpectFrame(NetApplyAccountTransferAck{{}, 300, {"AB12C"}}, "2801 00000000 2c010000 05000000 3075665632");
    ExpectFrame(NetBindAccountTransferCodeAck{{}, {"-5"}, {"é"}}, "6a00 00000000 02000000 5c02 01000000 98");
}
