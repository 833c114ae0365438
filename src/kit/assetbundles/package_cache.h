// The on-disk package cache and its manifest. Crash-safe: after any step there is a complete manifest with all its
// files.
#pragma once

#include "base/files.h"
#include "kit/assetbundles/cached_asset_bundles_manifest.h"

namespace KESTOVA::AssetBundles {

class PackageCache
{
public:
    // Downloaded packages are kept in ".loader" below the data folder. Throws when the shipped ones aren't there.
    PackageCache(const Files::Path& data, const Files::Path& shipped);

    // For the start of the program, before any package is open. What another build has downloaded goes.
    void Initialize() const;

    // The packages in use, each with a file that opens: where a downloaded one is gone or damaged, it falls back to the
    // shipped one.
    CachedAssetBundlesManifest Load() const;

    // From now on these are in use. What they replace stays until RemoveReplaced(), since it may still be needed.
    void Save(CachedAssetBundlesManifest manifest) const;
    void RemoveReplaced() const;

    Files::Path GetAssetBundlePath(const CachedAssetBundle& bundle) const;
    bool IsUsable(const CachedAssetBundle& bundle) const; // Its file is there, and opens.
    // Whether there is a file for it, and in which folder: the server may be back at a package that ships.
    bool Locate(CachedAssetBundle& bundle) const;

private:
    Files::Path m_LoaderPath;
    Files::Path m_BuiltinPath;
    CachedAssetBundlesManifest m_Builtin;
};

} // namespace KESTOVA::AssetBundles
