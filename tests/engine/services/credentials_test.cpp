#include "engine/services/credentials.h"

#include "base/log.h"
#include "base/strings.h"
#include "engine/services/sealing.h"
#include "tests/base/temporary_folder.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Secret = "the-code-of-this-device";

class CredentialsTest : public testing::Test
{
protected:
    // Never the key ring of the user running the tests.
    CredentialsTest()
    {
        unsetenv("DBUS_SESSION_BUS_ADDRESS");
        unsetenv("XDG_RUNTIME_DIR");
        unsetenv("DISPLAY");
    }
    void SetUp() override { Restart(); }
    void TearDown() override { Credentials::Open({}); }
    void Restart() { Credentials::Open(m_Folder.Path()); }

    TemporaryFolder m_Folder;
    std::string m_Log;
    Log::Listening m_Listening{[this](Log::Level, std::string_view line) { m_Log += line; }};
};

} // namespace

TEST_F(CredentialsTest, ASecretComesBackButCanNotBeFoundInTheFiles)
{
    Credentials::Set("MemberRCode", Secret);
    Credentials::Set("Other", "\xff\x01 any bytes");
    Restart();
    EXPECT_EQ(Credentials::Get("MemberRCode"), Secret);
    EXPECT_EQ(Credentials::Get("Other"), "\xff\x01 any bytes");
    EXPECT_EQ(Credentials::Get("Unknown"), "");

    int files = 0;
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder.Path())) {
        const std::string bytes = *Files::Read(entry.path());
        EXPECT_EQ(bytes.find(Secret), bytes.npos) << entry.path();
        EXPECT_EQ(bytes.find("MemberRCode"), bytes.npos) << entry.path();
        EXPECT_EQ(entry.status().permissions(), std::filesystem::perms(0600)) << entry.path();
        ++files;
    }
    EXPECT_GE(files, 2);
    EXPECT_EQ(m_Log, "");

    Credentials::Delete("MemberRCode");
    Restart();
    EXPECT_EQ(Credentials::Get("MemberRCode"), "");
}

TEST_F(CredentialsTest, AFailedWriteIsNoticedAndTriedAgain)
{
    AllowError("credentials");
    for (const char* const name :
         {"credentials", "credentials.previous", "credentials.key", "credentials.key.previous"})
        std::filesystem::create_directories(m_Folder.Path() / name / "in the way");
    Credentials::Set("MemberRCode", Secret);
    EXPECT_FALSE(Credentials::IsSaved());
    std::filesystem::remove_all(m_Folder.Path() / "credentials");
    EXPECT_FALSE(Credentials::IsSaved()); // Useless without the key.
    std::filesystem::remove_all(m_Folder.Path() / "credentials.key");
    EXPECT_TRUE(Credentials::IsSaved());
    Restart();
    EXPECT_EQ(Credentials::Get("MemberRCode"), Secret);
}

TEST_F(CredentialsTest, AnyOneFileCanBeLostOrDamagedWithoutLoss)
{
    Credentials::Set("MemberRCode", Secret);
    for (const char* const name :
         {"credentials", "credentials.previous", "credentials.key", "credentials.key.previous"})
        for (const bool removed : {true, false}) {
            const Files::Path file = m_Folder.Path() / name;
            removed ? std::filesystem::remove(file) : Files::Write(file, Sealing::NewKey());
            m_Log.clear();
            Restart();
            EXPECT_EQ(Credentials::Get("MemberRCode"), Secret) << name;
            EXPECT_NE(m_Log, "");
            EXPECT_EQ(m_Log.find(Secret), m_Log.npos);
        }
}

TEST_F(CredentialsTest, WithoutItsKeyNothingIsOverwritten)
{
    Credentials::Set("MemberRCode", Secret);
    const Files::Path key = m_Folder.Path() / "credentials.key", away = m_Folder.Path() / "away";
    std::filesystem::rename(key, away); // As if the key were in the key ring, which isn't running.
    std::filesystem::remove(m_Folder.Path() / "credentials.key.previous");
    for (const auto status : {Credentials::Status::NoKey, Credentials::Status::Damaged}) {
        Restart();
        EXPECT_EQ(Credentials::CurrentStatus(), status);
        EXPECT_EQ(Credentials::Get("MemberRCode"), "");
        Credentials::Set("MemberRCode", "of this run");
        Files::Write(key, Sealing::NewKey());
    }

    std::filesystem::rename(away, key);
    Credentials::Retry();
    EXPECT_EQ(Credentials::Get("MemberRCode"), Secret);
}
