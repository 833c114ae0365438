/*
 * Checks the byte layout of map, mission, outfit and tutorial messages, requests as well as their
 * answers, through ExpectFrame's round trip. The values are picked so that width and sign can be
 * seen in the bytes: negative numbers, fractions and a number with all 64 bits set. Messages
 * without members consist of their two-byte number alone.
 */
#include "tests/net/protocol/frames.h"

using namespace WLClient;
using namespace CoreObjects;

TEST(MapFrames, HoldTheirFieldsInOrder)
{
    // Both are eight-byte doubles, lowest byte first: 1.5 is 0x3ff8000000000000 and -2 is
    // 0xc000000000000000. The -2 would look quite different as an integer, namely
    // feffffffffffffff.
    ExpectFrame(NetEnterMaps{1.5, -2}, "3302 000000000000f83f 00000000000000c0");
    // The second number has all 64 bits set, so it must pass through encoding and decoding without
    // being narrowed.
    ExpectFrame(NetEnterMapsAck{ErrorCode::ERROR_MAP_API_NOT_FOUND, {7, 0xffffffffffffffff}},
                "3402 52030000 02000000 0700000000000000 ffffffffffffffff");
    ExpectFrame(NetGetCells{{7}}, "3502 01000000 0700000000000000");
    ExpectFrame(NetGetCellsAck{ErrorCode::SUCCEED, {{7, "{}"}}}, "3602 00000000 01000000 0700000000000000 0200'{}'");
    // Lists nest, each with its own count: one entry, its number 7, then 02000000 for the two
    // texts that belong to it.
    ExpectFrame(NetGetPlaces{{{7, {"a", "b"}}}}, "3702 01000000 0700000000000000 02000000 0100'a' 0100'b'");
    ExpectFrame(NetGetPlacesAck{ErrorCode::SUCCEED, {{"a", "{}"}}}, "3802 00000000 01000000 0100'a' 0200'{}'");
    ExpectFrame(NetGetRandomSeed{}, "4902");
    ExpectFrame(NetGetRandomSeedAck{ErrorCode::SUCCEED, {{ERandomSeedType::Alien10, 9}}},
                "4a02 00000000 01000000 0b000000 0900000000000000");
    ExpectFrame(NetSupplyReceive{1.5, -2, 7, "a"}, "4302 000000000000f83f 00000000000000c0 0700000000000000 0100'a'");
    // An answer left at its defaults still has its full form: a zero code, then two empty lists.
    ExpectFrame(NetSupplyReceiveAck{}, "4402 00000000 00000000 00000000");
    ExpectFrame(NetUseLure{-3}, "5502 fdffffffffffffff");
    ExpectFrame(NetUseLureAck{}, "5602 00000000 00000000 00000000");
}

TEST(MissionFrames, HoldTheirFieldsInOrder)
{
    // A CoreID is written as its name, with a two-byte length, followed by its number in eight
    // bytes: 0700'Mission' 0500000000000000. Most messages below embed it in this form.
    const CoreID mission{"Mission", 5};
    ExpectFrame(NetMissionRefresh{}, "3902");
    ExpectFrame(NetMissionRefreshAck{ErrorCode::SUCCEED, {EMissionType::Assign, EMissionType::Daily}, {}},
                "3a02 00000000 02000000 00000000 04000000 00000000 00000000");
    ExpectFrame(NetMissionAccept{1.5, -2, 7, "a", mission},
                "3b02 000000000000f83f 00000000000000c0 0700000000000000 0100'a' 0700'Mission' 0500000000000000");
    ExpectFrame(NetMissionAcceptAck{ErrorCode::ERROR_MAP_DATA_RELOAD, mission},
                "3c02 53030000 0700'Mission' 0500000000000000");
    // The custom values are a list of pairs. After the result 02000000 come the count 1, the key 1
    // and the value 3, four bytes each.
    ExpectFrame(NetMissionResolve{"a", mission, EBattleResult::Exit, {{EMissionCustomKey::Star, 3}}},
                "3d02 0100'a' 0700'Mission' 0500000000000000 02000000 01000000 01000000 03000000");
    ExpectFrame(NetMissionResolveAck{ErrorCode::SUCCEED, mission, {}},
                "3e02 00000000 0700'Mission' 0500000000000000 00000000 00000000");
    ExpectFrame(NetMissionReceive{mission}, "3f02 0700'Mission' 0500000000000000");
    ExpectFrame(NetMissionReceiveAck{ErrorCode::SUCCEED, mission, {}},
                "4002 00000000 0700'Mission' 0500000000000000 00000000 00000000");
    ExpectFrame(NetMissionReplace{mission}, "4102 0700'Mission' 0500000000000000");
    ExpectFrame(NetMissionReplaceAck{ErrorCode::SUCCEED, mission, {}},
                "4202 00000000 0700'Mission' 0500000000000000 00000000 00000000");
    ExpectFrame(NetMissionReset{"a", mission}, "4b02 0100'a' 0700'Mission' 0500000000000000");
    ExpectFrame(NetMissionResetAck{ErrorCode::SUCCEED, "a", mission, {}},
                "4c02 00000000 0100'a' 0700'Mission' 0500000000000000 00000000 00000000");
}

TEST(OutfitFrames, HoldTheirFieldsInOrder)
{
    ExpectFrame(NetPutOnOutfit{{"OutfitItem", 5}, -3}, "2903 0a00'OutfitItem' 0500000000000000 fdffffffffffffff");
    ExpectFrame(NetPutOnOutfitAck{}, "2a03 00000000 00000000 00000000");
    ExpectFrame(NetGetAllOutfits{EOutfitType::Apparel}, "2b03 02000000");
    // Takes 21 bytes: eight for the 5, four for the type, one for the flag and eight for the 6. It
    // is used twice below, alone and inside a suit, and must look the same in both places.
    const SOutfitItem item{5, EOutfitType::Body, true, 6};
    // Two lists follow the code. The second one's entry wraps a list of its own, so 8 is followed
    // by the count 1, the 21 bytes of the item, the flag 00 and the 9.
    ExpectFrame(NetGetAllOutfitsAck{ErrorCode::SUCCEED, {{item}, {{8, {item}, false, 9}}}},
                "2c03 00000000"
                "01000000 0500000000000000 04000000 01 0600000000000000"
                "01000000 0800000000000000 01000000 0500000000000000 04000000 01 0600000000000000 00 0900000000000000");
    ExpectFrame(NetChangeBodyInfo{EGender::Female, EBodyType::Thin, EColor::Yellow}, "2d03 01000000 03000000 02000000");
    ExpectFrame(NetChangeBodyInfoAck{}, "2e03 00000000 00000000 00000000");
    ExpectFrame(NetExchangeCurrentSuit{-3}, "2f03 fdffffffffffffff");
    ExpectFrame(NetExchangeCurrentSuitAck{}, "3003 00000000 00000000 00000000");
}

TEST(TutorialFrames, HoldTheirFieldsInOrder)
{
    // The trailing ffffffff is a third member left at its default of -1, so an unset value here
    // isn't zero.
    ExpectFrame(NetSetTutorialSteps{.eType = ETutorialStepsType::Steps, .TutorialSteps = 7},
                "4702 01000000 07000000 ffffffff");
    ExpectFrame(NetSetTutorialStepsAck{}, "4802 00000000 00000000 00000000");
    ExpectFrame(NetSetRateGame{"{}"}, "4d02 0200'{}'");
    ExpectFrame(NetSetRateGameAck{}, "4e02 00000000 00000000 00000000");
}
