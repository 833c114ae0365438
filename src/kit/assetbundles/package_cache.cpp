/*
 * Keeps downloaded packages in a folder apart from the shipped ones, with a manifest that tells
 * which version of each is in use. Initialize() resets that folder when its manifest is unreadable
 * or belongs to another build, then removes damaged and replaced files. Load() returns the
 * manifest with each entry checked against the disk, and falls back to the shipped list. Save()
 * merely lists the files that its new manifest no longer names, and RemoveReplaced() deletes them
 * later.
 */
#include "kit/assetbundles/package_cache.h"

#include "base/digest.h"
#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"

#include <algorithm>

namespace KESTOVA::AssetBundles {

namespace {

constexpr const char* ManifestFile = ".manifest";
constexpr const char* RemoveListFile = ".rmlist"; // Hashes, each followed by a comma.

// A missing file and a malformed one both give nullopt, but only the malformed one is logged.
std::optional<CachedAssetBundlesManifest> ReadManifest(const Files::Path& file)
{
    const auto json = Files::Read(file);
    if (!json)
        return std::nullopt;
    try {
        return CachedAssetBundlesManifest::Parse(*json, file);
    } catch (const DataError& error) {
        Log::Warning(error.what());
        return std::nullopt;
    }
}

} // namespace

PackageCache::PackageCache(const Files::Path& data, const Files::Path& shipped)
    : m_LoaderPath(data / ".loader"), m_BuiltinPath(shipped / PackedContent::Folder)
{
    const Files::Path list = shipped / PackedContent::List;
    auto builtin = ReadManifest(list);
    // Every fallback in this class ends at the shipped list, so there is no going on without it.
    if (!builtin)
        throw std::runtime_error(Format("The content is missing: there is no list of packages at {0}", list.string()));
    m_Builtin = std::move(*builtin);
}

void PackageCache::Initialize() const
{
    // Errors of std::filesystem derive from runtime_error, so the catch covers the deleting and
    // creating of folders as well as Save().
    try {
        const auto manifest = ReadManifest(m_LoaderPath / ManifestFile);
        // After a change of the build the versions differ, and the downloads kept for the former
        // one are dropped. Save() then creates the folder again, with the shipped list as its
        // first manifest.
        if (!manifest || manifest->Version != m_Builtin.Version) {
            std::filesystem::remove_all(m_LoaderPath);
            Save(m_Builtin);
        }
        RemoveDamaged();
        RemoveReplaced();
    } catch (const std::runtime_error& error) { // The game continues with the shipped packages.
        Log::Error(Format("Packages can't be kept: {0}", error.what()));
    }
}

CachedAssetBundlesManifest PackageCache::Load() const
{
    auto manifest = ReadManifest(m_LoaderPath / ManifestFile);
    // Repeats the check of Initialize(), whose reset may have failed and left an old manifest
    // behind.
    if (!manifest || manifest->Version != m_Builtin.Version)
        return m_Builtin;
    for (CachedAssetBundle& bundle : manifest->AssetBundles)
        if (!IsUsable(bundle)) {
            const CachedAssetBundle* builtin = m_Builtin.Find(bundle.Name);
            // An entry that has no shipped version either becomes blank, and the line below erases
            // it by its empty name.
            bundle = builtin ? *builtin : CachedAssetBundle();
        }
    std::erase_if(manifest->AssetBundles, [](const CachedAssetBundle& bundle) { return bundle.Name.empty(); });
    return *manifest;
}

void PackageCache::Save(CachedAssetBundlesManifest manifest) const
{
    // Stamps this build's version on the copy, whatever the given manifest says. With another
    // version, Load() would ignore the saved file.
    manifest.Version = m_Builtin.Version;
    std::filesystem::create_directories(m_LoaderPath);
    // Collected from the files on the disk, so those that an earlier list named and that are still
    // there are found again, although that list is overwritten.
    std::string replaced;
    for (const auto& entry : std::filesystem::directory_iterator(m_LoaderPath)) {
        const Files::Path& file = entry.path();
        // A partial download of a version that is out of date, or of a process that crashed.
        if (file.extension() == ".tmp")
            std::filesystem::remove(file);
        else if (file.extension() == PackedContent::Ending && !manifest.HasHash(file.stem().string()))
            replaced += file.stem().string() + ",";
    }
    // The list of removals goes first. If the process ends between the two writes, the old
    // manifest still counts, and RemoveReplaced() skips the hashes it uses. In the other order,
    // replaced files could stay behind without being listed.
    if (!Files::Write(m_LoaderPath / RemoveListFile, replaced) ||
        !Files::Write(m_LoaderPath / ManifestFile, manifest.ToJson()))
        throw std::runtime_error("the list of packages can't be saved");
}

// A damaged package may still open, and lack what is needed to get past the login.
void PackageCache::RemoveDamaged() const
{
    for (const CachedAssetBundle& bundle : Load().AssetBundles) {
        if (bundle.Builtin || IsWhole(GetAssetBundlePath(bundle), bundle.Sha256))
            continue;
        Log::Warning(Format("The downloaded package {0} is damaged", bundle.Name));
        // The manifest needn't be rewritten: with the file gone, Load() puts the shipped version
        // in its place or drops the entry.
        std::filesystem::remove(GetAssetBundlePath(bundle));
    }
}

bool PackageCache::IsWhole(const Files::Path& file, const std::string& sha256)
{
    const auto bytes = Files::Read(file);
    // An unreadable file is not whole. With a hash given, the comparison decides. Without one, the
    // code below has to open the package and read each file in it.
    if (!bytes || !sha256.empty())
        return bytes && Digest::Hex(Digest::Sha256(*bytes)) == sha256;
    const auto package = Package::FromBytes(*bytes);
    return package && std::ranges::all_of(package->List(),
                                          [&](const std::string& path) { return package->Read(path).has_value(); });
}

void PackageCache::RemoveReplaced() const
{
    const Files::Path list = m_LoaderPath / RemoveListFile;
    const auto hashes = Files::Read(list);
    if (!hashes)
        return;
    const CachedAssetBundlesManifest used = Load();
    // Collects the hashes whose files can't be deleted now, for a later call. If "a1,b2," fails
    // for b2, "b2," is written back.
    std::string left;
    for (const std::string_view hash : Strings::Split(*hashes, ',')) {
        // A crash may have happened between writing this list and the manifest.
        if (hash.empty() || hash.find('/') != hash.npos || used.HasHash(hash))
            continue;
        std::error_code error;
        // A file that is already gone is no error, so its hash leaves the list too.
        std::filesystem::remove(m_LoaderPath / (std::string(hash) + PackedContent::Ending), error);
        if (error)
            left += std::string(hash) + ",";
    }
    std::error_code stays; // Fails in a read-only folder. The next start retries.
    if (left.empty())
        std::filesystem::remove(list, stays);
    else
        Files::Write(list, left);
}

Files::Path PackageCache::GetAssetBundlePath(const CachedAssetBundle& bundle) const
{
    // The Builtin flag alone picks the folder, so the same hash can stand for a shipped or a
    // downloaded file. Locate() makes use of this.
    return (bundle.Builtin ? m_BuiltinPath : m_LoaderPath) / (bundle.Hash + PackedContent::Ending);
}

bool PackageCache::IsUsable(const CachedAssetBundle& bundle) const
{
    const Files::Path file = GetAssetBundlePath(bundle);
    std::error_code error;
    // Opens the package as a test, so a file that exists but can't be opened counts as absent. The
    // hash isn't compared here, as IsWhole() does that.
    return std::filesystem::exists(file, error) && Package::Open(file);
}

bool PackageCache::Locate(CachedAssetBundle& bundle) const
{
    // Tries the shipped folder first. When neither has the file, the flag is left false, so
    // GetAssetBundlePath() then gives the place in the download folder.
    bundle.Builtin = true;
    if (IsUsable(bundle))
        return true;
    bundle.Builtin = false;
    return IsUsable(bundle);
}

std::shared_ptr<Package> PackageCache::OpenShipped(std::string_view name) const
{
    // Searches the shipped list instead of Load(), which may name a downloaded version. The entry
    // needs its Builtin flag set, or the path would lead to the download folder.
    const CachedAssetBundle* const bundle = m_Builtin.Find(name);
    return bundle ? Package::Open(GetAssetBundlePath(*bundle)) : nullptr;
}

} // namespace KESTOVA::AssetBundles
