// Update blocks of the server: parsed fully before anything changes, then merged into the store.
#include "coreobjects/multi_core_object_sync.h"

#include "coreobjects/records/player/player_entities.h"
#include "tests/coreobjects/image.h"
#include "tests/coreobjects/tables.h"

#include <gtest/gtest.h>

namespace {

using CoreObjects::ItemEntity;

// Whole records: one that isn't there, and an item that holds a count only. Fields: two of another item that nobody has
// asked for yet, one of them unknown to every schema, and one of a row that doesn't exist.
const std::string Block = Image(R"(
    02000000
      01
      00 0A00'ItemEntity' FFFFFFFFFFFFFFFF 2A00000000000000  01000000  0500'Count' 07000000
    02000000
      0A00'ItemEntity' FEFFFFFFFFFFFFFF  02000000  0500'Count' 04000000 0200'12'  0500'Shiny' 05000000 01
      0A00'ItemEntity' 0300000000000000  01000000  0500'Count' 01000000 01000000)");

class Updates : public Tables
{
protected:
    void SetUp() override { Load({{"ItemEntity", {}}}); }

    void Apply(std::string_view block)
    {
        ByteReader reader(block);
        MultiCoreObjectSync::Unpack(reader, m_Store).ApplySync(m_Store);
    }
    ItemEntity& Item(std::int64_t serial) { return Get<ItemEntity>(serial); }
};

TEST_F(Updates, WholeRecordsReplaceAndFieldsAreSet)
{
    ItemEntity& item = Item(-1);
    item.Template(5);

    Apply(Block);
    EXPECT_EQ(&Item(-1), &item);
    EXPECT_EQ(item.Count(), 7);
    EXPECT_EQ(item.Template(), 0) << "what a whole record lacks reads as the default again";
    EXPECT_EQ(item.baseID(), 42);
    EXPECT_EQ(Item(-2).Count(), 12);
    EXPECT_TRUE(Item(-2).getAttribute("Shiny").ToBoolean());
    EXPECT_FALSE(m_Store.getCoreObject("ItemEntity", 3));
}

TEST_F(Updates, ADamagedBlockIsRefusedWhole)
{
    for (std::size_t size = 0; size < Block.size(); ++size)
        ASSERT_ANY_THROW(Apply(Block.substr(0, size))) << size;
    EXPECT_ANY_THROW(Apply(std::string(Block.rbegin(), Block.rend())));

    const std::string start = "01000000 00 ", end = " FFFFFFFFFFFFFFFF 0000000000000000 ";
    for (const std::string& block : {
             start + "0300'Pet'" + end + "00000000 00000000",                           // no such category
             start + "0A00'ItemEntity'" + end + "01000000 0300'Age' 01000000 00000000", // or field
             start + "0A00'ItemEntity'" + end + "02000000 0500'Count' 01000000 0500'Count' 02000000 00000000", // twice
             std::string("FFFFFFFF 00000000"),
             std::string("00000000 FFFFFF7F"),
         })
        EXPECT_ANY_THROW(Apply(Image(block))) << block;
    EXPECT_EQ(Item(-1).Count(), 0);
}

TEST_F(Updates, TheServerPacksWhatTheClientReads)
{
    Item(-1).Count(7);
    Item(-1).Template(9);
    MultiCoreObjectSync block;
    block.Add(Item(-1));
    block.SyncList.push_back({{"ItemEntity", -2}, {{"Count", 3}}});
    ByteWriter writer;
    block.Pack(writer, m_Store);
    EXPECT_EQ(writer.Data(), Image(R"(
        01000000
          00 0A00'ItemEntity' FFFFFFFFFFFFFFFF 0000000000000000  02000000
             0500'Count' 07000000  0800'Template' 0900000000000000
        01000000
          0A00'ItemEntity' FEFFFFFFFFFFFFFF  01000000  0500'Count' 01000000 03000000)"));
}

} // namespace
