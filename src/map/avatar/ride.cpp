#include "map/avatar/ride.h"

#include "coreobjects/records/outfits.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/templates.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/content_names.h"
#include "kit/tools/scene_tools.h"

using CoreObjects::OutfitItem;

const OutfitItem* RideOf(const CoreObjects::Account& account)
{
    const auto* const suit = ResolveID<CoreObjects::OutfitSuitEntity>(account.CurrentOutfitSuit().First());
    return suit ? ResolveID<OutfitItem>(suit->Transportation().First()) : nullptr;
}

void ShowRide(SceneObject& outfitLoader, const OutfitItem* ride)
{
    constexpr const char* Name = "Ride";
    constexpr float Height = 0.2f; // Above the ground.
    if (SceneObject* const old = outfitLoader.Find(Name)) {
        old->Name("");
        Destroy(old);
    }
    const auto model = !ride
                           ? nullptr
                           : KESTOVA::AssetBundles::AssetBundleLoader::LoadAsset<Template>(
                                 KSGlobalDefine::BUNDLE_OUTFIT_ITEM, ride->Prefab() + "_WM"); // Both bodies' are alike.
    const bool isRiding = model && model->Root().ChildCount() > 0;
    for (std::size_t i = 0; i < outfitLoader.ChildCount(); ++i)
        outfitLoader.Child(i).Position({0, isRiding ? Height : 0, 0});
    if (!isRiding)
        return;
    SceneObject& made = Instantiate(*model, &outfitLoader);
    made.Name(Name);
    made.Position({0, Height, 0});
    KSCoreTools::SetLayer(made, outfitLoader.Layer());
}
