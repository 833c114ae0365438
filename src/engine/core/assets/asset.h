// Assets by name: textures, fonts, models, templates, sounds. Cached and reference-counted.
#pragma once

#include "engine/core/assets/package.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeindex>

// Base of every kind of asset. A kind T declares where its files are and how to decode them:
//
//   static constexpr std::string_view Folder = "pictures", Ending = ".png";
//   static std::shared_ptr<T> Decode(std::string bytes, const std::string& name); // throws when they are malformed
//
// An asset is freed with its last user. One that is slow to decode and used again and again stays until the game
// switches modules, if its kind also declares
//
//   static constexpr bool StaysLoaded = true;
class AssetBase
{
public:
    virtual ~AssetBase() = default;

    // "icons/coin": the path below the kind's folder, without extension.
    const std::string& Name() const { return m_Name; }

private:
    friend class AssetCache;
    std::string m_Name;
};

template <class T> using Asset = std::shared_ptr<const T>;

class DataNode;

class AssetCache
{
public:
    using Decoder = std::shared_ptr<AssetBase> (*)(std::string bytes, const std::string& name);
    static std::shared_ptr<const AssetBase> Load(std::type_index kind, std::string_view folder, std::string_view ending,
                                                 std::string_view name, Decoder decode, const DataNode* user,
                                                 bool staysLoaded);

    // Frees the assets that have only stayed loaded.
    static void ReleaseUnused();
    // Clears the cache: the content has changed.
    static void Forget();
};

// Logs a warning and returns null when no mounted package has it or it is malformed. The warning has the file and line
// of the content that refers to it.
template <class T> Asset<T> LoadAsset(std::string_view name, const DataNode* user = nullptr)
{
    return std::static_pointer_cast<const T>(AssetCache::Load(
        typeid(T), T::Folder, T::Ending, name,
        [](std::string bytes, const std::string& name) -> std::shared_ptr<AssetBase> {
            return T::Decode(std::move(bytes), name);
        },
        user, requires { T::StaysLoaded; }));
}

// For required assets: throws where LoadAsset() returns null.
template <class T> Asset<T> NeedAsset(std::string_view name)
{
    Asset<T> asset = LoadAsset<T>(name);
    if (!asset)
        throw std::runtime_error("The content lacks " + std::string(name) + ", or it is faulty");
    return asset;
}
