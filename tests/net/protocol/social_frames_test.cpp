/*
 * Checks the bytes of guild, friend, mail, recommendation, leaderboard and league messages.
 * Several of them carry views, which are written as a field count followed by the name and value
 * of each field that was set. Reading a view back needs its table, so a test loads the tables it
 * needs before its first ExpectFrame, and the fixture unloads them when the test ends.
 */
#include "tests/coreobjects/tables.h"
#include "tests/net/protocol/frames.h"

using namespace WLClient;

namespace {

// ExpectFrame gives its reader no store, so the tables go into the shared CoreObjectManager
// instance. Because that instance outlives the test, the destructor has to unload it, or the
// tables would still be there for the next one.
class SocialFrames : public Tables
{
protected:
    SocialFrames() : Tables(CoreObjectManager::Instance()) {}
    ~SocialFrames() override { m_Store.unload(); }
};

// The two empty lists that a final {} becomes in many answers. Being a std::string, it can be
// joined to the literals with +.
const std::string NoUpdates = "00000000 00000000";

} // namespace

TEST_F(SocialFrames, OfGuilds)
{
    using namespace CoreObjects;
    // Tables without rows are enough, since the views get their values from the message.
    Load({{"GuildView", {}}, {"GuildUserView", {}}, {"GuildDetailView", {}}});
    const std::string account = "fbffffffffffffff"; // -5

    ExpectFrame(NetGuildCreate{-5, "A", "i", "b", "d", EGuildAllowWay::ManualAllow, 100, 7},
                "bd02" + account + "0100'A' 0100'i' 0100'b' 0100'd' 01000000 64000000 0700000000000000");
    ExpectFrame(NetGuildDrop{-5, {"Account", -6}}, "c102" + account + "0700'Account' faffffffffffffff");
    // The -5 takes four bytes in this answer but eight in the requests above, so account can't be
    // reused here.
    ExpectFrame(NetGuildDropAck{-5, ErrorCode::SUCCEED, {}}, "c202 fbffffff 00000000" + NoUpdates);
    ExpectFrame(NetGuildChangeRole{-5, {"Account", -6}, EGuildIdentity::Officer},
                "c302" + account + "0700'Account' faffffffffffffff 03000000");
    ExpectFrame(NetGuildChangeRoleAck{-5, 60, ErrorCode::SUCCEED, {}}, "c402 fbffffff 3c000000 00000000" + NoUpdates);
    ExpectFrame(NetAllowJoinGuild{-5, {"Account", -6}, true}, "cb02" + account + "0700'Account' faffffffffffffff 01");
    ExpectFrame(NetGuildChangeFlag{-5, "i", "b"}, "d502" + account + "0100'i' 0100'b'");

    KSGuildView guild;
    guild->Name("A");
    guild->GuildID(7);
    // After the guild count 1 comes the view: two fields, each a name and then its value without a
    // size. Name was set first, yet GuildID is written first, so the order of the setters doesn't
    // decide the order of the bytes.
    ExpectFrame(NetSearchGuildAck{-5, {guild}, ErrorCode::SUCCEED, {}},
                "c802 fbffffff 01000000 02000000 0700'GuildID' 0700000000000000 0400'Name' 0100'A' 00000000" +
                    NoUpdates);
    // One user view and the guild's own view. Only the users form a list, so their count comes
    // first, and the detail view follows with just its field count.
    KSGuildDetailView detail{{{}}, {}};
    detail.UsersView[0]->Trophy(9);
    detail.DetailView->ChestFinished(true);
    ExpectFrame(NetQueryGuildInfoAck{-5, detail, ErrorCode::SUCCEED, {}},
                "ca02 fbffffff 01000000 01000000 0600'Trophy' 09000000 01000000 0d00'ChestFinished' 01 00000000" +
                    NoUpdates);

    ExpectFrame(NetGuildChat{-5, EGuildChatOperation::Say, "{}"}, "cf02" + account + "01000000 0200'{}'");
    ExpectFrame(NetGuildDonate{-6, 1001, 2}, "db02 faffffffffffffff e903000000000000 02000000");
    ExpectFrame(NetGuildMatchInvite{4, EGameType::NonMatchGame}, "e602 04000000 09000000");
    ExpectFrame(NetGuildMatchInviteJoin{4, 8}, "e802 04000000 08000000");
    // Here fbffffff is the error code, as ERROR_UNAUTHORIZED is -5 too. The code comes first in
    // this answer, whereas the answers above put it behind the other data.
    ExpectFrame(NetGuildChatAck{ErrorCode::ERROR_UNAUTHORIZED, {"{}"}, 3, {}},
                "d002 fbffffff 01000000 0200'{}' 03000000" + NoUpdates);
    ExpectFrame(NetGuildDonateReceive{}, "dc02");
    // In this answer both -6 and 1001 take four bytes, unlike in NetGuildDonate, where they take
    // eight.
    ExpectFrame(NetGuildDonateReceiveAck{ErrorCode::SUCCEED, {{-6, "Bo", 1001, 2}}, {}},
                "dd02 00000000 01000000 faffffff 0200'Bo' e9030000 02000000" + NoUpdates);
}

TEST_F(SocialFrames, OfFriendsAndMail)
{
    Load({{"FriendListView", {}}, {"PlayerView", {}}});

    ExpectFrame(NetQueryFriends{FriendsQueryFilter::LINE, 30, 10}, "6102 02000000 1e000000 0a000000");
    // The {{}} is a list of one view with no field set: count 1, then field count 0. The next
    // 00000000 is the code.
    ExpectFrame(NetQueryFriendsAck{1, {{}}, ErrorCode::SUCCEED, {}},
                "6202 01000000 01000000 00000000 00000000" + NoUpdates);
    ExpectFrame(NetQueryFriendshipStatusAck{ErrorCode::SUCCEED, 1, 2, 3, 4},
                "7d02 00000000 01000000 02000000 03000000 04000000");
    ExpectFrame(NetGetPlayerDetailAck{ErrorCode::SUCCEED, {}, {}}, "ff00 00000000 00000000" + NoUpdates);
    ExpectFrame(NetInGameMsgAck{EInGameMsgType::Donate, "{}"}, "0801 02000000 0200'{}'");

    // The two counts take two bytes each: 500 is 0x1f4, written f401. The range in NetMailList is
    // just as narrow, though NetQueryFriends uses four bytes for the same 30 and 10.
    ExpectFrame(NetMailCountAck{ErrorCode::SUCCEED, -5, 3, 500}, "6802 00000000 fbffffffffffffff 0300 f401");
    ExpectFrame(NetMailList{-5, 30, 10, true}, "6902 fbffffffffffffff 1e00 0a00 01");
    // Inside the one mail, the attachments are a list again: count 1, the CoreID Gold 1, and the
    // amount 2. The mail's type, 04000000, follows the list.
    ExpectFrame(
        NetMailListAck{ErrorCode::SUCCEED, -5, {{{7, 8, "T", "M", {{{{"Gold", 1}, 2}}}, EMailType::EMT_GMTOOL}}}},
        "6a02 00000000 fbffffffffffffff 01000000 0700000000000000 08000000 0100'T' 0100'M'"
        "01000000 0400'Gold' 0100000000000000 02000000 04000000");
    ExpectFrame(NetMailReceiveAck{ErrorCode::SUCCEED, -5, {}, {}},
                "6c02 00000000 fbffffffffffffff 00000000" + NoUpdates);
}

TEST_F(SocialFrames, OfRecommendations)
{
    Load({{"RecommendView", {}}});

    ExpectFrame(NetRecommendInfoAck{ErrorCode::SUCCEED, 1, 2, 3, {}},
                "0101 00000000 01000000 02000000 03000000" + NoUpdates);
    ExpectFrame(NetRecommendSet{-6, "mail"}, "0201 faffffffffffffff 0400'mail'");
    ExpectFrame(NetRecommendsGetAck{ErrorCode::SUCCEED, {{}}, {}}, "0701 00000000 01000000 00000000" + NoUpdates);
    ExpectFrame(NetRecommendStatusQuery{{-6}}, "2802 01000000 faffffffffffffff");
    // The -6 is an eight-byte key, while the two values that belong to it take four bytes each, so
    // -1 is ffffffff.
    ExpectFrame(NetRecommendStatusQueryAck{ErrorCode::SUCCEED, {{-6, {5, -1}}}},
                "2902 00000000 01000000 faffffffffffffff 05000000 ffffffff");
}

TEST_F(SocialFrames, OfLeaderboards)
{
    ExpectFrame(NetLeaderboardGet{ELeaderboardType::Guild, ELeaderboardLocation::Local}, "ec00 65000000 01000000");
    // This answer has neither a code nor the closing lists. Within the row, -6 and 7 take eight
    // bytes and the other numbers four; the 9 after the row belongs to the board.
    ExpectFrame(NetLeaderboardGetAck{{60, {}, {{-6, "Bo", 2, 3, -1, 7, "A", "i", "b", 4, 50}}, 9}},
                "ed00 3c000000 00000000 01000000 faffffffffffffff 0200'Bo' 02000000 03000000 ffffffff 0700000000000000"
                "0100'A' 0100'i' 0100'b' 04000000 32000000 0900000000000000");
}

TEST_F(SocialFrames, OfLeagues)
{
    Load({{"LeagueView", {}}, {"LeaguePlayerView", {}}});

    ExpectFrame(NetLeagueCreate{"T", "d", "[]", 60, 1, 2, "p"},
                "d601 0100'T' 0100'd' 0200'[]' 3c000000 01000000 02000000 0100'p'");
    ExpectFrame(NetLeagueQuery{"T", 0}, "d801 0100'T' 00000000");
    ExpectFrame(NetLeagueQueryAck{{{}}, ErrorCode::SUCCEED, {}}, "d901 01000000 00000000 00000000" + NoUpdates);
    ExpectFrame(NetLeaguePlayerQuery{-1, 30, 10}, "da01 ffffffffffffffff 1e000000 0a000000");
    ExpectFrame(NetLeagueJoin{7, 1, "p"}, "dc01 0700000000000000 01000000 0100'p'");
    ExpectFrame(NetLeagueGetReward{true}, "de01 01");
    ExpectFrame(NetLeagueGetRewardAck{3, 500, 50, ErrorCode::SUCCEED, {}},
                "df01 03000000 f4010000 32000000 00000000" + NoUpdates);
    // The first member takes a single byte, 01 for Description. The members that aren't being
    // edited are written too, as empty texts and zeros.
    ExpectFrame(NetLeagueEditInfo{NetLeagueEditInfo::Description, "d", "", 0, 0, ""},
                "e001 01 0100'd' 0000 00000000 00000000 0000");
    // The code comes last here, and no lists follow it.
    ExpectFrame(NetLeagueQueryPrizeDetailAck{8, 500, 50, "{}", ErrorCode::SUCCEED},
                "e301 08000000 f4010000 32000000 0200'{}' 00000000");
}
