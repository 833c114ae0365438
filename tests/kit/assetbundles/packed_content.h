// Content as the packer leaves it in a folder: packages that hold one text each, under the name "text".
#pragma once

#include "base/digest.h"
#include "base/files.h"
#include "engine/core/package.h"
#include "kit/assetbundles/cached_asset_bundles_manifest.h"

struct PackedPackage
{
    std::string Name;
    std::string Text;
    std::vector<std::string> Dependencies = {};
};

inline void WriteContent(const Files::Path& folder, const std::vector<PackedPackage>& packages)
{
    KESTOVA::AssetBundles::CachedAssetBundlesManifest manifest;
    for (const PackedPackage& package : packages) {
        const std::string bytes = Package::Pack({{"data/" + package.Name + "/text.bytes", package.Text}});
        const std::string sha256 = Digest::Hex(Digest::Sha256(bytes));
        const std::string hash = sha256.substr(0, 32);
        Files::Write(folder / "loader" / (hash + ".ab"), bytes);
        manifest.AssetBundles.push_back({package.Name, package.Dependencies, hash, true, sha256});
    }
    manifest.Version = "this build";
    Files::Write(folder / "BuiltinAssetBundle.json", manifest.ToJson());
}
