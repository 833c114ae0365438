/*
 * Turns the JSON list of packages into structs and back, and finds or replaces its entries.
 * Parse() sends each item through ReadBundle(), whose exceptions it lets pass, so one bad entry
 * rejects the whole list. Lookups go through the list from the front, by name or by hash.
 */
#include "kit/assetbundles/cached_asset_bundles_manifest.h"

#include <algorithm>

namespace KESTOVA::AssetBundles {

namespace {

// The hash becomes part of a path, so dots and slashes are refused: "a1-b2" passes, "../a1"
// doesn't. The length has to be 1 to 64.
bool IsFileName(std::string_view hash)
{
    constexpr std::string_view Allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    return !hash.empty() && hash.size() <= 64 && hash.find_first_not_of(Allowed) == hash.npos;
}

CachedAssetBundle ReadBundle(const DataNode& node)
{
    CachedAssetBundle bundle;
    ReadKnown(bundle, node); // A newer server may send more fields.
    if (bundle.Name.empty())
        throw DataError(node, "a package needs a name");
    if (!IsFileName(bundle.Hash))
        throw DataError(node, "the hash of " + bundle.Name + " is none");
    return bundle;
}

} // namespace

CachedAssetBundlesManifest CachedAssetBundlesManifest::Parse(std::string_view json, const std::string& file)
{
    const DataNode content = DataNode::FromJson(json, file);
    const DataNode* bundles = content.Find("AssetBundles");
    if (!bundles)
        throw DataError(content, "there is no list of packages");
    CachedAssetBundlesManifest manifest;
    for (const DataNode& bundle : bundles->Items())
        manifest.AssetBundles.push_back(ReadBundle(bundle));
    // Optional here: without it Version stays empty. PackageCache compares it with the shipped
    // list's version.
    if (const DataNode* version = content.Find("Version"))
        manifest.Version = version->Scalar();
    return manifest;
}

std::string CachedAssetBundlesManifest::ToJson() const
{
    DataNode content = DataNode::MakeMap();
    content.Add("AssetBundles", WriteValue(AssetBundles));
    content.Add("Version", WriteValue(Version));
    return content.ToJson();
}

const CachedAssetBundle* CachedAssetBundlesManifest::Find(std::string_view name) const
{
    const auto found = std::ranges::find(AssetBundles, name, &CachedAssetBundle::Name);
    // Points into the vector, so it is valid only until Set() adds an entry.
    return found == AssetBundles.end() ? nullptr : &*found;
}

void CachedAssetBundlesManifest::Set(CachedAssetBundle bundle)
{
    // A replaced entry keeps its place in the list.
    const auto found = std::ranges::find(AssetBundles, bundle.Name, &CachedAssetBundle::Name);
    if (found == AssetBundles.end())
        AssetBundles.push_back(std::move(bundle));
    else
        *found = std::move(bundle);
}

bool CachedAssetBundlesManifest::HasHash(std::string_view hash) const
{
    return std::ranges::find(AssetBundles, hash, &CachedAssetBundle::Hash) != AssetBundles.end();
}

} // namespace KESTOVA::AssetBundles
