/*
 * Gives a place its spot in the scene and keeps its map object in step with the avatar. Each
 * UpdateZones() shows or hides the body, then passes the old zones to Refresh(), where the
 * subclasses react to changes.
 */
#include "map/playable/playable.h"

#include "engine/animation/tween.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_manager.h"
#include "map/reports/place_reports.h"
#include "map/tiles/tile_streaming.h"
#include "map/view/zoom_in.h"

void KSPlayable::Assign(PlacePtr place, Vec3 position)
{
    // UpdateZones() measures from the position and leads to Refresh(), which reads Place(), so
    // both are set before it.
    m_Place = std::move(place);
    Object().Position(position);
    UpdateZones();
}

void KSPlayable::UpdateZones()
{
    const KSMoveAvatar& avatar = KSGameWorld::Instance->Avatar();
    if (const bool isDrawn = avatar.DistanceTo(Position()) <= m_DrawDistance; m_Body && m_Body->Active() != isDrawn) {
        m_Body->Active(isDrawn);
        if (isDrawn) {
            m_Body->Scale(Vec3(0.01f));
            Tween(m_Body).Scale(1, 0.5f, Ease::OutBack);
        }
    }
    if (m_Body && m_Body->Active())
        Object().Position(KSMapsExt::DynamicMapsService().OnSurface(Position()));
    // m_Zones already holds the new zones when Refresh() runs; exchange() hands it the old ones.
    Refresh(std::exchange(m_Zones, avatar.ZonesAt(Position())));
}

void KSPlayable::RequestData() const { KSPlayableManager::Instance->Push2PlaceIDs(m_Place->ID); }

void KSPlayable::ZoomIn()
{
    const auto arrived = [this] {
        OnCompleteByZoomIn();
        KSMapsExt::PlayableLocationsService().ReportPresentedPlace(m_Place->PlayableLocationsType, m_Place->Point);
    };
    // m_Distance is negative behind the object, so the default of -80 is passed as 80.
    KSZoomIn::Instance->In({Object(), -m_Distance, m_OffsetY, m_Duration, arrived, [this] { OnStartByZoomOut(); },
                            [this] { OnCompleteByZoomOut(); }});
    KSZoomIn::Instance->HideGameObjectByLayer(Object());
}
