#include "engine/core/assets/asset.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "engine/core/reflection/data_node.h"

#include <map>

namespace {

auto& Loaded()
{
    static std::map<std::pair<std::type_index, std::string>, std::weak_ptr<const AssetBase>> loaded;
    return loaded;
}

std::vector<std::shared_ptr<const AssetBase>>& StayingLoaded()
{
    static std::vector<std::shared_ptr<const AssetBase>> assets;
    return assets;
}

} // namespace

void AssetCache::ReleaseUnused() { StayingLoaded().clear(); }

void AssetCache::Forget()
{
    ReleaseUnused();
    Loaded().clear();
}

std::shared_ptr<const AssetBase> AssetCache::Load(std::type_index kind, std::string_view folder,
                                                  std::string_view ending, std::string_view name, Decoder decode,
                                                  const DataNode* user, bool staysLoaded)
{
    if (name.empty())
        return nullptr;
    std::weak_ptr<const AssetBase>& known = Loaded()[{kind, std::string(name)}];
    if (auto asset = known.lock())
        return asset;

    const std::string path =
        std::string(folder) + (folder.empty() ? "" : "/") + std::string(name) + std::string(ending);
    std::optional<std::string> bytes = Content::Read(path);
    if (!bytes) {
        Log::Error(Format("{0}the content has no {1}", user ? user->Place() + ": " : "", path));
        return nullptr;
    }
    try {
        std::shared_ptr<AssetBase> asset = decode(std::move(*bytes), std::string(name));
        asset->m_Name = name;
        known = asset;
        if (staysLoaded)
            StayingLoaded().push_back(asset);
        return asset;
    } catch (const std::exception& error) {
        for (const std::string_view fault : Strings::Split(error.what(), '\n'))
            Log::Error(Format("{0} is faulty: {1}", path, fault));
        return nullptr;
    }
}
