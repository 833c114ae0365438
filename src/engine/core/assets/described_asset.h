// A kind of asset whose file holds just the fields that its class describes:
//
//   class WLSettings final : public DescribedAsset<WLSettings>
//   {
//   public:
//       static constexpr std::string_view Folder = "";
//       static void Describe(auto& type) { type.Field("VersionSuffix", &WLSettings::VersionSuffix); }
//       ...
//   };
#pragma once

#include "engine/core/assets/asset.h"
#include "engine/core/reflection/fields.h"

template <class T> class DescribedAsset : public AssetBase
{
public:
    static constexpr std::string_view Ending = ".yaml";
    static std::shared_ptr<T> Decode(const std::string& yaml, const std::string& name)
    {
        const std::string folder(T::Folder);
        auto asset = std::make_shared<T>();
        ReadValue(*asset, DataNode::FromYaml(yaml, folder + (folder.empty() ? "" : "/") + name + std::string(Ending)));
        return asset;
    }
};
