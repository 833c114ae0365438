// Content for a test: files by path, mounted for this object's lifetime.
#pragma once

#include "engine/core/assets/package.h"

#include <map>

// Mounts on construction and unmounts on destruction. It can't be copied, as a copy would unmount
// the same package a second time.
class MemoryContent final
{
public:
    using Files = std::map<std::string, std::string, std::less<>>;
    explicit MemoryContent(Files files) : m_Package(std::make_shared<MemoryPackage>(std::move(files)))
    {
        Content::Mount(m_Package);
    }
    ~MemoryContent() { Content::Unmount(m_Package); }
    MemoryContent(const MemoryContent&) = delete;
    MemoryContent& operator=(const MemoryContent&) = delete;

private:
    class MemoryPackage final : public Package
    {
    public:
        explicit MemoryPackage(Files files) : m_Files(std::move(files)) {}
        std::optional<std::string> Read(std::string_view path) const override
        {
            // The map's transparent comparison finds a string_view without building a string.
            const auto found = m_Files.find(path);
            // An empty file gives an empty string, and only an unknown path gives nullopt.
            return found == m_Files.end() ? std::nullopt : std::optional(found->second);
        }
        // Files here are found by path only and never listed.
        std::vector<std::string> List() const override { return {}; }

    private:
        Files m_Files;
    };

    std::shared_ptr<Package> m_Package;
};
