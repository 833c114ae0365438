#include "tests/net/client/client.h"

using namespace WLClient;
using Outfits = Client;

TEST_F(Outfits, StayWhenTheirRequestFails)
{
    Answer(NetGetAllOutfitsAck{ErrorCode::SUCCEED, {{{5, CoreObjects::EOutfitType::Body, true, 0}}, {}}});
    Answer(NetGetAllOutfitsAck{ErrorCode::ERROR_OUTFIT_NOT_FOUND, {}});
    EXPECT_EQ(AllOutfitList().Items.size(), 1u);
}
