// Draws the ground and the loaded tiles: one draw item for each surface of each chunk, however many buildings it has.
#pragma once

#include "engine/graphics/drawing.h"
#include "geo/tile_id.h"
#include "map/tiles/tile_mesher.h"

#include <map>

class TileRenderer final : public Drawable
{
public:
    static void Describe(auto& type)
    {
        type.Field("Surfaces", &TileRenderer::m_Surfaces);
        type.Field("DetailDistance", &TileRenderer::m_DetailDistance);
    }

    // The chunks appear over the next frames, the nearest first, so that no frame uploads a whole tile.
    void Add(Geo::TileID id, Vec3 northWest, std::vector<TileChunk> chunks);
    void Remove(Geo::TileID id) { m_Tiles.erase(id); }
    bool IsRevealing() const;

    // The roof height at a point, or 0: objects inside a building are placed on its roof.
    float HeightAt(Vec3 point) const;
    void LowerBuildings(const LoweredArea& area) { m_Lowered = area; }

    void Light(const Daylight& light);
    bool MixedZoom = false; // LOD: skips the details of far chunks.

    void OnUpdate() override;
    void Face(const Camera& camera) override;
    void Draw(std::vector<DrawItem>& items) override;

private:
    struct Tile
    {
        Vec3 Position;
        std::vector<TileChunk> Chunks;
        std::size_t Revealed = 0;
    };

    std::vector<SurfaceStyle> m_Surfaces;
    float m_DetailDistance = 700;
    std::map<Geo::TileID, Tile> m_Tiles;
    LoweredArea m_Lowered;
    Vec3 m_Eye{0, 0, 0};
    float m_ViewDistance = 0;
};
