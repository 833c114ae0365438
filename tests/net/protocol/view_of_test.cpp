/*
 * Reads views straight from bytes, using a small record class made for the purpose. It covers
 * fields that were sent, fields that weren't, and views that can't be read. The reader gets the
 * fixture's store, because the table of the class has to be loaded there first.
 */
#include "net/protocol/view_of.h"

#include "tests/coreobjects/tables.h"
#include "tests/net/protocol/frames.h"

namespace {

class SampleView : public CoreObject
{
    RECORD(SampleView)
    FIELD(double, Share)
    FIELD(CoreIDs, Guild, "Guild")
    FIELD(int, Level, 5)
};
REGISTER_RECORDS(SampleView);

using Views = Tables;

} // namespace

TEST_F(Views, HoldOnlyWhatWasSent)
{
    Load({{"SampleView", {}}});
    // Share arrives as a four-byte float, 1.5 being 0x3fc00000, although the field is a double.
    // The first Guild entry has an empty name and gets the one from the field's declaration. The
    // ffffffff is a second view, whose count of -1 means no fields.
    const std::string bytes = Bytes("02000000 0500'Share' 0000c03f"
                                    "0500'Guild' 02000000 0000 0700000000000000 0400'Team' 0800000000000000"
                                    "ffffffff");
    MessageReader reader(bytes, m_Store);
    const auto view = reader.Read<ViewOf<SampleView>>();
    EXPECT_EQ(view->Share(), 1.5);
    EXPECT_EQ(view->Guild(), (CoreIDs{{"Guild", 7}, {"Team", 8}}));
    EXPECT_EQ(view->Level(), 0) << "Not the default.";

    const auto next = reader.Read<ViewOf<SampleView>>();
    EXPECT_EQ(next->Share(), 0);
    EXPECT_EQ(reader.Left(), 0u);
}

TEST_F(Views, FailTheirMessageWhenTheyCantBeRead)
{
    // Rank isn't a field of SampleView, and a value carries no size, so it can't be skipped. The
    // first read also lacks the table.
    const std::string bytes = Bytes("01000000 0400'Rank' 05000000");
    EXPECT_THROW(MessageReader(bytes, m_Store).Read<ViewOf<SampleView>>(), std::runtime_error);
    Load({{"SampleView", {}}});
    EXPECT_THROW(MessageReader(bytes, m_Store).Read<ViewOf<SampleView>>(), std::runtime_error);
}
