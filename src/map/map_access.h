// Static accessors for the parts of the map. They need a map world.
#pragma once

#include "geo/place.h"
#include "kit/iks_singleton.h"

class GpsInterface;
class KSDynamicMapsService;
class KSPlayableLocationsService;

class KSMapsExt final : public IKSSingleton<KSMapsExt>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Gps", &KSMapsExt::m_GpsInterface);
        type.Field("Maps", &KSMapsExt::m_DynamicMapsService);
        type.Field("Reports", &KSMapsExt::m_PlayableLocationsService);
        type.Field("BranchRoot", &KSMapsExt::m_BranchRoot);
        type.Field("SupplyRoot", &KSMapsExt::m_SupplyRoot);
        type.Field("AlienRoot", &KSMapsExt::m_AlienRoot);
    }

    static ::GpsInterface& GpsInterface();
    static KSDynamicMapsService& DynamicMapsService();
    static KSPlayableLocationsService& PlayableLocationsService();
    static SceneObject& RootOf(EPlayableLocationsType kind); // The parent of the map objects of a kind.

    static LatLng GetLatLng(); // The player's position.
    static Vec3 ToScene(LatLng position);
    static LatLng ToLatLng(Vec3 point);

    // Whether the map is visible: the lobby is on the town page, and no window or message covers it.
    static bool IsMapInFront();

    // For the tutorial: unlocks the branches one by one.
    static void UnlockAllBranchFTUE();

private:
    Routine CoUnlockBranches();

    Ref<::GpsInterface> m_GpsInterface;
    Ref<KSDynamicMapsService> m_DynamicMapsService;
    Ref<KSPlayableLocationsService> m_PlayableLocationsService;
    Ref<SceneObject> m_BranchRoot, m_SupplyRoot, m_AlienRoot;
};
