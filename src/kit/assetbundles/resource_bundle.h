// Assets by one path, "resource/window/SETTINGS": the package and, after the last "/", the name. A path without a
// package refers to the package "default".
//
// An asset can also be loaded as a component of the template's root object.
#pragma once

#include "engine/core/assets/templates.h"
#include "kit/assetbundles/asset_bundle_loader.h"

namespace KESTOVA::AssetBundles {

class ResourceBundle
{
public:
    template <class T> static Asset<T> Load(std::string_view path)
    {
        const auto [bundle, name] = SplitPathName(path);
        if constexpr (std::is_base_of_v<Component, T>)
            return FindComponent<T>(AssetBundleLoader::LoadAsset<Template>(bundle, name));
        else
            return AssetBundleLoader::LoadAsset<T>(bundle, name);
    }

    template <class T> static Threadings::AsyncOperationOf<Asset<T>> LoadAsync(std::string_view path)
    {
        const auto [bundle, name] = SplitPathName(path);
        if constexpr (std::is_base_of_v<Component, T>)
            return Threadings::Async::Map(AssetBundleLoader::LoadAssetAsync<Template>(bundle, name), FindComponent<T>);
        else
            return AssetBundleLoader::LoadAssetAsync<T>(bundle, name);
    }

private:
    static std::pair<std::string_view, std::string_view> SplitPathName(std::string_view path)
    {
        const std::size_t slash = path.rfind('/');
        if (slash == 0 || slash == path.npos)
            return {"default", path};
        return {path.substr(0, slash), path.substr(slash + 1)};
    }

    // Keeps the whole template alive.
    template <class T> static Asset<T> FindComponent(Asset<Template> original)
    {
        const T* component = original ? original->Root().Get<T>() : nullptr;
        return component ? Asset<T>(std::move(original), component) : nullptr;
    }
};

} // namespace KESTOVA::AssetBundles
