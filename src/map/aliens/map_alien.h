// An alien on the map, at a place or around the avatar. A tap zooms onto it and opens the engage window.
#pragma once

#include "datacenters/mission_lookups.h"
#include "geo/lat_lng.h"
#include "map/playable/map_tappable.h"

class MapAlien final : public MapTappable
{
public:
    static void Describe(auto& type)
    {
        type.Field("Body", &MapAlien::m_Body);
        type.Field("DistanceMin", &MapAlien::m_DistanceMin);
        type.Field("OffsetY", &MapAlien::m_OffsetY);
    }

    struct Identity
    {
        const CoreObjects::Card* Card = nullptr;
        int Level = 1;
        CoreID MissionID = {};    // The Mission rolled for its place, or the entity that it represents.
        std::string PlaceID = {}; // Empty when it belongs to no place.
    };

    // Spawns it with its model, its pop-up and the effect of its rarity. Null when the content has no model for the
    // card.
    static MapAlien* Spawn(Identity identity, SceneObject& parent, Vec3 localPosition = {0, 0, 0});

    // The sound and the vibration for an alien that spawns, if the config enables them.
    static void PlaySpawnSignal();
    void PlayPopup();

    const CoreObjects::Card* CardData() const { return m_Identity.Card; }
    int Level() const { return m_Identity.Level; }
    const CoreID& MissionID() const { return m_Identity.MissionID; }
    const std::string& PlaceID() const { return m_Identity.PlaceID; }
    LatLng Latlng() const;
    SceneObject& Body() const { return *m_Body; } // At the scale of its model.

    void OnZoomIn();

private:
    bool IsValid() override { return CheckReach(); }
    void EVTPointerUp() override { OnZoomIn(); }

    Ref<SceneObject> m_Body;
    float m_DistanceMin = 60, m_OffsetY = 0; // The camera's placement when zoomed in.
    Identity m_Identity;
    Ref<SceneObject> m_Popup;
};
