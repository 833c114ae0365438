// The data sheet: loading a binary image, loading a later one over it, and that a corrupt one changes nothing.
#include "base/log.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/records/player/player_entities.h"
#include "tests/coreobjects/image.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

// "Pet" with a name and friends, and two rows; "ItemEntity", a category of the player's state, without rows.
const std::string Sheet = Image(R"(
    02000000
    0300'Pet'        00000000 00000000  01000000 0400'Tame'  00000000
      02000000
        0400'Name'     04000000 00000000 0000       00000000 00000000 00000000000000 00000000 07000000
                       04000000 0300'Rex'  01000000 0400'Unit' 01000000 05000000
        0700'Friends'  08000000 08000000 0300'Pet'  00000000 00000000 00000000000000 00000000 08000000
                       08000000 00000000   00000000
      02000000
        0300'Pet' 0500000000000000  02000000  0400'Name' 0300'Tom'  0700'Friends' 02000000
                                                         0000 0600000000000000  0400'Bird' 0100000000000000
        0300'Pet' 0600000000000000  02000000  0400'Name' 0000       0700'Friends' 00000000
    0A00'ItemEntity' 01000000 00000000  00000000  00000000
      02000000
        0500'Count'    01000000 00000000 0000       00000000 00000000 00000000000000 00000000 00000000
                       01000000 03000000   00000000
        0800'Template' 09000000 00000000 0000       00000000 00000000 00000000000000 00000000 01000000
                       09000000 0000000000000000   00000000
      00000000)");

// Another "Pet": Tom is gone, Rita is new, and so is the field "Age".
const std::string LaterSheet = Image(R"(
    01000000
    0300'Pet'        00000000 00000000  00000000  00000000
      03000000
        0400'Name'     04000000 00000000 0000       00000000 00000000 00000000000000 00000000 07000000
                       04000000 0300'Bob'  00000000
        0700'Friends'  08000000 08000000 0300'Pet'  00000000 00000000 00000000000000 00000000 08000000
                       08000000 00000000   00000000
        0300'Age'      01000000 00000000 0000       00000000 00000000 00000000000000 00000000 09000000
                       01000000 02000000   00000000
      02000000
        0300'Pet' 0700000000000000  03000000  0400'Name' 0400'Rita' 0700'Friends' 00000000 0300'Age' 01000000
        0300'Pet' 0600000000000000  03000000  0300'Age' 04000000 0400'Name' 0300'Max' 0700'Friends' 00000000)");

// Gives the id, the name, the friends and the age, separated by spaces. A field that is empty or
// unknown adds nothing but its space, which is why the expected texts have double and trailing
// spaces.
std::string Describe(const CoreObject& pet)
{
    std::string text = pet.ID().CombinedID() + " " + pet.getAttribute("Name").ToString();
    for (const CoreID& id : pet.getAttribute("Friends").ToCoreIDs())
        text += " " + id.CombinedID();
    return text + " " + pet.getAttribute("Age").ToString();
}

// Describes the listed rows in the order of the store, so one comparison covers contents, order
// and number.
std::string Pets(const CoreObjectManager& store)
{
    std::string text;
    for (const CoreObject* pet : store.getStaticCoreObjects<CoreObject>("Pet"))
        text += Describe(*pet) + "; ";
    return text;
}

// Collects the log's messages while a test runs, to show them when a load fails unexpectedly or to
// look for the reason of a refusal.
class Quiet : public testing::Test
{
    Log::Listening m_Listening{[this](Log::Level, std::string_view message) { m_Log += message; }};

protected:
    std::string m_Log;
};

using DataSheetTest = Quiet;

TEST_F(DataSheetTest, TheFirstOneFillsTheStore)
{
    CoreObjectManager store;
    // An empty store answers with null even for a negative id, which creates a record in a
    // category of the player's state.
    EXPECT_FALSE(store.getCoreObject("Pet", -1));

    // The image knows its own length through its counts, so bytes after its end are ignored.
    ASSERT_TRUE(store.loadBinary(Sheet + "whatever follows")) << m_Log;
    // Tom's first friend has no category in the image and takes that of the field, Pet. The second
    // brings its own, Bird. The other pet has neither name nor friends, and "Age" doesn't exist
    // yet.
    EXPECT_EQ(Pets(store), "Pet:5 Tom Pet:6 Bird:1 ; Pet:6  ; ");
    // The default record has the serial 0 and the field's default name, which no row has to
    // repeat.
    EXPECT_EQ(Describe(*store.getDefaultCoreObject("Pet")), "Pet:0 Rex ");
    EXPECT_EQ(store.getSchema("Pet")->getElement("Name")->AppInfo.at("Unit").ToInt32(), 5);
    EXPECT_FALSE(store.getCoreObject("Pet", 7));
    // An unknown category isn't created by asking for it.
    EXPECT_FALSE(store.getCoreObject("Bird", -1));

    // The player's state is created on first lookup, as its registered class.
    const CoreObjects::ItemEntity* const item = store.getCoreObject<CoreObjects::ItemEntity>("ItemEntity", -9);
    ASSERT_TRUE(item);
    // The new record begins with the defaults of the schema, here 3 for "Count".
    EXPECT_EQ(item->Count(), 3);
    // The second lookup finds the record that the first one made.
    EXPECT_EQ(store.getCoreObject("ItemEntity", -9), item);
    // Asking for another class than the record has gives null, not a wrong cast.
    EXPECT_FALSE(store.getCoreObject<CoreObjects::LureEntity>("ItemEntity", -9));

    store.unload();
    EXPECT_FALSE(store.loaded());
    EXPECT_FALSE(store.getCoreObject("Pet", 5));
}

TEST_F(DataSheetTest, ALaterOneIsMergedAndRecordsKeepTheirIdentity)
{
    // Meant for the last load of this test, which offers two fields for "Pet" where the store has
    // three.
    ExpectError("another number of fields");
    CoreObjectManager store;
    ASSERT_TRUE(store.loadBinary(Sheet));
    const CoreObject* const tom = store.getCoreObject("Pet", 5);
    const CoreObject* const max = store.getCoreObject("Pet", 6);

    ASSERT_TRUE(store.loadBinary(LaterSheet)) << m_Log;
    // The order is that of the later sheet. Its row for Max lists "Age" first, as values are
    // matched to fields by name and not by position.
    EXPECT_EQ(Pets(store), "Pet:7 Rita 1; Pet:6 Max 4; ");
    // The record was updated in place, so code that holds a pointer to it sees the new name
    // instead of a stale object.
    EXPECT_EQ(store.getCoreObject("Pet", 6), max);
    // A row that is no longer listed can still be looked up. The new field reads as its default there.
    EXPECT_EQ(store.getCoreObject("Pet", 5), tom);
    // Tom keeps his old values, and his age is 2, the default that the later sheet gives the
    // field.
    EXPECT_EQ(Describe(*tom), "Pet:5 Tom Pet:6 Bird:1 2");
    // A category that the later sheet doesn't mention stays.
    EXPECT_TRUE(store.getSchema("ItemEntity"));

    // It may not drop a field that the store knows.
    EXPECT_FALSE(store.loadBinary(Sheet));
}

TEST_F(DataSheetTest, WritingGivesTheBytesThatWereRead)
{
    std::string expected = Sheet;
    // Two friends, an empty category and the first byte of the serial 6; together they occur at
    // the place in Tom's row that has to change.
    const std::string friends = Image("02000000 0000 06"); // the category that this id lacks is written out
    // Replaces 7 bytes by 10: the length of the name becomes 3 and the name itself follows.
    expected.replace(expected.find(friends), friends.size(), Image("02000000 0300'Pet' 06"));
    EXPECT_EQ(DataSheet::Read(Sheet).Write(), expected);
}

// Truncated anywhere, or with any four bytes replaced by an absurd count, an image is rejected or loaded, never half
// loaded.
TEST_F(DataSheetTest, ACorruptOneChangesNothing)
{
    ExpectError("The data sheet can't be loaded");
    CoreObjectManager loaded;
    ASSERT_TRUE(loaded.loadBinary(Sheet));
    const std::string before = Pets(loaded);

    // Each shorter length is tried, from the empty image to the one that lacks only its last byte.
    // An empty store must stay without a schema, and a filled one must keep its rows.
    for (std::size_t size = 0; size < LaterSheet.size(); ++size) {
        CoreObjectManager empty;
        ASSERT_FALSE(empty.loadBinary(LaterSheet.substr(0, size))) << size;
        ASSERT_FALSE(empty.getSchema("Pet")) << size;
        ASSERT_FALSE(loaded.loadBinary(LaterSheet.substr(0, size))) << size;
        ASSERT_EQ(Pets(loaded), before) << size;
    }
    // Little-endian: the first is -1 as a signed number and the largest as an unsigned one, the
    // second is 2147483647. Neither holds a zero byte, at which the view would end.
    for (const std::string_view count : {"\xFF\xFF\xFF\xFF", "\xFF\xFF\xFF\x7F"}) {
        for (std::size_t at = 0; at + 4 <= LaterSheet.size(); ++at) {
            std::string image = LaterSheet;
            image.replace(at, 4, count);
            // A new store for each image, because one that loads successfully changes the rows.
            CoreObjectManager store;
            ASSERT_TRUE(store.loadBinary(Sheet));
            // Four bytes within a name or a value can be replaced and still give a valid image, so
            // success is allowed. Only after a refusal must the rows be as before.
            if (!store.loadBinary(image)) {
                ASSERT_EQ(Pets(store), before) << at;
            }
        }
    }
    // The whole image backwards; what counts is that the rows survive it.
    loaded.loadBinary(std::string(LaterSheet.rbegin(), LaterSheet.rend()));
    EXPECT_EQ(Pets(loaded), before);
}

TEST_F(DataSheetTest, ContradictionsAreRefused)
{
    ExpectError("The data sheet can't be loaded");
    // A category "Pet" with the single integer field "Age", up to but without the number of its
    // rows. An image is the number of categories, then this, the number of rows and the rows.
    const std::string head = "0300'Pet' 00000000 00000000 00000000 00000000 01000000"
                             "0300'Age' 01000000 00000000 0000 0000000000000000 00000000000000 00000000 00000000"
                             "01000000 00000000 00000000";
    // The row 1, whose one value sets "Age" to 4.
    const std::string row = "0300'Pet' 0100000000000000 01000000 0300'Age' 04000000";
    // Clears the log first, so that a message from an earlier fault can't satisfy a later one, and
    // loads into a store of its own.
    const auto load = [this](const std::string& notation) {
        m_Log.clear();
        return CoreObjectManager().loadBinary(Image(notation));
    };
    // The sound image must load, or the refusals below could have another cause than the fault
    // they are meant for.
    EXPECT_TRUE(load("01000000" + head + "01000000" + row)) << m_Log;

    // Each image departs from the sound one in a single point, paired with a part of the message
    // that it must cause. In the last, the number of rows is absurd and no row follows.
    const std::pair<std::string, std::string> faults[] = {
        {"01000000" + head + "02000000" + row + row, "Pet has the row 1 twice"},
        {"02000000" + head + "00000000" + head + "00000000", "category Pet comes twice"},
        {"01000000" + head + "01000000 0300'Cat' 0100000000000000 01000000 0300'Age' 04000000", "another category"},
        {"01000000" + head + "01000000 0300'Pet' 0100000000000000 01000000 0300'Agx' 04000000", "Agx"},
        {"01000000" + head + "01000000 0300'Pet' 0100000000000000 00000000", "number of fields"},
        {"01000000" + head + "FFFFFFFF", "ends too early"},
    };
    for (const auto& [notation, message] : faults) {
        EXPECT_FALSE(load(notation)) << message;
        // Being refused isn't enough: the reason has to be the expected one.
        EXPECT_NE(m_Log.find(message), m_Log.npos) << m_Log;
    }
}

} // namespace
