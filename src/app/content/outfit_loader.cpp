#include "app/content/outfit_loader.h"

#include "app/tools/placement.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/content_names.h"
#include "kit/tools/scene_tools.h"

using CoreObjects::EOutfitType;
using CoreObjects::OutfitItem;

REGISTER_COMPONENT(KSOutfitLoader, "OutfitLoader");

namespace {

std::int64_t Outfit::*SlotOf(EOutfitType type)
{
    switch (type) {
    case EOutfitType::Body:
        return &Outfit::Body;
    case EOutfitType::Apparel:
        return &Outfit::Apparel;
    case EOutfitType::HairStyle:
        return &Outfit::Hair;
    case EOutfitType::EyeGlasses:
        return &Outfit::EyeGlasses;
    default:
        return nullptr;
    }
}

} // namespace

Outfit Outfit::WornBy(const CoreObjects::Account& account)
{
    const auto* const suit = ResolveID<CoreObjects::OutfitSuitEntity>(account.CurrentOutfitSuit().First());
    if (!suit)
        return {};
    return {suit->Body().First().ID, suit->Apparel().First().ID, suit->HairStyle().First().ID,
            suit->EyeGlasses().First().ID};
}

Outfit Outfit::With(const OutfitItem& item) const
{
    Outfit changed = *this;
    if (const auto slot = SlotOf(item.Type()))
        changed.*slot = item.SerialNumber();
    return changed;
}

bool Outfit::Has(const OutfitItem& item) const
{
    const auto slot = SlotOf(item.Type());
    return slot && (this->*slot ? this->*slot == item.SerialNumber() : item.ShopItemID().empty());
}

void KSOutfitLoader::Refresh(const Outfit& outfit)
{
    if (std::exchange(m_Shown, outfit) == outfit)
        return;
    if (m_Figure)
        KSGameTools::DetachAndDestroy(&std::exchange(m_Figure, nullptr)->Object());
    SceneObject* const figure = LoadItem(outfit.Apparel, &Object());
    if (!figure)
        return;
    LoadItem(outfit.Hair, KSCoreTools::GetChildByEquals(*figure, "Point Hair"));
    LoadItem(outfit.EyeGlasses, KSCoreTools::GetChildByEquals(*figure, "Point Glasses"));
    m_Figure = figure->Get<Animator>();
    m_Figure->Play(KSGlobalDefine::ANIMATION_READY);
}

SceneObject* KSOutfitLoader::LoadItem(std::int64_t item, SceneObject* parent) const
{
    const OutfitItem* const row = OutfitItem::Resolve(item);
    if (!row || !parent)
        return nullptr;
    const bool isMale = KSGameTools::GetGenderByBody(m_Shown.Body) == CoreObjects::EGender::Male;
    const auto model = KESTOVA::AssetBundles::AssetBundleLoader::LoadAsset<Template>(
        KSGlobalDefine::BUNDLE_OUTFIT_ITEM, row->Prefab() + (isMale ? "_WM" : "_BF"));
    if (!model)
        return nullptr;
    SceneObject& made = Instantiate(*model, parent);
    KSCoreTools::SetLayer(made, parent->Layer());
    return &made;
}
