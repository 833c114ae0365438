/*
 * Fills the free parts of a vector tile with an invented town and returns the tile encoded. Blocks
 * that known features touch are collected first, because the streets and houses added later must
 * avoid them. Then each block of the grid, including a ring just outside the tile, gets its
 * streets and, if free, houses or a green. All variation is hashed from world grid coordinates, so
 * neighbouring tiles fit together.
 */
#include "geo/generated_town.h"

#include "geo/polygons.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace Geo {

namespace {

// A grid of streets over the whole world, with every crossing jittered.
class TownGenerator
{
public:
    TownGenerator(TileID tile, VectorTile known) : m_ID(tile), m_Tile(std::move(known)) {}

    std::string Generate()
    {
        FindTakenBlocks();
        for (int y = -1; y <= BlocksPerSide; ++y)
            for (int x = -1; x <= BlocksPerSide; ++x) {
                m_X = x, m_Y = y, m_Rolls = 0;
                AddStreets();
                if (!IsTaken(x, y))
                    AddBlock();
            }
        return m_Tile.Encode();
    }

private:
    using enum TileFeature::Geometry;
    static constexpr int BlocksPerSide = 16;
    static constexpr float Jitter = 0.36f; // Of a block.

    // From 0 to 1, hashed from the crossing's world position.
    float Noise(int x, int y, int salt) const
    {
        // Crossing 16 of one tile and crossing 0 of the next have the same world number, so both
        // tiles put it in the same place.
        const std::uint32_t hash = HashPoint(HashPoint(m_ID.X * BlocksPerSide + x, m_ID.Y * BlocksPerSide + y), salt);
        return static_cast<float>(hash % 1000) / 1000;
    }
    // Salts 0 and 1 belong to the crossing's offset. The rolls of a block depend on their order:
    // an extra call shifts all that follow.
    float Roll() { return Noise(m_X, m_Y, 2 + m_Rolls++); }

    TilePoint Crossing(int x, int y) const
    {
        return (TilePoint(x, y) + TilePoint(Noise(x, y, 0), Noise(x, y, 1)) * Jitter) / float{BlocksPerSide};
    }

    // A point of the current block, from (0, 0) to (1, 1).
    TilePoint At(float u, float v) const
    {
        // Blends the four jittered corners, so plots bend with their block and stay inside it.
        return glm::mix(glm::mix(Crossing(m_X, m_Y), Crossing(m_X + 1, m_Y), u),
                        glm::mix(Crossing(m_X, m_Y + 1), Crossing(m_X + 1, m_Y + 1), u), v);
    }
    TilePath Plot(float u, float v, float width, float depth) const
    {
        return {At(u, v), At(u + width, v), At(u + width, v + depth), At(u, v + depth)};
    }

    // Those that a known house, street or water touches.
    void FindTakenBlocks()
    {
        for (const char* layer : {"building", "transportation", "water"})
            for (const TileFeature& feature : m_Tile.Layer(layer)) {
                if (feature.Brunnel == "tunnel")
                    continue;
                // A polygon's last point connects to its first; the last point of a line, or a
                // single point, is paired with itself.
                for (const TilePath& path : feature.Paths)
                    for (std::size_t i = 0; i < path.size(); ++i)
                        TakeAlong(path[i], path[i + 1 < path.size() ? i + 1 : feature.Type == Polygons ? 0 : i]);
            }
        // Walking the outlines misses blocks that lie wholly within a lake, so their centres are
        // tested too. At reads m_X and m_Y, hence the members as loop counters.
        for (m_Y = -1; m_Y <= BlocksPerSide; ++m_Y)
            for (m_X = -1; m_X <= BlocksPerSide; ++m_X)
                for (const TileFeature& water : m_Tile.Layer("water"))
                    if (Contains(water.Paths, At(0.5f, 0.5f)))
                        m_Taken.emplace(m_X, m_Y);
    }

    void TakeAlong(TilePoint from, TilePoint to)
    {
        // Keeps samples less than a quarter of a block apart: half a tile gives 33 steps.
        const int steps = 1 + static_cast<int>(glm::distance(from, to) * BlocksPerSide * 4);
        for (int step = 0; step <= steps; ++step) {
            const TilePoint point = glm::mix(from, to, static_cast<float>(step) / static_cast<float>(steps));
            // Jitter moves a block's edges by up to 0.36, so a point at 5.2 may belong to block 5
            // or, as 4.84, to block 4.
            for (const float x : {0.0f, Jitter}) // It may lie in any of these blocks.
                for (const float y : {0.0f, Jitter})
                    m_Taken.emplace(std::floor(point.x * BlocksPerSide - x), std::floor(point.y * BlocksPerSide - y));
        }
    }

    // Little is known beyond the tile's edge: there it goes on as before.
    bool IsTaken(int x, int y) const
    {
        return m_Taken.contains({std::clamp(x, 0, BlocksPerSide - 1), std::clamp(y, 0, BlocksPerSide - 1)});
    }

    void AddStreets()
    {
        const auto kind = [](int line) { return line % 4 == 0 ? "secondary" : "minor"; };
        // Each block adds only its edges at v = 0 and u = 0, so none is drawn twice. An edge is
        // left out only if the blocks on both sides are taken.
        if (!IsTaken(m_X, m_Y) || !IsTaken(m_X, m_Y - 1))
            m_Tile.Add("transportation", {Lines, {{At(0, 0), At(1, 0)}}, kind(m_Y)});
        if (!IsTaken(m_X, m_Y) || !IsTaken(m_X - 1, m_Y))
            m_Tile.Add("transportation", {Lines, {{At(0, 0), At(0, 1)}}, kind(m_X)});
    }

    void AddBlock()
    {
        // Below 0.07 the block is grass with a pond, up to 0.15 grass with a path, up to 0.22 wood
        // with a path, and otherwise houses.
        const float kind = Roll();
        if (kind >= 0.22f)
            return AddHouses();
        m_Tile.Add("landcover", {Polygons, {Plot(0.06f, 0.06f, 0.88f, 0.88f)}, kind < 0.15f ? "grass" : "wood"});
        if (kind < 0.07f)
            return AddPond();
        m_Tile.Add("transportation", {Lines, {{At(0.5f, 0), At(0.4f, 0.35f), At(0.6f, 0.65f), At(0.5f, 1)}}, "path"});
        m_Tile.Add("poi", {.Paths = {{At(0.5f, 0.5f)}}, .Class = "park", .Name = "Park", .Rank = 1});
    }

    void AddPond()
    {
        constexpr int Corners = 14;
        TilePath shore;
        for (int i = 0; i < Corners; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * i / Corners, radius = 0.3f + 0.06f * Roll();
            shore.push_back(At(0.5f + radius * std::cos(angle), 0.5f + radius * std::sin(angle)));
        }
        m_Tile.Add("water", {Polygons, {shore}, "lake"});
    }

    // Three by three plots around a yard.
    void AddHouses()
    {
        for (int plot = 0; plot < 9; ++plot) {
            const int column = plot % 3, row = plot / 3;
            const float u = 0.11f + 0.27f * static_cast<float>(column), v = 0.11f + 0.27f * static_cast<float>(row);
            // At most 0.24 on a pitch of 0.27, so neighbouring houses keep a gap.
            const float width = 0.17f + 0.07f * Roll(), depth = 0.17f + 0.07f * Roll();
            // The cube favours low houses: a roll of 0.5 gives 7.25, and only rolls near 1
            // approach 30.
            const float height = 4 + 26 * std::pow(Roll(), 3.0f);
            if (plot == 4 || Roll() < 0.15f)
                m_Tile.Add("landcover", {Polygons, {Plot(u, v, 0.24f, 0.24f)}, "grass"});
            else
                m_Tile.Add("building", {.Type = Polygons, .Paths = {Plot(u, v, width, depth)}, .Height = height});
        }
        if (Roll() < 0.7f)
            m_Tile.Add("poi", {.Paths = {{At(0.2f + 0.6f * Roll(), 0.06f)}}, .Class = "shop", .Rank = 10});
    }

    const TileID m_ID;
    VectorTile m_Tile;
    std::set<std::pair<int, int>> m_Taken;
    int m_X = 0, m_Y = 0; // The current block.
    int m_Rolls = 0;
};

} // namespace

std::string GenerateTile(TileID tile, VectorTile known) { return TownGenerator(tile, std::move(known)).Generate(); }

} // namespace Geo
