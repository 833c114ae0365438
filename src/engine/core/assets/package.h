// A content package: a ZIP file, or while developing a plain folder, of files by path.
#pragma once

#include "base/files.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Package
{
public:
    virtual ~Package() = default;

    // Null if it can't be opened or isn't a package.
    static std::shared_ptr<Package> Open(const Files::Path& fileOrFolder);
    static std::shared_ptr<Package> FromBytes(std::string_view bytes);

    // The bytes of a package with these files, by path. The output is deterministic.
    static std::string Pack(const std::map<std::string, std::string>& files);

    virtual std::optional<std::string> Read(std::string_view path) const = 0;
    virtual std::vector<std::string> List() const = 0;
};

// The packer's output layout: a manifest, and beside it each package, named after its hash in the manifest.
namespace PackedContent {

constexpr const char* List = "BuiltinAssetBundle.json";
constexpr const char* Folder = "loader";
constexpr const char* Ending = ".ab";

} // namespace PackedContent

// The mounted packages, which LoadAsset() searches from the last to the first.
namespace Content {

// Loaded assets stay with their users; later loads read from what is mounted then.
void Mount(std::shared_ptr<Package> package);
void Unmount(const std::shared_ptr<Package>& package);
void UnmountAll();
std::uint64_t Revision(); // Changes with every mount and unmount.

std::optional<std::string> Read(std::string_view path);

// The shipped content's folder, beside the executable's.
Files::Path ShippedFolder();

// Mounts all packages that ship with the program. Throws if they are missing.
void MountShipped();

} // namespace Content
