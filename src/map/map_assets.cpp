#include "map/map_assets.h"

#include "kit/assetbundles/resource_bundle.h"
#include "kit/tools/scene_tools.h"

using KESTOVA::AssetBundles::ResourceBundle;

namespace MapAssets {

SceneObject* Spawn(const Asset<Template>& original, SceneObject& parent)
{
    SceneObject* const object = original ? &Instantiate(*original, &parent) : nullptr;
    if (object)
        KSCoreTools::SetLayer(*object, parent.Layer());
    return object;
}

SceneObject* Spawn(std::string_view name, SceneObject& parent)
{
    return Spawn(ResourceBundle::Load<Template>("resource/scene/" + std::string(name)), parent);
}

SceneObject* SpawnLure(std::string_view name, SceneObject& parent)
{
    return Spawn(ResourceBundle::Load<Template>("resource/lure/" + std::string(name)), parent);
}

} // namespace MapAssets
