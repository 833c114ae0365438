#include "base/digest.h"
#include "engine/core/assets/package.h"
#include "engine/core/reflection/fields.h"
#include "kit/assetbundles/cached_asset_bundles_manifest.h"
#include "programs/pack/packing.h"

#include <algorithm>

using namespace KESTOVA::AssetBundles;

namespace {

// An entry of packages.yaml.
struct PackageRule
{
    static void Describe(auto& type)
    {
        type.Field("Name", &PackageRule::Name);
        type.Field("Holds", &PackageRule::Holds);
        type.Field("Needs", &PackageRule::Needs);
    }

    bool Takes(std::string_view path) const
    {
        return std::ranges::any_of(Holds, [&](const std::string& beginning) { return path.starts_with(beginning); });
    }

    std::string Name;
    std::vector<std::string> Holds; // Path prefixes.
    std::vector<std::string> Needs; // Its dependencies, direct and transitive.
};

std::vector<PackageRule> ReadRules(Packing& packing)
{
    constexpr const char* File = "packages.yaml";
    const auto text = packing.Files.extract(File);
    if (!text)
        throw std::runtime_error((packing.Source / File).string() + " is missing");
    std::vector<PackageRule> rules;
    ReadValue(rules, DataNode::FromYaml(text.mapped(), File));
    return rules;
}

std::set<Files::Path> PackagesOfLastBuild(const Files::Path& folder)
try {
    std::set<Files::Path> files;
    const std::string list = Files::Read(folder / PackedContent::List).value_or("");
    for (const CachedAssetBundle& bundle : CachedAssetBundlesManifest::Parse(list, PackedContent::List).AssetBundles)
        files.insert(folder / PackedContent::Folder / (bundle.Hash + PackedContent::Ending));
    return files;
} catch (const DataError&) { // There was none, or one in another format.
    return {};
}

// Whoever plays during an update, or several, goes on with the packages with which the game was started. So they stay
// for a day after the build that replaced them.
void RemoveOld(const Files::Path& folder, const std::set<Files::Path>& usedUntilNow)
{
    const auto now = std::filesystem::file_time_type::clock::now();
    for (const Files::Path& file : usedUntilNow) {
        std::error_code missing;
        std::filesystem::last_write_time(file, now, missing);
    }
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.last_write_time() < now - std::chrono::days(1))
            std::filesystem::remove(entry.path());
}

} // namespace

void WritePackages(Packing& packing, const Files::Path& folder)
{
    // A plain copy, for programs that have no engine to open a package with.
    std::filesystem::create_directories(folder);
    if (!Files::Write(folder / "datasheet.bytes", packing.Files[DataSheetFile]))
        throw std::runtime_error("the data sheet can't be written");

    const std::vector<PackageRule> rules = ReadRules(packing);
    std::vector<std::map<std::string, std::string>> contents(rules.size());
    for (auto& [path, bytes] : packing.Files) {
        const auto rule =
            std::ranges::find_if(rules, [&path = path](const PackageRule& rule) { return rule.Takes(path); });
        if (rule == rules.end())
            throw std::runtime_error("packages.yaml has no package for " + path);
        contents[rule - rules.begin()].emplace(path, std::move(bytes));
    }

    const Files::Path loader = folder / PackedContent::Folder;
    std::filesystem::create_directories(loader);
    std::set<Files::Path> used = PackagesOfLastBuild(folder);
    CachedAssetBundlesManifest manifest;
    for (std::size_t i = 0; i < rules.size(); ++i) {
        if (contents[i].empty())
            throw std::runtime_error("packages.yaml has nothing for the package " + rules[i].Name);
        const std::string bytes = Package::Pack(contents[i]);
        const std::string sha256 = Digest::Hex(Digest::Sha256(bytes));
        const std::string hash = sha256.substr(0, 32);
        const Files::Path file = loader / (hash + PackedContent::Ending);
        if (!std::filesystem::exists(file) && !Files::Write(file, bytes))
            throw std::runtime_error(file.string() + " can't be written");
        used.insert(file);
        manifest.AssetBundles.push_back({rules[i].Name, rules[i].Needs, hash, true, sha256});
    }

    // New packages are written before the manifest and old ones deleted after it.
    manifest.Version = Digest::Hex(Digest::Sha256(manifest.ToJson())).substr(0, 32);
    if (!Files::Write(folder / PackedContent::List, manifest.ToJson()))
        throw std::runtime_error("the list of packages can't be written");
    RemoveOld(loader, used);
}
