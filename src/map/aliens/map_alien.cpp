/*
 * Builds an alien on the map and handles the tap on it. Spawn finds the model through the card,
 * places the object, then adds the figure, the pop-up and the rarity effect. A tap ends in
 * OnZoomIn, which moves the camera and opens the engage window on arrival.
 */
#include "map/aliens/map_alien.h"

#include "app/content/cast.h"
#include "app/platform.h"
#include "app/tools/unit_display.h"
#include "base/numbers.h"
#include "datacenters/game_config.h"
#include "kit/chance.h"
#include "kit/content_names.h"
#include "map/map_access.h"
#include "map/map_assets.h"
#include "map/map_links.h"
#include "map/reports/place_reports.h"
#include "map/town/town_page.h"
#include "map/view/zoom_in.h"

REGISTER_COMPONENT(MapAlien, "MapAlien");

MapAlien* MapAlien::Spawn(Identity identity, SceneObject& parent, Vec3 localPosition)
{
    using namespace KSGlobalDefine;
    // A card without a readable number gives unit 0, for which the model is looked up like for any
    // other.
    const std::int64_t unit = Numbers::ParseInt32(identity.Card->MapCall()).value_or(0);
    const Asset<Template> model = Cast::Model(unit);
    // The model is checked first, so that no bare object is left on the map without one.
    SceneObject* const object = model ? MapAssets::Spawn("MapAlien", parent) : nullptr;
    if (!object)
        return nullptr;
    object->Position(localPosition);
    object->Euler({0, Chance::Below(360), 0});

    MapAlien& alien = *object->Get<MapAlien>();
    alien.m_Identity = std::move(identity);
    // Multiplies the scale that the template already has, rather than replacing it.
    alien.m_Body->Scale(alien.m_Body->Scale() * KSGameTools::UnitScale(unit, UNITSCALE_MAP));
    const UnitModel& figure = *MapAssets::Spawn(model, *alien.m_Body)->Get<UnitModel>();
    alien.PlayPopup();
    constexpr std::pair<int, std::string_view> RarityEffects[] = {
        {2, VFX_MAP_RARE}, {3, VFX_MAP_EPIC}, {4, VFX_MAP_LEGENDARY}};
    // Reads the card through m_Identity, which must be set by now. Rarities outside 2 to 4 get no
    // effect.
    for (const auto& [rarity, effect] : RarityEffects)
        if (alien.CardData()->Rarity() == rarity)
            MapAssets::Spawn(effect, figure.Point(UnitModel::EffectPoint));
    return &alien;
}

void MapAlien::PlaySpawnSignal()
{
    if (KSGameConfigDataCenter::GConfig().PlayAlienSpawnSFX() && UITownPage::Instance)
        UITownPage::Instance->PlayAlienShowUpSound();
    if (KSGameConfigDataCenter::GConfig().VibrateOnAlienSpawn())
        Platform::Vibrate();
}

void MapAlien::PlayPopup()
{
    // Removes the previous pop-up, so that repeated calls do not pile them up.
    Destroy(m_Popup.Get());
    m_Popup = MapAssets::Spawn(KSGlobalDefine::VFX_MAP_POPUP, *m_Body);
}

LatLng MapAlien::Latlng() const { return KSMapsExt::ToLatLng(Object().WorldPosition()); }

void MapAlien::OnZoomIn()
{
    // The engage window waits for OnArrived; the report below is made without waiting for it.
    KSZoomIn::Instance->In({.Target = Object(), .Distance = m_DistanceMin, .OffsetY = m_OffsetY, .OnArrived = [this] {
                                MapLinks::ShowEngageUI(Ref(*this));
                            }});
    KSZoomIn::Instance->HideGameObjectByLayer(Object());
    KSMapsExt::PlayableLocationsService().ReportPresentedPlace(EPlayableLocationsType::Alien, {PlaceID(), Latlng()});
}
