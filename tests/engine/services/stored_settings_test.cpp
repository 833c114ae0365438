#include "engine/services/stored_settings.h"

#include "engine/core/world.h"
#include "tests/base/temporary_folder.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace std::string_literals;

namespace {

class StoredSettingsTest : public testing::Test
{
protected:
    void SetUp() override { Restart(); }
    void TearDown() override { StoredSettings::Open({}); }

    // As after a crash: what wasn't written is gone.
    void Restart() { StoredSettings::Open(m_Folder.Path()); }

    void SaveInFrame()
    {
        StoredSettings::Save();
        m_World.Frame();
    }

    TemporaryFolder m_Folder;
    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(StoredSettingsTest, ValuesOfEachKindComeBack)
{
    StoredSettings::SetInt("CacheGold", 9'000'000'000);
    StoredSettings::SetFloat("Volume", 0.3f);
    StoredSettings::SetBool("EnableAR", true);
    StoredSettings::SetText("Player", "Zoë \"星\"\n");
    StoredSettings::SetText("Gone", "x");
    StoredSettings::Delete("Gone");
    SaveInFrame();
    Restart();

    EXPECT_EQ(StoredSettings::Int("CacheGold"), 9'000'000'000);
    EXPECT_EQ(StoredSettings::Float("Volume"), 0.3f);
    EXPECT_TRUE(StoredSettings::Bool("EnableAR"));
    EXPECT_EQ(StoredSettings::Text("Player"), "Zoë \"星\"\n");
    EXPECT_FALSE(StoredSettings::Has("Gone"));

    // A value of another type reads as missing.
    EXPECT_EQ(StoredSettings::Int("Player", 7), 7);
    EXPECT_EQ(StoredSettings::Text("CacheGold", "none"), "none");
}

TEST_F(StoredSettingsTest, ACrashLosesOnlyWhatWasNotSaved)
{
    StoredSettings::SetInt("Level", 1);
    SaveInFrame();
    StoredSettings::SetInt("Level", 2);
    m_World.Frame();
    Restart();
    EXPECT_EQ(StoredSettings::Int("Level"), 1);
}

TEST_F(StoredSettingsTest, TheEndOfTheProgramSavesTheRest)
{
    {
        World other{m_Clock};
        StoredSettings::SetInt("Level", 3);
    }
    Restart();
    EXPECT_EQ(StoredSettings::Int("Level"), 3);
}

TEST_F(StoredSettingsTest, ADamagedFileFallsBackToTheOneBefore)
{
    const Files::Path file = m_Folder.Path() / "settings.json";
    for (const std::string& damaged : {""s, "{\"Level\": 2"s, "[]"s, "\0\0\0\0"s}) {
        StoredSettings::SetInt("Level", 1);
        SaveInFrame();
        StoredSettings::SetInt("Level", 2);
        SaveInFrame();
        std::ofstream(file, std::ios::trunc) << damaged;

        Restart();
        EXPECT_EQ(StoredSettings::Int("Level"), 1) << damaged;

        // The corrupt file doesn't overwrite the good backup when it is replaced, even if that is interrupted.
        StoredSettings::SetInt("Level", 4);
        SaveInFrame();
        std::filesystem::remove(file);
        Restart();
        EXPECT_EQ(StoredSettings::Int("Level"), 1) << damaged;
    }
    std::filesystem::remove(m_Folder.Path() / "settings.json.previous");
    std::ofstream(file, std::ios::trunc) << "damaged";
    Restart();
    EXPECT_FALSE(StoredSettings::Has("Level"));
}
