// Records of the player's progress: their helper methods.
#include "coreobjects/records/items.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"
#include "coreobjects/records/table_check.h"
#include "tests/coreobjects/tables.h"

#include <gtest/gtest.h>

namespace {

using namespace CoreObjects;

class Progress : public Tables
{
protected:
    // Rows of one category with the same single field set.
    template <class Record> void Load(const std::string& field, const std::map<std::int64_t, CoreValue>& rows)
    {
        std::map<std::int64_t, Fields> table;
        for (const auto& [serial, value] : rows)
            table[serial] = {{field, value}};
        // The Load of this class hides the one in Tables, so the base has to be named here.
        Tables::Load({{std::string(Record::Category), table}});
    }
};

using Serials = std::vector<std::int64_t>;

TEST_F(Progress, TheCampaignEndsAtItsLastStageOrAtACycle)
{
    const auto stage = [](std::int64_t serial) { return CoreIDs{{"Mission", serial}}; };
    // Stage 3 has no next one and ends the first chain. Stage 4 points to a record that doesn't
    // exist, so its chain is just itself. 5 and 6 point to each other and are listed once each.
    Load<Mission>("NextID",
                  {{1, stage(2)}, {2, stage(3)}, {3, CoreIDs()}, {4, stage(99)}, {5, stage(6)}, {6, stage(5)}});
    EXPECT_EQ(Chain<Mission>(1), (Serials{1, 2, 3}));
    EXPECT_EQ(Chain<Mission>(4), (Serials{4}));
    EXPECT_EQ(Chain<Mission>(5), (Serials{5, 6}));
}

TEST_F(Progress, SynthesisChainsEndInACard)
{
    // Only an id of another item continues the chain: "Card:1" names another category, "Item" has
    // no number, and item 4 names itself.
    Load<Item>("SynthesisTarget", {{1, "Item:2"}, {2, "Card:1"}, {3, ""}, {4, "Item:4"}, {5, "Item"}});
    EXPECT_EQ(Chain<Item>(1), (Serials{1, 2}));
    for (const std::int64_t last : {2, 3, 4, 5})
        EXPECT_EQ(Chain<Item>(last), (Serials{last}));
}

TEST_F(Progress, TheTableCheckReadsWholeIdsInTexts)
{
    // A text that can't be read as an id becomes the empty id, whose text form is ":0", so
    // "Item:two" is reported that way. The empty text of item 2 means no target and isn't
    // reported.
    Load<Item>("SynthesisTarget", {{1, "Item:2"}, {2, ""}, {3, "Card:9"}, {4, "Item:two"}});
    EXPECT_EQ(CheckTables(m_Store), (std::vector<std::string>{"Item:3 SynthesisTarget: there is no Card:9",
                                                              "Item:4 SynthesisTarget: there is no :0"}));
}

TEST_F(Progress, AnAchievementHasValuesForItsLevelsOnly)
{
    // Only Level2 is set, so level 1 reads 0, just like the numbers that are no level at all.
    Load<Achievement>("Level2", {{1, 40}});
    const Achievement* const achievement = m_Store.getCoreObject<Achievement>("Achievement", 1);
    EXPECT_EQ(achievement->TargetOf(2), 40);
    for (const int other : {-1, 0, 1, 6})
        EXPECT_EQ(achievement->TargetOf(other), 0) << other;
}

// Callers read the first entry without checking that there is one.
TEST_F(Progress, AnAccountWithoutAGuildFindsNone)
{
    Load<Guild>("Name", {});
    // This second load has to leave the guilds in place, as the last check needs both categories.
    Load<Account>("PlayerName", {});
    Account* const account = m_Store.getCoreObject<Account>("Account", -7);
    // An account without guilds gives the empty id as its first entry, and the store finds no
    // record for that. A list that holds just the empty id ends the same way.
    EXPECT_FALSE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
    account->BelongGuild({CoreID::Empty});
    EXPECT_FALSE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
    // Negative serials need no row: the store makes the record when it is asked for.
    account->BelongGuild({{"Guild", -3}});
    EXPECT_TRUE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
}

} // namespace
