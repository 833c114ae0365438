// What client and server share of the map: coordinates, tiles, places and their spawns. Here, positions on the globe
// and their projection into metres.
#pragma once

#include <glm/ext/vector_double2.hpp>

#include <optional>
#include <string_view>

struct LatLng
{
    double Lat = 0, Lng = 0; // Degrees north and east.

    bool IsValid() const;                                      // False for NaN too.
    static std::optional<LatLng> Parse(std::string_view text); // "43.735,7.421"; nullopt unless it is valid.

    friend bool operator==(const LatLng&, const LatLng&) = default;
};

namespace Geo {

// Great-circle distance in metres.
double Distance(LatLng a, LatLng b);

// Web Mercator: the world as a square from (0, 0) in the north-west to (1, 1). The poles are clamped to its edges.
glm::dvec2 ToMercator(LatLng position);
LatLng FromMercator(glm::dvec2 point);

// The length of that square's side at the scale of a latitude, in metres.
double WorldSize(double latitude);

// Metres east (x) and north (y) of an origin. The scale is that of the origin everywhere, so tiles stay squares.
class LocalFrame
{
public:
    explicit LocalFrame(LatLng origin = {}) : m_Origin(ToMercator(origin)), m_WorldSize(WorldSize(origin.Lat)) {}

    glm::dvec2 ToLocal(LatLng position) const;
    LatLng FromLocal(glm::dvec2 metres) const;
    double TileSize(int zoom) const { return m_WorldSize / (1 << zoom); }

private:
    glm::dvec2 m_Origin;
    double m_WorldSize;
};

} // namespace Geo
