/*
 * Builds the meshes of one map tile, split into square chunks with a mesh for each surface in use.
 * BuildTileMeshes hands the features of each layer to a TileMesher, which appends flat areas,
 * ribbons, fringes, walls, trees and boats to the builders of the chunks they lie in; Finish then
 * turns the builders into meshes. Input points run from 0 to 1 across the tile with y to the
 * south, and At converts them to metres with z to the north. Water must be added before piers, as
 * boats are moored only in water already known. Roof heights are later read back from the finished
 * vertices.
 */
#include "map/tiles/tile_mesher.h"

#include "engine/graphics/mesh_builder.h"
#include "geo/polygons.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using Geo::TileFeature;
using Geo::TilePath;
using Geo::TilePoint;

constexpr int ChunksPerSide = 4;
constexpr float RoadWidth = 7, BorderWidth = 2, WaterwayWidth = 7, BuildingHeight = 0.8f;
constexpr float TextureRepeats = 24; // Per tile; an integer, so that the patterns of neighbours meet.
constexpr Vec3 MapUp{0, 1, 0};

// Far enough apart to avoid z-fighting at the horizon.
float LevelOf(MapSurface surface)
{
    // The order of MapSurface is thus also the stacking order: Water, three places before Ground,
    // lies at -1.12 and MainRoad, nine before it, at -0.16. Surfaces listed after Ground would end
    // up below it, so they need a height of their own.
    return MapGroundLevel +
           0.16f * static_cast<float>(static_cast<int>(MapSurface::Ground) - static_cast<int>(surface));
}

Color Gray(float brightness) { return {brightness, brightness, brightness, 1}; }

// Baked sunlight from the south-west.
float Brightness(Vec3 normal) { return 0.8f + 0.2f * glm::dot(normal, Vec3(-0.75f, 0.3f, -0.6f)); }

// From 0 to 1.
float Variation(TilePoint point, int salt)
{
    // The salt gives one point several values, such as a tree's size, turn and colour. As nothing
    // but the point and the salt goes in, no random state has to be kept.
    return static_cast<float>(Geo::HashPoint(Geo::HashPoint(point), salt) % 256) / 255;
}

// Whether the edge is only an artefact of clipping.
bool IsOnTileBorder(TilePoint a, TilePoint b)
{
    // Both ends must lie on the same side of the tile. The exact comparison relies on clipped
    // points having a coordinate of precisely 0 or 1.
    return (a.x == b.x && (a.x == 0 || a.x == 1)) || (a.y == b.y && (a.y == 0 || a.y == 1));
}

// To the left of a direction on the ground.
Vec3 LeftOf(Vec3 direction) { return glm::normalize(Vec3(-direction.z, 0, direction.x)); }

// The mitre offset of a line of width 1 to the left of both edges. Sharp corners are clamped.
Vec3 Mitre(Vec3 leftBefore, Vec3 leftAfter)
{
    // On a straight line this gives the plain left vector, and at a right angle one of length
    // 1.41, which keeps the width constant around the bend. The clamp sets in when the turn
    // exceeds 120 degrees, where the length has reached 2; a full reversal gives 0 instead of a
    // division by zero.
    return (leftBefore + leftAfter) / std::max(1 + glm::dot(leftBefore, leftAfter), 0.5f);
}

// Serves a single tile: the Add methods may be called many times, then Finish once. All geometry
// gathers in m_Builders, while m_Building, m_Waters and m_Boats carry what one step leaves for
// later ones.
class TileMesher
{
public:
    TileMesher(float tileSize, float buildingScale) : m_Size(tileSize), m_BuildingScale(buildingScale) {}

    void AddLand(const TileFeature& feature)
    {
        constexpr std::string_view GreenClasses[] = {"grass", "wood",     "farmland", "wetland",   "pitch",
                                                     "zoo",   "cemetery", "stadium",  "playground"};
        const bool isGreen = std::ranges::find(GreenClasses, feature.Class) != std::end(GreenClasses);
        if (!isGreen && feature.Class != "sand")
            return;
        for (const Geo::Polygon& polygon : Geo::Triangulate(feature)) {
            Fill(isGreen ? MapSurface::Green : MapSurface::Sand, polygon);
            if (feature.Class == "wood" || feature.Class == "grass")
                PlantTrees(polygon, feature.Class == "wood" ? 260 : 620);
        }
    }

    void AddWater(const TileFeature& feature)
    {
        if (feature.Brunnel == "tunnel")
            return;
        ForEachLine(feature, [&](const TilePath& line) { Ribbon(MapSurface::Water, line, WaterwayWidth); });
        for (const Geo::Polygon& polygon : Geo::Triangulate(feature)) {
            Fill(MapSurface::Water, polygon);
            // Kept for MoorBoats. Waterways drawn as ribbons aren't recorded, so no boat lies in
            // them.
            m_Waters.push_back(polygon.Rings);
            // The area is in parts of the tile, so it takes the size squared to get square metres:
            // 0.001 of a tile of 1200 m is 1440, a pond. Its shore is 1.5 m wide, since 8 m could
            // cover most of it.
            const bool isPond = Geo::SignedArea(polygon.Rings[0]) * m_Size * m_Size < 2000;
            for (const TilePath& ring : polygon.Rings)
                Fringe(MapSurface::Shore, ring, LevelOf(MapSurface::Shore), isPond ? -1.5f : -8, 0);
        }
    }

    void AddTransport(const TileFeature& feature)
    {
        if (feature.Brunnel == "tunnel")
            return;
        // Areas come first, because a class such as "bridge" has no entry among the ways below and
        // leaves the method there.
        if (feature.Class == "pier" || feature.Class == "path" || feature.Class == "bridge")
            for (const Geo::Polygon& polygon : Geo::Triangulate(feature)) {
                Fill(MapSurface::Pier, polygon);
                if (feature.Class == "pier")
                    MoorBoats(polygon.Rings[0]);
            }

        struct Way
        {
            std::string_view Class;
            MapSurface Surface;
            float Width;
        };
        using enum MapSurface;
        constexpr Way Ways[] = {{"motorway", MainRoad, RoadWidth},
                                {"trunk", MainRoad, RoadWidth},
                                {"primary", MainRoad, RoadWidth},
                                {"secondary", MainRoad, RoadWidth},
                                {"tertiary", Road, RoadWidth},
                                {"minor", Road, RoadWidth},
                                {"service", Road, RoadWidth / 2},
                                {"pier", Pier, 4},
                                {"rail", RoadBorder, 2.5f},
                                {"track", Path, 2.5f},
                                {"path", Path, 1.8f}};
        const auto way = std::ranges::find(Ways, feature.Class, &Way::Class);
        if (way == std::end(Ways))
            return;
        ForEachLine(feature, [&](const TilePath& line) {
            Ribbon(way->Surface, line, way->Width);
            if (way->Surface == MapSurface::Pier)
                MoorBoats(line);
            // The border is a wider ribbon on a lower level: 9 m under a road of 7 m shows 1 m on
            // each side. As all borders lie below all roads, none cuts across another road at a
            // crossing.
            if (way->Surface == MainRoad || way->Surface == Road)
                Ribbon(RoadBorder, line, way->Width + BorderWidth);
        });
    }

    void AddBuilding(const TileFeature& feature)
    {
        constexpr Color RoofTints[] = {Color{1, 1, 1, 1},         Color{0.93f, 0.95f, 1, 1}, Color{1, 0.9f, 0.82f, 1},
                                       Color{1, 0.76f, 0.68f, 1}, Color{0.8f, 0.88f, 1, 1},  Color{1, 0.97f, 0.92f, 1}};
        for (const Geo::Polygon& polygon : Geo::Triangulate(feature)) {
            // Far lower than in reality, so that buildings hide nothing; tall ones only stand out a little.
            const TilePoint corner = polygon.Rings[0][0];
            // With a height of 20 the root is 2.24, and a variation of 0.5 adds 0.35, so the roof
            // is at about 2.07 for a scale of 1. The variation also sets apart neighbours of equal
            // height.
            const float storeys = std::sqrt(std::clamp(feature.Height / 4, 1.0f, 7.0f)) + 0.7f * Variation(corner, 0);
            const float height = BuildingHeight * m_BuildingScale * storeys;
            // Must be set before the first vertex of the building. Every vertex carries it in
            // place of a normal, so that roof, walls and fringes are lowered together.
            m_Building = BoundsOf(polygon.Rings[0]);
            Fill(MapSurface::Roof, polygon, height, RoofTints[Geo::HashPoint(corner) % std::size(RoofTints)]);
            for (const TilePath& ring : polygon.Rings) {
                Walls(ring, height);
                // The edge lies just above the roof and runs inwards, opaque throughout. The foot
                // runs 5 m outwards and fades to nothing.
                Fringe(MapSurface::RoofEdge, ring, height + 0.15f, -0.8f, 1);
                Fringe(MapSurface::BuildingFoot, ring, 0.05f, 5, 0);
            }
        }
    }

    std::vector<TileChunk> Finish()
    {
        std::vector<TileChunk> chunks(m_Builders.size());
        for (std::size_t i = 0; i < chunks.size(); ++i) {
            auto& meshes = chunks[i].Meshes;
            // Undoes the index of BuilderAt: chunk 6 is column 2 of row 1, so its middle is at
            // 0.625 and 0.375 of the tile.
            chunks[i].Center = At((TilePoint(i % ChunksPerSide, i / ChunksPerSide) + 0.5f) / float{ChunksPerSide}, 0);
            for (std::size_t surface = 0; surface < MapSurfaceCount; ++surface)
                if (!m_Builders[i][surface].Empty()) {
                    meshes[surface] = m_Builders[i][surface].Build();
                    meshes[surface]->BoundingSphere(); // Computes the bounds here, not on the main thread.
                }
            // The windows are the same geometry drawn again with another material. This has to
            // follow the loop, when the wall mesh exists; without walls both stay null.
            meshes[static_cast<int>(MapSurface::Windows)] = meshes[static_cast<int>(MapSurface::Wall)];
        }
        return chunks;
    }

private:
    // There is no offset, so with a height of 0 it also converts differences of points into
    // directions.
    Vec3 At(TilePoint point, float height) const { return {point.x * m_Size, height, -point.y * m_Size}; }

    // The middle of a building in x and z, and its radius in y: see engine/render/draw_list.h.
    Vec3 BoundsOf(const TilePath& ring) const
    {
        TilePoint low = ring[0], high = ring[0];
        for (const TilePoint point : ring)
            low = glm::min(low, point), high = glm::max(high, point);
        // Half the diagonal of the bounding box, so the circle encloses the building: 25 m for a
        // box of 30 by 40 m.
        return At((low + high) / 2.0f, glm::distance(low, high) / 2 * m_Size);
    }

    MeshBuilder& BuilderAt(TilePoint point, MapSurface surface)
    {
        // A coordinate of exactly 1 would give index 4, past the last chunk, hence the clamp.
        const auto index = [](float along) { return std::clamp(int(along * ChunksPerSide), 0, ChunksPerSide - 1); };
        return m_Builders[index(point.y) * ChunksPerSide + index(point.x)][static_cast<int>(surface)];
    }

    std::uint32_t AddFlat(MeshBuilder& mesh, Vec3 position, const Color& color = {}) const
    {
        // Texture coordinates follow the position in the tile, not the shape, so the pattern runs
        // on unbroken between adjoining triangles.
        return mesh.Add(position, m_Building, Vec2(position.x, -position.z) * (TextureRepeats / m_Size), color);
    }

    template <class Visit> static void ForEachLine(const TileFeature& feature, Visit visit)
    {
        // Clipping can split a path that leaves the tile and returns, so one path may be visited
        // as several lines.
        if (feature.Type == TileFeature::Geometry::Lines)
            for (const TilePath& path : feature.Paths)
                for (const TilePath& line : Geo::ClipToTile(path))
                    visit(line);
    }

    void Fill(MapSurface surface, const Geo::Polygon& polygon) { Fill(surface, polygon, LevelOf(surface), {}); }
    void Fill(MapSurface surface, const Geo::Polygon& polygon, float height, const Color& color)
    {
        for (const auto& [a, b, c] : polygon.Triangles) {
            // A triangle goes as a whole to the chunk of its centroid and may reach over that
            // chunk's edge. Corners aren't shared, since the next triangle can belong to another
            // mesh.
            MeshBuilder& mesh = BuilderAt((a + b + c) / 3.0f, surface);
            const std::uint32_t first = AddFlat(mesh, At(a, height), color);
            AddFlat(mesh, At(b, height), color);
            AddFlat(mesh, At(c, height), color);
            mesh.AddTriangle(first, first + 1, first + 2);
        }
    }

    // A line with mitred bends and rounded ends.
    void Ribbon(MapSurface surface, TilePath line, float width)
    {
        // Two equal points in a row would make an edge without direction, which LeftOf can't
        // normalize.
        line.erase(std::unique(line.begin(), line.end()), line.end());
        if (line.size() < 2)
            return;
        MeshBuilder& mesh = BuilderAt(line[line.size() / 2], surface);
        const float height = LevelOf(surface), half = width / 2;
        const auto leftOf = [&](std::size_t edge) { return LeftOf(At(line[edge + 1] - line[edge], 0)); };
        std::optional<std::uint32_t> before;
        // Adds a left and a right vertex and joins them to the previous pair. The calls must
        // therefore go from one end of the line to the other, caps included.
        const auto addRung = [&](Vec3 middle, Vec3 left) {
            const std::uint32_t rung = AddFlat(mesh, middle + left * half);
            AddFlat(mesh, middle - left * half);
            if (before)
                mesh.AddQuad(*before, rung, rung + 1, *before + 1);
            before = rung;
        };
        // A rung of half the width, 0.87 of the half width beyond the end, puts its corners on the
        // circle around the end point, as 0.5² + 0.87² is about 1. The end becomes half a hexagon.
        // Lines up to 3 m wide stay square, where this would hardly show.
        const auto addCap = [&](TilePoint end, Vec3 left, float ahead) {
            if (width > 3)
                addRung(At(end, height) + Vec3(left.z, 0, -left.x) * (ahead * 0.87f * half), left * 0.5f);
        };
        const std::size_t lastEdge = line.size() - 2;
        addCap(line.front(), leftOf(0), -1);
        // Each inner point is mitred between the edges before and after it. The first and last
        // have only one edge, which is passed twice and yields its plain left vector.
        for (std::size_t i = 0; i < line.size(); ++i)
            addRung(At(line[i], height), Mitre(leftOf(i == 0 ? 0 : i - 1), leftOf(std::min(i, lastEdge))));
        addCap(line.back(), leftOf(lastEdge), 1);
    }

    // A band along a ring, outside of its polygon or, with a negative width, inside. Its far side has the given alpha.
    void Fringe(MapSurface surface, TilePath ring, float height, float width, float farAlpha)
    {
        ring.erase(std::unique(ring.begin(), ring.end()), ring.end());
        const std::size_t count = ring.size();
        // Indices wrap around, as the ring's last point connects to its first. Left is outside
        // only if outer rings run clockwise seen from above and holes the other way.
        const auto leftOf = [&](std::size_t edge) {
            return LeftOf(At(ring[(edge + 1) % count] - ring[edge % count], 0));
        };
        const Color far = Color().WithAlpha(farAlpha);
        for (std::size_t i = 0; i < count; ++i) {
            const TilePoint a = ring[i], b = ring[(i + 1) % count];
            // A band here would draw a seam through water or a building that continues in the next
            // tile.
            if (IsOnTileBorder(a, b))
                continue;
            MeshBuilder& mesh = BuilderAt(a, surface);
            const std::uint32_t first = AddFlat(mesh, At(a, height));
            AddFlat(mesh, At(b, height));
            // The quad of the next edge computes the same offset for this corner, so the two meet
            // without a gap though they share no vertices.
            AddFlat(mesh, At(b, height) + Mitre(leftOf(i), leftOf(i + 1)) * width, far);
            AddFlat(mesh, At(a, height) + Mitre(leftOf(i + count - 1), leftOf(i)) * width, far);
            mesh.AddQuad(first, first + 1, first + 2, first + 3);
        }
    }

    // The window texture holds 8 by 8 windows.
    void Walls(const TilePath& ring, float height)
    {
        constexpr float WindowSpacing = 3.6f, Storey = 3.4f, PerPicture = 8;
        // Rows of windows between height 0 and the roof, in whole numbers so that none is cut at
        // the top.
        const float rows = std::max(std::round(height / Storey), 1.0f);
        for (std::size_t i = 0; i < ring.size(); ++i) {
            const TilePoint a = ring[i], b = ring[(i + 1) % ring.size()];
            if (a == b || IsOnTileBorder(a, b))
                continue;
            const Vec3 normal = LeftOf(At(b - a, 0));
            // Whole windows again, slightly stretched: a wall of 20 m gets 5. One shorter than 3.6
            // m gets 0 and shows a single texture column stretched over its length.
            const float columns = std::floor(glm::distance(a, b) * m_Size / WindowSpacing);
            // Starts at a whole window of the picture, chosen by the corner, so that walls don't
            // all look alike. From window 3, five columns run from 3/8 to 8/8.
            const Vec2 start = glm::floor(Vec2(Variation(a, 1), Variation(a, 2)) * PerPicture);
            // The wall goes on below 0 to the ground, and so must the texture at the same scale.
            // With a roof at 2 and one row, the foot is at 1 + 1.6 / 2 = 1.8 rows.
            const float below = rows * (1 - MapGroundLevel / height);
            // Light is baked into the colours here, because the vertex's normal is taken by the
            // building's bounds.
            const Color top = Gray(Brightness(normal)), foot = Gray(Brightness(normal) * 0.84f);
            MeshBuilder& mesh = BuilderAt(a, MapSurface::Wall);
            const std::uint32_t first = mesh.Add(At(a, height), m_Building, start / PerPicture, top);
            mesh.Add(At(b, height), m_Building, (start + Vec2(columns, 0)) / PerPicture, top);
            mesh.Add(At(b, MapGroundLevel), m_Building, (start + Vec2(columns, below)) / PerPicture, foot);
            mesh.Add(At(a, MapGroundLevel), m_Building, (start + Vec2(0, below)) / PerPicture, foot);
            mesh.AddQuad(first, first + 1, first + 2, first + 3);
        }
    }

    void PlantTrees(const Geo::Polygon& polygon, float squareMetresEach)
    {
        constexpr float MaxPerTile = 4000; // Caps the tree density of a tile that is all forest.
        const float outline = Geo::SignedArea(polygon.Rings[0]);
        // Trees for an area of a whole tile. In a tile of 1200 m, woods would get 5538, but one
        // that fills the tile is held to 4000. At a quarter of the tile the cap is 8000, so it
        // gets the full density, about 1385 trees.
        const float perArea = std::min(m_Size * m_Size / squareMetresEach, MaxPerTile / std::sqrt(outline));
        // Carries the fraction from triangle to triangle, or small ones would never get a tree. At
        // 0.4 each it goes 0.9, then 1.3: one tree, and 0.3 is left.
        float due = 0.5f;
        for (const auto& corners : polygon.Triangles)
            for (due += Geo::SignedArea(corners) * perArea; due >= 1; due -= 1) {
                // The running salt keeps trees of the same triangle from landing on one spot.
                float u = Variation(corners[0], m_Trees++), v = Variation(corners[1], m_Trees++);
                // Such a point lies beyond the third side, and mirroring brings it back: 0.8 and
                // 0.7 become 0.2 and 0.3. This spreads the trees evenly.
                if (u + v > 1)
                    u = 1 - u, v = 1 - v;
                AddTree(corners[0] + (corners[1] - corners[0]) * u + (corners[2] - corners[0]) * v);
            }
    }

    // A faceted crown with a point above and below.
    void AddTree(TilePoint point)
    {
        constexpr int Sides = 5;
        const float radius = 2.8f + 1.8f * Variation(point, 0), turn = Variation(point, 1);
        const Color leaves{0.7f + 0.3f * Variation(point, 2), 1, 0.8f + 0.2f * Variation(point, 3), 1};
        MeshBuilder& mesh = BuilderAt(point, MapSurface::Tree);
        // With a radius of 4 the middle is at 3.2, the top at 10 and the lower point at -1.6, on
        // the ground.
        const Vec3 middle = At(point, radius * 0.8f);
        const auto rim = [&](int side) {
            const float angle = (turn + static_cast<float>(side) / Sides) * 2 * std::numbers::pi_v<float>;
            return Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
        };
        for (int side = 0; side < Sides; ++side)
            for (const float tip : {1.7f, -1.2f}) {
                // The upward part makes the normal perpendicular to the face: for five sides it is
                // about 1.3 * radius / tip. A negative tip turns it downwards.
                const Vec3 normal = glm::normalize(rim(side) + rim(side + 1) + MapUp * (2.6f * radius / tip / 2));
                const Vec3 corners[] = {middle + rim(side), middle + rim(side + 1), middle + MapUp * (tip * radius)};
                mesh.AddFace(corners, normal, leaves * Gray(Brightness(normal) * (tip > 0 ? 1 : 0.8f)));
            }
    }

    // Stern to the pier, on the left of its long edges, where there is water and room.
    void MoorBoats(const TilePath& pier)
    {
        constexpr float Berth = 11;
        for (std::size_t i = 1; i < pier.size(); ++i) {
            const float length = glm::distance(pier[i - 1], pier[i]) * m_Size;
            // Keeps a berth free at both ends: an edge of 40 m has places at 11 and 22, one of 22
            // m or less has none.
            for (float along = Berth; along < length - Berth; along += Berth) {
                const TilePoint stern = glm::mix(pier[i - 1], pier[i], along / length);
                const Vec3 ahead = LeftOf(At(pier[i] - pier[i - 1], 0));
                // About the middle of the boat, which starts 3 m from the pier's line and is 12 to
                // 20 m long. The sign of z is flipped to get back to tile coordinates.
                const TilePoint middle = stern + TilePoint(ahead.x, -ahead.z) * (12 / m_Size);
                const auto isAround = [&](const std::vector<TilePath>& water) { return Geo::Contains(water, middle); };
                const auto isNear = [&](TilePoint boat) { return glm::distance(boat, middle) * m_Size < Berth - 1; };
                // Leaves about 30% of the berths empty. The list of boats covers the whole tile,
                // so those of neighbouring piers keep 10 m apart too.
                if (Variation(stern, 0) > 0.3f && std::ranges::any_of(m_Waters, isAround) &&
                    std::ranges::none_of(m_Boats, isNear)) {
                    m_Boats.push_back(middle);
                    AddBoat(stern, ahead);
                }
            }
        }
    }

    // A pointed hull with a smaller deck on it.
    void AddBoat(TilePoint stern, Vec3 ahead)
    {
        constexpr Vec2 Outline[] = {{-0.17f, 0}, {-0.18f, 0.6f}, {0, 1}, {0.18f, 0.6f}, {0.17f, 0}};
        const float length = 12 + 8 * Variation(stern, 1);
        MeshBuilder& mesh = BuilderAt(stern, MapSurface::Boat);
        const auto addDeck = [&](float from, float size, float height, const Color& sides) {
            std::vector<Vec3> top;
            for (const Vec2 corner : Outline)
                top.push_back(At(stern, height) + (LeftOf(ahead) * corner.x + ahead * corner.y) * size + ahead * from);
            mesh.AddFace(top, MapUp, {});
            for (std::size_t i = 0; i < top.size(); ++i) {
                // The outline runs counter-clockwise seen from above, so its left is inside and
                // the outward normal needs the minus.
                const Vec3 a = top[i], b = top[(i + 1) % top.size()], down = MapUp * -2.0f, normal = -LeftOf(b - a);
                mesh.AddFace(std::array{a, b, b + down, a + down}, normal, sides * Gray(Brightness(normal)));
            }
        };
        addDeck(3, length, 1, {});
        // The sides reach down 2 m, from 3 to 1, so the deck stands exactly on the hull's top.
        addDeck(3 + length * 0.15f, length * 0.55f, 3, {0.3f, 0.42f, 0.7f, 1});
    }

    const float m_Size, m_BuildingScale;
    // By chunk, row by row from the north-west, then by surface.
    std::array<std::array<MeshBuilder, MapSurfaceCount>, ChunksPerSide * ChunksPerSide> m_Builders;
    Vec3 m_Building = MapUp; // The normal of flat surfaces, which have no other use for it.
    int m_Trees = 0;
    std::vector<std::vector<TilePath>> m_Waters; // Their rings.
    std::vector<TilePoint> m_Boats;
};

} // namespace

float LoweredArea::HeightOf(Vec3 building) const
{
    constexpr float Border = 20;
    // Distance between the edges of the two circles, negative where they overlap. At 0 or less
    // 0.05 of the height is left, at 10 m 0.525, and from 20 m on all of it.
    const float gap = glm::distance(Vec2(building.x, building.z), Center) - building.y - Radius;
    return Radius > 0 ? glm::mix(HeightLeft, 1.0f, glm::smoothstep(0.0f, Border, gap)) : 1;
}

float TileChunk::RoofHeightAt(Vec3 point, const LoweredArea& lowered) const
{
    const Mesh* const roofs = Meshes[static_cast<int>(MapSurface::Roof)].get();
    // Spares most chunks the walk over their triangles. The margin leaves room for a point above
    // or below the roofs.
    if (!roofs || glm::distance(roofs->BoundingSphere().Center, point) > roofs->BoundingSphere().Radius + 20)
        return 0;
    const std::span<const Vertex> vertices = roofs->Vertices();
    const std::span<const std::uint32_t> indices = roofs->Indices();
    // Looks from above and ignores heights. Points on the line count as inside, so none falls
    // between two triangles.
    const auto isRightOf = [&](Vec3 from, Vec3 to) {
        return (to.x - from.x) * (point.z - from.z) <= (to.z - from.z) * (point.x - from.x);
    };
    float height = 0;
    for (std::size_t i = 0; i < indices.size(); i += 3) {
        const Vertex& corner = vertices[indices[i]];
        const Vec3 a = corner.Position, b = vertices[indices[i + 1]].Position, c = vertices[indices[i + 2]].Position;
        // Holds only for triangles that run clockwise seen from above. A roof is level, so one
        // corner gives its height, and that corner's normal holds the building's bounds for the
        // lowering.
        if (isRightOf(a, b) && isRightOf(b, c) && isRightOf(c, a))
            height = std::max(height, a.y * lowered.HeightOf(corner.Normal));
    }
    return height;
}

std::vector<TileChunk> BuildTileMeshes(const Geo::VectorTile& tile, float tileSize, float buildingScale)
{
    // Water stands before transportation for the sake of the boats. Which surface covers which
    // doesn't depend on this order but on their heights.
    constexpr std::pair<std::string_view, void (TileMesher::*)(const TileFeature&)> Layers[] = {
        {"landcover", &TileMesher::AddLand},    {"landuse", &TileMesher::AddLand},
        {"water", &TileMesher::AddWater},       {"waterway", &TileMesher::AddWater},
        {"building", &TileMesher::AddBuilding}, {"transportation", &TileMesher::AddTransport}};
    TileMesher mesher(tileSize, buildingScale);
    for (const auto& [layer, add] : Layers)
        for (const TileFeature& feature : tile.Layer(layer))
            (mesher.*add)(feature);
    return mesher.Finish();
}
