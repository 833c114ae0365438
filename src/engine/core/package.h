// A content package: a ZIP file, or while developing a plain folder, of files by path.
#pragma once

#include "base/files.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Package
{
public:
    virtual ~Package() = default;

    // None when it can't be opened or is no package.
    static std::shared_ptr<Package> Open(const Files::Path& fileOrFolder);

    virtual std::optional<std::string> Read(std::string_view path) const = 0;
    virtual std::vector<std::string> List() const = 0;
};

// Where LoadAsset() looks: the packages in use, the one mounted last first.
namespace Content {

void Mount(std::shared_ptr<Package> package);
void Unmount(const std::shared_ptr<Package>& package);
std::optional<std::string> Read(std::string_view path);

// Mounts the packages that ship with the program, beside whose folder they lie. Throws when they aren't there.
void MountShipped();

} // namespace Content
