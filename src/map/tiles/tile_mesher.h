// Turns a vector tile into meshes. Runs on a worker thread.
#pragma once

#include "engine/graphics/mesh.h"
#include "geo/vector_tile.h"
#include "map/tiles/map_style.h"

// Buildings that touch this circle are lowered, so that they hide nothing there.
struct LoweredArea
{
    static constexpr float HeightLeft = 0.05f; // A part of it.

    float HeightOf(Vec3 building) const; // As the shader has it.

    Vec2 Center{0, 0};
    float Radius = 0; // 0: none are.
};

// A square part of a tile: the unit of frustum culling and of uploads.
struct TileChunk
{
    float RoofHeightAt(Vec3 point, const LoweredArea& lowered = {}) const; // 0 outside buildings.

    std::array<std::shared_ptr<const Mesh>, MapSurfaceCount> Meshes; // By surface; null where it has none.
    Vec3 Center{0, 0, 0};
};

constexpr float MapGroundLevel = -1.6f; // Flat surfaces are stacked from here up to 0, where the game's objects are.

// In metres east (x) and north (z) of the tile's north-west corner. `buildingScale` stretches the buildings' height.
std::vector<TileChunk> BuildTileMeshes(const Geo::VectorTile& tile, float tileSize, float buildingScale);
