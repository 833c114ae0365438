/*
 * Exercises reading and writing whole files in a temporary folder: new parent folders, replaced
 * contents, permissions, failures, and a reader that runs beside two writers. Counting the
 * folder's entries afterwards shows whether a write left anything behind.
 */
#include "base/files.h"

#include "base/log.h"
#include "tests/base/temporary_folder.h"
#include "tests/expected_errors.h"

#include <atomic>
#include <gtest/gtest.h>
#include <iterator>
#include <thread>

namespace fs = std::filesystem;

TEST(Files, WritesIntoNewFoldersAndLeavesNothingElse)
{
    const TemporaryFolder folder;
    const fs::path file = folder.Path() / "a" / "b" / "settings";
    // The length is explicit because of the zero byte inside; the "\r\n" must come back
    // untranslated.
    const std::string bytes("one\0two\r\n", 9);

    EXPECT_EQ(Files::Read(file), std::nullopt);
    ASSERT_TRUE(Files::Write(file, "an older and longer text"));
    ASSERT_TRUE(Files::Write(file, bytes));
    EXPECT_EQ(Files::Read(file), bytes);
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
    EXPECT_EQ(Files::Read(folder.Path()), std::nullopt) << "a folder is no file";
}

TEST(Files, PrivateFilesAreOwnerOnly)
{
    const TemporaryFolder folder;
    const fs::path file = folder.Path() / "key";
    ASSERT_TRUE(Files::Write(file, "readable"));
    // The file already exists with the permissions of an ordinary write, so replacing it has to
    // narrow them.
    ASSERT_TRUE(Files::WritePrivate(file, "secret"));
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST(Files, FailureIsLoggedAndKeepsTheFolderClean)
{
    ExpectError("Can't write");
    const TemporaryFolder folder;
    int errors = 0;
    const Log::Listening listening([&](Log::Level level, std::string_view) { errors += level == Log::Level::Error; });

    ASSERT_TRUE(Files::Write(folder.Path() / "file", "x"));
    // A regular file can't serve as a parent folder; further down, a folder stands where the file
    // should go.
    EXPECT_FALSE(Files::Write(folder.Path() / "file" / "below", "y"));
    fs::create_directory(folder.Path() / "taken");
    EXPECT_FALSE(Files::Write(folder.Path() / "taken", "y"));
    EXPECT_EQ(errors, 2);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder.Path()), {}), 2);
}

TEST(Files, WritesAreAtomicForReaders)
{
    const TemporaryFolder folder;
    const fs::path file = folder.Path() / "shared";
    constexpr std::size_t SIZE = 300'000;
    ASSERT_TRUE(Files::Write(file, std::string(SIZE, 'a')));

    // Counts the writers that still run; the reader goes on until both are done.
    std::atomic<int> writing = 2;
    const auto write = [&](char letter) {
        for (int i = 0; i < 20; ++i)
            Files::Write(file, std::string(SIZE, letter));
        --writing;
    };
    std::jthread first(write, 'a');
    std::jthread second(write, 'b');
    while (writing > 0) {
        // A missing file becomes "" and fails the size check, so the file may not vanish between
        // two writes.
        const std::string bytes = Files::Read(file).value_or("");
        ASSERT_EQ(bytes.size(), SIZE);
        // A single letter throughout means that the bytes stem from one write, not from a mix of
        // two.
        ASSERT_EQ(bytes.find_first_not_of(bytes[0]), bytes.npos);
    }
}
