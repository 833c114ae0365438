#include "engine/core/asset.h"

#include "base/format.h"
#include "base/log.h"

#include <map>

std::shared_ptr<const AssetBase> AssetCache::Load(std::type_index kind, std::string_view folder,
                                                  std::string_view ending, std::string_view name, Decoder decode)
{
    static std::map<std::pair<std::type_index, std::string>, std::weak_ptr<const AssetBase>> loaded;
    if (name.empty())
        return nullptr;
    std::weak_ptr<const AssetBase>& known = loaded[{kind, std::string(name)}];
    if (auto asset = known.lock())
        return asset;

    const std::string path =
        std::string(folder) + (folder.empty() ? "" : "/") + std::string(name) + std::string(ending);
    std::optional<std::string> bytes = Content::Read(path);
    if (!bytes) {
        Log::Warning(Format("The content has no {0}", path));
        return nullptr;
    }
    try {
        std::shared_ptr<AssetBase> asset = decode(std::move(*bytes), std::string(name));
        asset->m_Name = name;
        known = asset;
        return asset;
    } catch (const std::exception& error) {
        Log::Error(Format("{0} is faulty: {1}", path, error.what()));
        return nullptr;
    }
}
