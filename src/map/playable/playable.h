// Base of the map objects that represent a place: aliens, supply points and branches.
#pragma once

#include "map/location/map_avatar.h"
#include "map/playable/map_tappable.h"
#include "map/playable/place_cache.h"

class KSPlayable : public MapTappable
{
public:
    static void Describe(auto& type)
    {
        type.Field("Body", &KSPlayable::m_Body);
        type.Field("DrawDistance", &KSPlayable::m_DrawDistance);
        type.Field("Duration", &KSPlayable::m_Duration);
        type.Field("OffsetY", &KSPlayable::m_OffsetY);
        type.Field("Distance", &KSPlayable::m_Distance);
    }

    void Assign(PlacePtr place, Vec3 position);
    const PlacePtr& Place() const { return m_Place; }
    Vec3 Position() const { return Object().Position(); }

    // Computes which of the avatar's zones it is in. The manager calls it a few times a second.
    void UpdateZones();

protected:
    static constexpr int NoDataText = 1000606;

    const AgentZones& Zones() const { return m_Zones; }
    virtual void Refresh(const AgentZones& before) = 0; // Called after each UpdateZones().
    void RequestData() const;

    // Flies the camera onto it, and hides the other map objects until it flies back.
    void ZoomIn();
    virtual void OnCompleteByZoomIn() {}
    virtual void OnStartByZoomOut() {}
    virtual void OnCompleteByZoomOut() {}

private:
    Ref<SceneObject> m_Body; // Inactive beyond the draw distance.
    float m_DrawDistance = 500;
    float m_Duration = 2;   // The duration of the camera's flights.
    float m_OffsetY = 27;   // The camera stops this much higher,
    float m_Distance = -80; // and this far behind the object.

    PlacePtr m_Place;
    AgentZones m_Zones;
};
