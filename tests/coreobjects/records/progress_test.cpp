// Records of the player's progress: what they tell beyond their plain fields.
#include "coreobjects/data_sheet.h"
#include "coreobjects/links.h"
#include "coreobjects/records/account.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/table_check.h"

#include <gtest/gtest.h>

namespace {

using namespace CoreObjects;

class Progress : public testing::Test
{
protected:
    // Rows of one category with the same single field set.
    template <class Record>
    void Load(std::string_view field, const std::vector<std::pair<std::int64_t, CoreValue>>& rows)
    {
        DataSheet::Section section{RecordClass::Of(Record::Category).Declared, {}};
        for (const auto& [serial, value] : rows) {
            DataSheet::Row& row = section.Rows.emplace_back();
            row.Serial = serial;
            row.Values.Set(section.Schema, field, value);
        }
        DataSheet sheet;
        sheet.Sections.push_back(std::move(section));
        ASSERT_TRUE(m_Store.loadBinary(sheet.Write()));
    }

    template <class Record> std::vector<std::int64_t> Chain(std::int64_t first)
    {
        std::vector<std::int64_t> serials;
        for (const Record* const record : FollowLinks(*m_Store.getCoreObject<Record>(Record::Category, first), m_Store))
            serials.push_back(record->SerialNumber());
        return serials;
    }

    CoreObjectManager m_Store;
};

using Serials = std::vector<std::int64_t>;

TEST_F(Progress, TheCampaignEndsWhereNoStageFollowsOrOneComesAgain)
{
    const auto stage = [](std::int64_t serial) { return CoreIDs{{"Mission", serial}}; };
    Load<Mission>("NextID",
                  {{1, stage(2)}, {2, stage(3)}, {3, CoreIDs()}, {4, stage(99)}, {5, stage(6)}, {6, stage(5)}});
    EXPECT_EQ(Chain<Mission>(1), (Serials{1, 2, 3}));
    EXPECT_EQ(Chain<Mission>(4), (Serials{4}));
    EXPECT_EQ(Chain<Mission>(5), (Serials{5, 6}));
}

TEST_F(Progress, ItemsAreMadeIntoItemsUntilACardComesOut)
{
    Load<Item>("SynthesisTarget", {{1, "Item:2"}, {2, "Card:1"}, {3, ""}, {4, "Item:4"}, {5, "Item"}});
    EXPECT_EQ(Chain<Item>(1), (Serials{1, 2}));
    for (const std::int64_t last : {2, 3, 4, 5})
        EXPECT_EQ(Chain<Item>(last), (Serials{last}));
}

TEST_F(Progress, TheTableCheckReadsWholeIdsInTexts)
{
    Load<Item>("SynthesisTarget", {{1, "Item:2"}, {2, ""}, {3, "Card:9"}, {4, "Item:two"}});
    EXPECT_EQ(CheckTables(m_Store), (std::vector<std::string>{"Item:3 SynthesisTarget: there is no Card:9",
                                                              "Item:4 SynthesisTarget: there is no :0"}));
}

TEST_F(Progress, AnAchievementHasValuesForItsLevelsOnly)
{
    Load<Achievement>("Level2", {{1, 40}});
    const Achievement* const achievement = m_Store.getCoreObject<Achievement>("Achievement", 1);
    EXPECT_EQ(achievement->TargetOf(2), 40);
    for (const int other : {-1, 0, 1, 6})
        EXPECT_EQ(achievement->TargetOf(other), 0) << other;
}

// Readers look the first entry up without asking whether there is one.
TEST_F(Progress, AnAccountWithoutAGuildFindsNone)
{
    Load<Guild>("Name", {});
    Load<Account>("PlayerName", {});
    Account* const account = m_Store.getCoreObject<Account>("Account", -7);
    EXPECT_FALSE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
    account->BelongGuild({CoreID::Empty});
    EXPECT_FALSE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
    account->BelongGuild({{"Guild", -3}});
    EXPECT_TRUE(m_Store.getCoreObject<Guild>(account->BelongGuild().First()));
}

} // namespace
