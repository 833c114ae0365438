// The chat's JSON, and the rules of ranks, settings and card donations.
#include "datacenters/guilds/guild_donations.h"
#include "datacenters/guilds/guild_ranks.h"
#include "datacenters/guilds/guild_settings.h"
#include "tests/datacenters/game.h"

#include <gtest/gtest.h>

namespace {

using namespace KSGuildChatCenter;

// The cards' rarities and the numbers in these tables decide the results of the donation tests
// below, so a change here moves their limits.
struct Guilds : Game
{
    Guilds()
    {
        // Rarity counts from 1 and picks a place in a list such as "3,1,1". These lists have three
        // places, so card 40 with rarity 4 lies beyond their end.
        Load({{"Account", {}},
              {"CardEntity", {}},
              {"Card", {{10, {{"Rarity", 1}}}, {30, {{"Rarity", 3}}}, {40, {{"Rarity", 4}}}}},
              {"ArenaConfig",
               {{1, {{"Arena", 1}, {"Donate", "3,1,1"}, {"DonateRequest", "12,0,1"}, {"DonateMax", 4}}}}}});
        // By the results below, -1 sets no weekday and 0 means Sunday. Rarity 1 takes the first
        // place and rarity 3 the third.
        Load({{"GameConfig", {}}}, {{"GuildDonateRequestLimit", "-1,-1,0"}, {"GuildDonateScore", "1,5,20,100"}});
    }
};

// What ToStructure() reads, written again.
std::string ReadAndWritten(const std::string& text)
{
    // An entry that ToStructure() drops leaves the vector empty. Returning "" then makes the
    // comparison fail without reading entries[0].
    const std::vector<CGuildChatBase> entries = ToStructure({text});
    return entries.size() == 1 ? ToJsonString(entries[0]) : "";
}

TEST_F(Guilds, EveryKindOfChatEntryIsReadAndWrittenInTheSameFormat)
{
    // The texts are compared character by character, so the order of keys, the escaping and the
    // omission of absent fields all count. Markup, placeholders and emoji must come through
    // unchanged.
    for (const std::string text : {
             R"({"T":0,"D":5,"ST":1,"S":1500430003,"A":["Ann"]})",
             R"({"T":1,"D":5,"A":-7,"N":"Ann","M":"<color=red>{0} مرحبا 日本 🚀","RO":1})",
             R"({"T":2,"D":5,"A":-7,"N":"Ann","C":10,"NB":3,"NM":12,"RD":{"-9":1,"-8":2}})",
             R"({"T":3,"D":5,"A":-7,"N":"Ann"})",
             R"({"T":4,"D":5,"RI":-7,"GT":4,"MB":{"-7":{"N":"Ann","RE":2,"CS":[10,30]}}})",
             R"({"T":5,"D":5,"MI":-3,"GT":9,"SD":4,"MB":[[{"N":"Ann","GN":"G","GI":"GF_1","GB":"GB_1","A":-7}],[]]})",
             R"({"T":6,"D":5,"MI":-3,"GT":9,"SD":4,"ST":0})",
             R"({"T":6,"D":5,"MI":-3,"GT":9,"SD":4,"ST":1,"A":-7,"N":"Ann"})",
         })
        EXPECT_EQ(ReadAndWritten(text), text);

    CoreObjects::Account& player = SignIn();
    player.PlayerName("Ann");
    player.GuildIdentity(CoreObjects::EGuildIdentity::Leader);
    // A message that is being sent has no date yet. Its quotes are escaped, and the sender's rank
    // of Leader is written as the number in RO.
    EXPECT_EQ(ToJsonString(player, "\"Hi\""), R"({"T":1,"A":-7,"N":"Ann","M":"\"Hi\"","RO":1})");
}

TEST_F(Guilds, AMalformedChatEntryLosesOnlyItself)
{
    // Five of the seven texts are dropped, but the log has four lines: one of them is passed over
    // in silence.
    const std::vector<CGuildChatBase> entries = ToStructure({
        R"({"T":3,"D":1,"A":-7,"N":"first"})",
        R"({"T":9,"D":2})", // Of a later version.
        R"({"T":3,"D":3,"N":"no account"})",
        R"({"T":3,"D":4,"A":1.5,"N":"not whole"})",
        R"({"T":2,"D":5,"A":-7,"N":"","C":1,"NB":0,"NM":1,"RD":{"x":1}})",
        "[",
        R"({"T":3,"D":7,"A":-7,"N":"last"})",
    });
    // Stops the test here on a wrong count, since entries[1] is read next.
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[1].Date, 7);
    EXPECT_EQ(entries[1].As<CGuildRequest>()->Name, "last");
    const std::string log = TakeLog();
    EXPECT_EQ(std::ranges::count(log, '\n'), 4) << log;
}

// A promotion is refused if the new rank would equal the actor's own. A CoLeader can't raise an
// Officer, for example, and a Leader can't make a second Leader. Demoting a Trainee gives nothing
// because no lower rank is left.
TEST_F(Guilds, NobodyChangesAnEqualOrHigherRank)
{
    using enum CoreObjects::EGuildIdentity;
    const auto none = std::optional<CoreObjects::EGuildIdentity>();
    EXPECT_EQ(GuildRanks::Promoted(Leader, Trainee), Officer);
    EXPECT_EQ(GuildRanks::Promoted(Leader, Officer), CoLeader);
    EXPECT_EQ(GuildRanks::Promoted(Leader, CoLeader), none);
    EXPECT_EQ(GuildRanks::Promoted(CoLeader, Officer), none);
    EXPECT_EQ(GuildRanks::Promoted(Officer, Trainee), none);
    EXPECT_EQ(GuildRanks::Demoted(Leader, CoLeader), Officer);
    EXPECT_EQ(GuildRanks::Demoted(CoLeader, CoLeader), none);
    EXPECT_EQ(GuildRanks::Demoted(Leader, Trainee), none);
    EXPECT_TRUE(GuildRanks::CanKick(Officer, Trainee));
    EXPECT_FALSE(GuildRanks::CanKick(Officer, Officer));
    EXPECT_FALSE(GuildRanks::CanKick(Trainee, Trainee));
    EXPECT_FALSE(GuildRanks::CanKick(NonGuildMem, Trainee));
}

TEST_F(Guilds, ASettingIsOneThatTheWindowOffers)
{
    using namespace GuildSettings;
    // Length is counted in characters, not bytes: three characters pass, while two are too short
    // although they take six bytes in UTF-8.
    EXPECT_TRUE(IsName("星の旅"));
    EXPECT_FALSE(IsName("星の"));
    // Five characters long, but one without the spaces around it.
    EXPECT_FALSE(IsName("  a  "));
    EXPECT_FALSE(IsName("a\nb"));
    EXPECT_FALSE(IsName("abc\u202e"));
    // Characters that show nothing don't count as a name, nor do they help a short one to reach
    // the minimum.
    for (const char* const invisible : {"\u200b\u200b\u200b", "ab\u200b", "\u3164\u3164\u3164", "\u115f \uffa0"})
        EXPECT_FALSE(IsName(invisible)) << invisible;
    // Joined emoji, flags and letters with several marks are ordinary text in many languages, so
    // the limit on marks must let them pass.
    for (const char* const text :
         {"<b>{0} مرحبا 👩‍🚀", "🇩🇪 ❤️", "Tie\u0302\u0301ng Vie\u0323\u0302t", "שִׁ֤יר", "ที่นี่"})
        EXPECT_TRUE(IsLine(text)) << text;
    // Five accents on one letter are too many, and the zero-width joiner among them doesn't start
    // a new count.
    EXPECT_FALSE(IsLine("a\u0301\u0301\u0301\u200d\u0301\u0301"));
    EXPECT_FALSE(IsLine("a\n\n\nb"));
    EXPECT_TRUE(IsDescription("a\nb"));
    EXPECT_TRUE(IsEmblem("GB_1", "GF_16"));
    // The number must be written plainly and be in range, so a leading zero or a space is refused
    // as well as 0 and 9.
    for (const char* const background : {"", "GB_0", "GB_9", "GB_01", "GB_ 1", "GF_1"})
        EXPECT_FALSE(IsEmblem(background, "GF_1")) << background;
    EXPECT_TRUE(IsTrophyMin(4000));
    EXPECT_FALSE(IsTrophyMin(4500));
    EXPECT_FALSE(IsTrophyMin(499));
}

TEST_F(Guilds, CardsAreAskedForByWeekdayRarityAndArena)
{
    CoreObjects::Account& player = SignIn();
    const std::int64_t sunday = Utc("2026-03-01 12:00"), monday = Utc("2026-03-02 12:00");
    const auto canRequest = [&](int card, std::int64_t now) {
        // The card's entity gets the negated row as its serial, so card 10 is the entity -10.
        return GuildDonations::CanRequest(player, Own<CoreObjects::CardEntity>(-card, card), now);
    };
    EXPECT_TRUE(canRequest(10, monday));
    EXPECT_FALSE(canRequest(30, monday));
    EXPECT_TRUE(canRequest(30, sunday));
    EXPECT_FALSE(canRequest(40, sunday));
    // The third place, that of rarity 3, now holds this Sunday's time, which rules out a second
    // request at that moment.
    player.GuildDonateRequestLimit("0,0," + std::to_string(sunday));
    EXPECT_FALSE(canRequest(30, sunday));
}

TEST_F(Guilds, ADonationIsLimitedByCopiesScoreAndRequest)
{
    using enum GuildDonations::Obstacle;
    CoreObjects::Account& donor = SignIn();
    // The request is another player's, since SignIn() gives the donor the serial -7. It still has
    // room for 12 cards.
    CGuildChatDonate request{.AccID = -8, .CardID = 10, .NumberMax = 12};
    const auto check = [&](int count) { return GuildDonations::CheckDonate(donor, request, count, m_Now); };
    EXPECT_EQ(check(1), CardNotFound);
    auto& copies = Own<CoreObjects::CardEntity>(-20, 10, 0);
    donor.CardBackpack({copies.ID()});
    EXPECT_EQ(check(1), NotEnoughCopies);
    copies.Count(9);
    EXPECT_EQ(check(3), None);
    // Nine copies and a request for 12 would allow four, so what refuses them is the donor's own
    // limit of 3 for one request.
    EXPECT_EQ(check(4), RequestMaxReached);
    // The record is kept by donor. One card given before and three more make 4, again above 3.
    request.Record[-7] = 1;
    EXPECT_EQ(check(3), RequestMaxReached);
    // Two cards keep the donor's total at 1 + 2 = 3, so the score alone can refuse them: 3 + 2 × 1
    // = 5 is above DonateMax, which is 4.
    donor.GuildDonateScore(3);
    // The score counts while the refresh lies ahead, here by one second. The time of 1,800,000,000
    // still fits an int.
    donor.GuildDonateRefresh(static_cast<int>(m_Now) + 1);
    EXPECT_EQ(check(2), ScoreReached);
    donor.GuildDonateRefresh(static_cast<int>(m_Now)); // The day is over.
    EXPECT_EQ(check(2), None);
    request.AccID = -7;
    EXPECT_EQ(check(1), OwnRequest);
}

} // namespace
