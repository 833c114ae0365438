// Record classes: what a declaration gives, and what a typed read returns.
#include "coreobjects/record_class.h"
#include "coreobjects/records/draw_tables.h"
#include "tests/coreobjects/tables.h"

#include <gtest/gtest.h>

namespace CoreObjects {

enum class EMood
{
    // Fields hold these numbers, not positions, so gaps and negative values are fine.
    Calm = 0,
    Angry = 4,
    Lost = -1
};

class TestPet : public CoreObject
{
    // The third argument of FIELD is the default, except for CoreIDs, where it is the category
    // that the ids refer to. The order of the lines is the order of the schema.
    RECORD(TestPet)
    FIELD(int, Age, 3)
    FIELD(std::int64_t, Chip)

    // A line without a field does no harm.
    FIELD(double, Weight, 1.5)
    FIELD(bool, Tame)
    FIELD(std::string, Name, "Rex")
    FIELD(EMood, Mood, EMood::Angry)
    FIELD(CoreIDs, Friends, "TestPet")
};

// The fixture asks for the class by the name of its category, so it has to be registered.
REGISTER_RECORDS(TestPet);

} // namespace CoreObjects

namespace {

using CoreObjects::EMood;
using CoreObjects::TestPet;

class Records : public Tables
{
protected:
    void SetUp() override
    {
        // A category without rows is enough, as the store makes record -1 on request, with the
        // defaults.
        Load({{"TestPet", {}}});
        m_Pet = m_Store.getCoreObject<TestPet>("TestPet", -1);
        // A fatal failure in SetUp keeps the test body from running, so tests can use m_Pet
        // unchecked.
        ASSERT_TRUE(m_Pet);
    }

    TestPet* m_Pet = nullptr;
};

TEST_F(Records, DeclaredFieldsComeWithTheirDefaultsAndTypes)
{
    EXPECT_EQ(m_Pet->Age(), 3);
    EXPECT_EQ(m_Pet->Chip(), 0);
    EXPECT_EQ(m_Pet->Weight(), 1.5);
    EXPECT_FALSE(m_Pet->Tame());
    EXPECT_EQ(m_Pet->Name(), "Rex");
    EXPECT_EQ(m_Pet->Mood(), EMood::Angry);
    EXPECT_TRUE(m_Pet->Friends().empty());

    std::string fields;
    for (const CoreSchemaElement& field : m_Pet->Schema().Elements())
        fields += field.Name + ' ' + std::to_string(static_cast<int>(field.Type)) + field.RefCategory + ", ";
    // Each entry is name, type number and referred category, so "8TestPet" is type 8 and TestPet.
    // Binary values start with the same type numbers, so changing one breaks existing data.
    EXPECT_EQ(fields, "Age 1, Chip 9, Weight 3, Tame 5, Name 4, Mood 2, Friends 8TestPet, ");
}

TEST_F(Records, WrittenFieldsReadBackByAccessorAndByName)
{
    m_Pet->Age(7);
    // Too large for 32 bits, so a narrowing on the way would show.
    m_Pet->Chip(1LL << 40);
    m_Pet->Mood(EMood::Lost);
    m_Pet->Friends({{"TestPet", -2}});
    EXPECT_EQ(m_Pet->Age(), 7);
    EXPECT_EQ(m_Pet->getAttribute("Chip").ToInt64(), 1LL << 40);
    EXPECT_EQ(m_Pet->Mood(), EMood::Lost);
    EXPECT_EQ(m_Pet->Friends().First().CombinedID(), "TestPet:-2");
    // An index past the end gives the empty id.
    EXPECT_EQ(m_Pet->Friends()[5], CoreID::Empty);
}

TEST_F(Records, AValueOfAnotherTypeConvertsAndAnUnknownEnumerationNumberStays)
{
    m_Pet->setAttribute("Age", "12");
    // 77 is no EMood, but it is kept and doesn't turn into the default.
    m_Pet->setAttribute("Mood", 77);
    m_Pet->setAttribute("Name", 0.1);
    EXPECT_EQ(m_Pet->Age(), 12);
    EXPECT_EQ(static_cast<int>(m_Pet->Mood()), 77);
    EXPECT_EQ(m_Pet->Name(), "0.1");
}

TEST_F(Records, ANullThatTheServerSetHidesTheDefault)
{
    // A field that was never set reads 3, while one set to null counts as set and reads 0.
    m_Pet->setAttribute("Age", CoreValue::Null);
    EXPECT_EQ(m_Pet->Age(), 0);
}

// Views of other players know their fields by name, but read 0 where the server sent nothing.
TEST_F(Records, ARecordOutsideTheStoreHasNoDefaults)
{
    const std::unique_ptr<CoreObject> view = m_Store.createProxy("TestPet");
    // The view owns the record, and pet only points into it.
    TestPet* const pet = dynamic_cast<TestPet*>(view.get());
    ASSERT_TRUE(pet);
    pet->setAttribute("Name", "Bello");
    EXPECT_EQ(pet->Name(), "Bello");
    EXPECT_EQ(pet->Age(), 0);
    EXPECT_EQ(pet->ID(), CoreID::Empty);
}

TEST(DrawTables, EachCategoryIsAClassOfItsOwn)
{
    CoreObjectManager store;
    const auto boss = store.createProxy("GashaponBoss");
    // The category is a template argument, so the two are unrelated types and the cast to the
    // other one gives null.
    EXPECT_TRUE(dynamic_cast<CoreObjects::DrawTable<"GashaponBoss">*>(boss.get()));
    EXPECT_FALSE(dynamic_cast<CoreObjects::DrawTable<"GashaponEvent">*>(boss.get()));
}

} // namespace
