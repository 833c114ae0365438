/*
 * Loads templates from asset packages and instantiates them, and gets icons from the sprite
 * manager. The immediate functions go through InstantiateFrom. LoadAlienAsync and LoadAlienVFX
 * only choose a package and leave the rest to LoadAssetAsync, which instantiates, places and
 * reports the model once its load has completed.
 */
#include "app/tools/models.h"

#include "app/content/sprite_manager.h"
#include "app/tools/placement.h"
#include "coreobjects/records/arenas.h"
#include "coreobjects/records/items.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/templates.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "ui/chest_prefab.h"

namespace KSGameTools {

using KESTOVA::AssetBundles::AssetBundleLoader;

static SceneObject* InstantiateFrom(std::string_view package, std::string_view name, SceneObject* parent)
{
    const Asset<Template> model = AssetBundleLoader::LoadAsset<Template>(package, name);
    return model ? &::Instantiate(*model, parent) : nullptr;
}

Asset<Picture> Chest2Sprite(int type) { return KSSpriteManager::GetSprite(Format("Chest{0}", type)); }

SceneObject* Chest2Instance(int type, SceneObject* parent)
{
    return InstantiateFrom("resource/chest", Format("Chest{0}", type), parent);
}

SceneObject* GetChestObject(int type, SceneObject& parent, bool manageActivity)
{
    SceneObject* found = nullptr;
    for (const ChestPrefab* const chest : parent.GetInChildren<ChestPrefab>(true)) {
        // Each chest is hidden here, the wanted one included, which is shown again after the loop.
        // If several have the type, the first is used and the others stay hidden.
        if (manageActivity)
            chest->Object().Active(false);
        if (!found && chest->ChestType() == type)
            found = &chest->Object();
    }
    if (found && manageActivity)
        found->Active(true);
    // A new chest becomes a child of the parent, so a later call finds it there if its ChestPrefab
    // has this type.
    return found ? found : Chest2Instance(type, &parent);
}

SceneObject* Lure2Instance(std::string_view name, SceneObject* parent)
{
    return InstantiateFrom("resource/lure", name, parent);
}

Asset<Picture> Arena2Sprite(int arena)
{
    const auto* const config = CoreObjects::ArenaConfig::OfArena(arena);
    return config ? KSSpriteManager::GetSprite(config->Icon()) : nullptr;
}

Asset<Picture> MaterialRarity2Sprite(bool weapon, int rarity)
{
    const auto* const material = FindRow<CoreObjects::Item>([=](const CoreObjects::Item& item) {
        return item.Type() == (weapon ? 3 : 2) && item.MaterialRarity() == rarity;
    });
    return material ? KSSpriteManager::GetSprite(material->Icon()) : nullptr;
}

// The strings are taken by value because the routine goes on after its caller's arguments may be
// gone.
Routine LoadAssetAsync(std::string package, std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded)
{
    if (package.empty() || name.empty())
        co_return;
    // After the wait, an empty root could mean that none was given or that it was destroyed. This
    // tells them apart: the first still instantiates the model, without a parent, and the second
    // ends the routine.
    const bool hadRoot = static_cast<bool>(root);
    const auto load = AssetBundleLoader::LoadAssetAsync<Template>(package, name);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    if (load->error() || !load->result() || (hadRoot && !root))
        co_return;
    SceneObject& model = ::Instantiate(*load->result(), root.Get());
    // Placing comes before the callback, which therefore sees the model on the root's layer and
    // can still move it.
    if (root)
        LocateParent(model, root.Get(), true);
    if (onLoaded)
        onLoaded(model);
}

Routine LoadAlienAsync(std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded)
{
    return LoadAssetAsync("battle/ai", std::move(name), root, std::move(onLoaded));
}

Routine LoadAlienVFX(std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded)
{
    // Without a root the name becomes empty, which makes LoadAssetAsync end before it loads or
    // calls back.
    return LoadAssetAsync("resource/scene", root ? std::move(name) : "", root, std::move(onLoaded));
}

} // namespace KSGameTools
