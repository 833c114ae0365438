/*
 * Builds the content path of an asset from a unit, card, element or buff and loads it. Units and
 * cards go by their serial and elements by their name, while BuffEffect chooses between no effect,
 * the buff's own and a shared one.
 */
#include "app/content/cast.h"

#include "coreobjects/records/battle/buffs.h"
#include "kit/assetbundles/asset_bundle_loader.h"

namespace Cast {

namespace {

// The folder is a copy that the element's name is appended to, so it has to end with a slash.
Asset<Template> OfElement(std::string folder, Element element)
{
    return LoadAsset<Template>(folder.append(Names(element)[static_cast<std::size_t>(element)]));
}

} // namespace

Asset<Template> Model(std::int64_t unit)
{
    return KESTOVA::AssetBundles::AssetBundleLoader::LoadAsset<Template>("battle/ai", std::to_string(unit));
}

Asset<Picture> Face(std::int64_t unit) { return LoadAsset<Picture>("common/Face" + std::to_string(unit)); }
Asset<Picture> Portrait(std::int64_t card) { return LoadAsset<Picture>("portraits/" + std::to_string(card)); }
Asset<Picture> Figure(std::int64_t card) { return LoadAsset<Picture>("figures/" + std::to_string(card)); }

Asset<Template> Projectile(Element element) { return OfElement("projectiles/", element); }
Asset<Template> MuzzleEffect(Element element) { return OfElement("effects/muzzle/", element); }
Asset<Template> HitEffect(Element element) { return OfElement("effects/hit/", element); }
Asset<Template> AreaEffect(Element element) { return OfElement("effects/area/", element); }

// An effect is named after the buff's icon; buffs without one of their own share a default buff and debuff effect.
Asset<Template> BuffEffect(const CoreObjects::Buff& buff)
{
    constexpr int Good = 1, Bad = 3;
    if (buff.BuffType() != Good && buff.BuffType() != Bad)
        return nullptr;
    const std::string icon = buff.Icon();
    // Keeps what follows the last slash: "icons/burn" leads to "effects/buff/burn". Without a
    // slash rfind returns npos, and adding 1 wraps it to 0, so the whole name is used.
    const std::string own = "effects/buff/" + icon.substr(icon.rfind('/') + 1);
    // Looks for the file first, so that a missing effect leads to the shared one instead of a null
    // asset.
    if (Content::Read("templates/" + own + ".yaml"))
        return LoadAsset<Template>(own);
    return LoadAsset<Template>(buff.BuffType() == Good ? "effects/buff/good" : "effects/buff/bad");
}

} // namespace Cast
