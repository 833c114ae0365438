// The manifest of content packages: shipped, cached, or on the download server.
#pragma once

#include "engine/core/reflection/fields.h"

namespace KESTOVA::AssetBundles {

struct CachedAssetBundle
{
    static void Describe(auto& type)
    {
        type.Field("Name", &CachedAssetBundle::Name);
        type.Field("Dependencies", &CachedAssetBundle::Dependencies);
        type.Field("Hash", &CachedAssetBundle::Hash);
        type.Field("Builtin", &CachedAssetBundle::Builtin);
        type.Field("Sha256", &CachedAssetBundle::Sha256);
    }

    std::string Name;                      // "resource/window"
    std::vector<std::string> Dependencies; // All packages that have to be open as well.
    std::string Hash;                      // Differs for each version, and names its file.
    bool Builtin = false;                  // Ships with the game.
    std::string Sha256;                    // The file's hash. Empty if the server sends none.
};

struct CachedAssetBundlesManifest
{
    // Throws DataError when it is malformed, or a hash isn't fit for a file name.
    static CachedAssetBundlesManifest Parse(std::string_view json, const std::string& file);
    std::string ToJson() const;

    const CachedAssetBundle* Find(std::string_view name) const;
    bool HasHash(std::string_view hash) const;
    void Set(CachedAssetBundle bundle); // Adds it, or replaces the one with the same name.

    std::vector<CachedAssetBundle> AssetBundles;
    std::string Version; // The version of the build that wrote it.
};

} // namespace KESTOVA::AssetBundles
