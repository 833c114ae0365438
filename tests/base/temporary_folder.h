// A per-test temporary folder, deleted with its contents when the test ends.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

class TemporaryFolder
{
public:
    TemporaryFolder()
    {
        // mkdtemp replaces the six X's in place with a unique ending, so it needs a writable
        // string.
        std::string name = (std::filesystem::temp_directory_path() / "starwatch-test-XXXXXX").string();
        if (!mkdtemp(name.data()))
            throw std::runtime_error("can't make a temporary folder");
        m_Path = name;
    }

    ~TemporaryFolder()
    {
        // With an error code remove_all reports failure without throwing, which a destructor must
        // not do.
        std::error_code ignored;
        std::filesystem::remove_all(m_Path, ignored);
    }

    // A copy would delete the folder while the other object still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return m_Path; }

private:
    std::filesystem::path m_Path;
};
