// A packed content folder. Each package holds its text under the name "text".
#pragma once

#include "base/digest.h"
#include "base/files.h"
#include "engine/core/assets/package.h"
#include "kit/assetbundles/cached_asset_bundles_manifest.h"

struct PackedPackage
{
    std::string Name;
    std::string Text;
    std::vector<std::string> Dependencies = {};
    std::map<std::string, std::string> Files = {}; // Its other files, by path.
};

inline void WriteContent(const Files::Path& folder, const std::vector<PackedPackage>& packages)
{
    KESTOVA::AssetBundles::CachedAssetBundlesManifest manifest;
    for (const PackedPackage& package : packages) {
        std::map<std::string, std::string> files = package.Files;
        files["data/" + package.Name + "/text.bytes"] = package.Text;
        const std::string bytes = Package::Pack(files);
        const std::string sha256 = Digest::Hex(Digest::Sha256(bytes));
        const std::string hash = sha256.substr(0, 32);
        Files::Write(folder / "loader" / (hash + ".ab"), bytes);
        manifest.AssetBundles.push_back({package.Name, package.Dependencies, hash, true, sha256});
    }
    manifest.Version = "this build";
    Files::Write(folder / "BuiltinAssetBundle.json", manifest.ToJson());
}
