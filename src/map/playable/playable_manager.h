// Keeps the places around the player in sync with the server, and turns them into map objects: one at a time, the
// nearest first. Its loops run while the map's scene is active.
#pragma once

#include "kit/iks_singleton.h"
#include "map/playable/place_cache.h"

class KSPlayable;

class KSPlayableManager final : public IKSSingleton<KSPlayableManager>
{
public:
    // Refetches and rerolls the place's slots within a second. An empty id is ignored.
    void Push2PlaceIDs(const std::string& placeID);

    const KSPlayableLocationsManager& Locations() const { return m_Locations; }

    bool LockPlayable = false; // For the tutorial: no cells are loaded.

    void OnEnable() override;
    void OnFirstFrame() override;

private:
    void Init() override;
    void DrainMapUpdates();

    Routine CoEnterMap();
    Routine CoCells();
    Routine CoPlace();
    Routine CoDidCreate();
    Routine CoUpdateZones();
    bool MayAskServer() const;
    void SortCreationQueue();
    void Create(const PlacePtr& place);

    KSPlayableLocationsManager m_Locations;
    std::optional<LatLng> m_LastLatLng;    // The position of the last answered enter-map request.
    std::vector<std::string> m_PlaceIDs;   // Queued for the next places request.
    std::vector<PlacePtr> m_CreationQueue; // The last one is created next.
    double m_NextSortTime = 0;
    std::unordered_map<std::string, Ref<KSPlayable>> m_Objects; // By place.
};
