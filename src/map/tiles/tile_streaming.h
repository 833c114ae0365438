// Streams the map: fetches the tiles around the player from the server, builds their meshes on worker threads and
// unloads those left behind. It also defines scene space: metres east (x) and north (z) of the first position fix.
#pragma once

#include "engine/core/event.h"
#include "engine/services/http.h"
#include "map/tiles/tile_renderer.h"

#include <future>

class KSDynamicMapsService final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Renderer", &KSDynamicMapsService::m_Renderer);
        type.Field("Focus", &KSDynamicMapsService::m_Focus);
        type.Field("MaxDistance", &KSDynamicMapsService::MaxDistance);
        type.Field("ExtrudedAreaScale", &KSDynamicMapsService::m_ExtrudedAreaScale);
    }

    // Sets the origin and starts loading, unless it has an origin near the position.
    void StartAt(LatLng position);
    Event<> OnOriginMoved; // Scene space is another one: whatever stands in it is out of place.

    Vec3 ToScene(LatLng position) const;
    LatLng ToLatLng(Vec3 point) const { return m_Frame.FromLocal({point.x, point.z}); }

    Vec3 OnSurface(Vec3 point) const { return {point.x, m_Renderer->HeightAt(point), point.z}; }
    void LowerBuildings(const LoweredArea& area) { m_Renderer->LowerBuildings(area); }

    // Floating origin: moves the origin to the camera, and the camera with it; returns the offset to apply to other
    // objects.
    Vec3 RecenterWorld(SceneObject& camera);

    bool Loading() const; // Whether tiles around the player are still loading.
    // "all" or "partly" when the server has made up the streets here, because it can't reach the real ones. It is asked
    // again. Nullopt while there are none at all.
    std::optional<std::string> GeneratedAt(LatLng position) const;
    Event<Geo::TileID> OnTileReplaced; // The real streets have arrived.
    std::size_t TileCount() const { return m_Tiles.size(); }

    float MaxDistance = 1000;
    Event<> OnMapLoadStarted;

    void OnUpdate() override;

private:
    // A tile goes from the download to the mesh job, and has neither once it is shown or has failed.
    struct Tile
    {
        std::optional<HttpExchange> Download;
        std::future<std::optional<std::vector<TileChunk>>> Meshing; // Nullopt: the tile is corrupt.
        std::optional<double> RetryAt;
        std::optional<std::string> Generated;
    };

    void SetOrigin(LatLng position);
    void RefreshView();
    void UnloadUnseen();
    void Advance(Geo::TileID id, Tile& tile);

    Ref<TileRenderer> m_Renderer;
    Ref<SceneObject> m_Focus;      // The camera's orbit target.
    float m_ExtrudedAreaScale = 1; // Scales the buildings' height.
    Geo::LocalFrame m_Frame;
    bool m_IsStarted = false;
    std::map<Geo::TileID, Tile> m_Tiles;
    double m_NextRefresh = 0, m_NextUnload = 0;
};
