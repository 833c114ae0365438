// Vector tiles in the OpenMapTiles schema, read and written with the properties that the game uses.
#pragma once

#include <glm/ext/vector_float2.hpp>

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Geo {

// From (0, 0) in the tile's north-west corner to (1, 1). Features extend a little beyond that.
using TilePoint = glm::vec2;
using TilePath = std::vector<TilePoint>;

struct TileFeature
{
    enum class Geometry
    {
        Points = 1,
        Lines = 2,
        Polygons = 3
    };

    Geometry Type = Geometry::Points;
    // One for each point, line or ring. A ring doesn't repeat its first point; holes follow their outline and wind the
    // other way.
    std::vector<TilePath> Paths = {};

    std::string Class = {};
    std::string Brunnel = {}; // "bridge", "tunnel" or "ford".
    std::string Name = {};
    float Rank = 0;   // For a point of interest: lower is more important.
    float Height = 0; // Building height in metres.
};

class VectorTile
{
public:
    // Plain or gzip. Nullopt if the bytes are corrupt; empty input is an empty tile.
    static std::optional<VectorTile> Decode(std::string_view bytes);
    std::string Encode() const;

    std::span<const TileFeature> Layer(std::string_view name) const; // Empty when there is none.
    void Add(const std::string& layer, TileFeature feature) { m_Layers[layer].push_back(std::move(feature)); }

private:
    std::map<std::string, std::vector<TileFeature>, std::less<>> m_Layers;
};

} // namespace Geo
