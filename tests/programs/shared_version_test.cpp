#include "base/files.h"
#include "tests/base/temporary_folder.h"
#include "tests/programs/run_program.h"

#include <gtest/gtest.h>

// The build's script, on two files in place of the sources.
TEST(SharedVersion, FollowsWhatAGameAndItsServerMustAgreeOn)
{
    const std::string record = "FIELD(int, Cost) // in gold", spinner = R"(type.Field("Speed", &Spinner::m_Speed);)";
    const auto version = [](const std::string& shared, const std::string& screen) {
        const TemporaryFolder folder;
        Files::Write(folder.Path() / "src/coreobjects/card.h", shared);
        Files::Write(folder.Path() / "src/lobby/spinner.h", screen);
        const ProgramRun run = RunCommand(Format("cmake -D SOURCE={0}/src -D OUTPUT={0}/version.cpp -P {1}",
                                                 Quoted(folder.Path()), Quoted(TOOLS "/../cmake/SharedVersion.cmake")));
        EXPECT_EQ(run.Output, "");
        return Files::Read(folder.Path() / "version.cpp").value();
    };
    const std::string first = version(record, spinner);
    EXPECT_EQ(version("FIELD(int,\n      Cost) // in stones", spinner + "\nvoid Turn();"), first);
    EXPECT_NE(version("FIELD(int, Price)", spinner), first);
    EXPECT_NE(version(record, R"(type.Field("Speed", &Wheel::m_Speed);)"), first);
    EXPECT_NE(version(record, spinner + "WLLocalization::Get(1600000000)"), first);
    EXPECT_NE(version(record, spinner + "GUIDE_TRIGGER(GuideTriggerMapIsIdle, (), IsMapIdle);"), first);
    EXPECT_NE(version(record, spinner + R"(EnumNames Names(Way) { return {"Up", "Down"}; })"), first);
}
