/*
 * Keeps the loaded tiles, reveals their chunks bit by bit and lists what to draw. Add sorts a
 * tile's chunks by distance from the eye that Face last stored; OnUpdate raises the number
 * revealed, and Draw lists only those. HeightAt and Draw share the lowered area, so that objects
 * stand on the roofs as shown.
 */
#include "map/tiles/tile_renderer.h"

#include "engine/core/scene_object.h"

#include <glm/geometric.hpp>

#include <algorithm>

REGISTER_COMPONENT(TileRenderer, "MapTiles");

void TileRenderer::Add(Geo::TileID id, Vec3 northWest, std::vector<TileChunk> chunks)
{
    std::ranges::sort(chunks, {},
                      [&](const TileChunk& chunk) { return glm::distance(northWest + chunk.Center, m_Eye); });
    // A tile with the same id is replaced and starts again with nothing revealed.
    m_Tiles[id] = {northWest, std::move(chunks)};
}

bool TileRenderer::IsRevealing() const
{
    return std::ranges::any_of(m_Tiles,
                               [](const auto& tile) { return tile.second.Revealed < tile.second.Chunks.size(); });
}

float TileRenderer::HeightAt(Vec3 point) const
{
    float height = 0;
    for (const auto& [id, tile] : m_Tiles) {
        // Roof vertices are relative to their tile, so the circle must be moved there as well.
        const LoweredArea lowered{m_Lowered.Center - Vec2(tile.Position.x, tile.Position.z), m_Lowered.Radius};
        for (const TileChunk& chunk : tile.Chunks)
            height = std::max(height, chunk.RoofHeightAt(point - tile.Position, lowered));
    }
    return height;
}

void TileRenderer::Light(const Daylight& light)
{
    for (SurfaceStyle& style : m_Surfaces)
        style.Tint = style.At(light);
}

void TileRenderer::OnUpdate()
{
    // Shared by all tiles and checked before each chunk, so a chunk of any size gets through: with
    // 5000 vertices each, three appear in a frame and leave -3000.
    std::ptrdiff_t budget = 12'000; // Vertices.
    for (auto& [id, tile] : m_Tiles)
        for (; budget > 0 && tile.Revealed < tile.Chunks.size(); ++tile.Revealed)
            for (const auto& mesh : tile.Chunks[tile.Revealed].Meshes)
                budget -= mesh ? std::ssize(mesh->Vertices()) : 0;
}

void TileRenderer::Face(const Camera& camera)
{
    m_Eye = camera.Object().WorldPosition();
    m_ViewDistance = camera.Far;
}

void TileRenderer::Draw(std::vector<DrawItem>& items)
{
    constexpr Quat NoRotation{1, 0, 0, 0};
    // Not a rectangle: it carries the circle's centre, its radius and the part of the height that
    // is left.
    const Rect lowered{m_Lowered.Center, {m_Lowered.Radius, LoweredArea::HeightLeft}};
    for (const SurfaceStyle& style : m_Surfaces) {
        if (style.Surface == MapSurface::Ground) { // One plane that stays under the camera.
            static const std::shared_ptr<const Mesh> plane = ShapeMesh(Shape::Plane);
            const Vec3 size(4 * m_ViewDistance, 1, 4 * m_ViewDistance);
            items.push_back({plane.get(), &style, Compose({m_Eye.x, MapGroundLevel, m_Eye.z}, NoRotation, size)});
            continue;
        }
        for (const auto& [id, tile] : m_Tiles) {
            // One matrix serves all chunks, as their vertices are relative to the tile.
            const Mat4 toWorld = Compose(tile.Position, NoRotation, Vec3(1));
            for (const TileChunk& chunk : std::span(tile.Chunks).first(tile.Revealed)) {
                const Mesh* const mesh = chunk.Meshes[static_cast<int>(style.Surface)].get();
                const bool isFar = MixedZoom && glm::distance(tile.Position + chunk.Center, m_Eye) > m_DetailDistance;
                // The items point to meshes and styles held here, which must outlive the list.
                if (mesh && !(style.IsDetail && isFar))
                    items.push_back({.Mesh = mesh,
                                     .Material = &style,
                                     .ToWorld = toWorld,
                                     .Clip = style.IsOfBuilding() ? std::optional(lowered) : std::nullopt});
            }
        }
    }
}
