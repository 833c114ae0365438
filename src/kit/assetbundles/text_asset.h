// A raw content file, such as the data sheet.
#pragma once

#include "engine/core/assets/asset.h"

class TextAsset final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "data", Ending = ".bytes";
    static std::shared_ptr<TextAsset> Decode(std::string bytes, const std::string&)
    {
        const auto asset = std::make_shared<TextAsset>();
        asset->Bytes = std::move(bytes);
        return asset;
    }

    std::string Bytes;
};
