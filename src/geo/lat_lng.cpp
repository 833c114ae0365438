/*
 * Converts between degrees, the unit Mercator square and metres around an origin. ToLocal goes
 * through ToMercator and FromLocal back through FromMercator, and both use the one scale that
 * WorldSize gave for the origin's latitude. Latitudes are clamped before they are projected, which
 * keeps the poles finite.
 */
#include "geo/lat_lng.h"

#include "base/numbers.h"
#include "base/strings.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>

// Comparisons with NaN are false, so the test has to ask for what is in range, not for what is
// outside.
bool LatLng::IsValid() const { return std::abs(Lat) <= 90 && std::abs(Lng) <= 180; }

std::optional<LatLng> LatLng::Parse(std::string_view text)
{
    const auto parts = Strings::Split(text, ',');
    if (parts.size() != 2)
        return std::nullopt;
    const auto latitude = Numbers::ParseReal(parts[0]), longitude = Numbers::ParseReal(parts[1]);
    if (!latitude || !longitude || !LatLng{*latitude, *longitude}.IsValid())
        return std::nullopt;
    return LatLng{*latitude, *longitude};
}

namespace Geo {

namespace {

constexpr double EarthRadius = 6378137;
constexpr double FullTurn = 2 * std::numbers::pi;

double MercatorLatitude(double latitude) // In radians.
{
    // At this latitude the projection reaches 0 and 1, which makes the world a square.
    constexpr double Edge = 85.0511287;
    return glm::radians(std::clamp(latitude, -Edge, Edge));
}

} // namespace

double Distance(LatLng a, LatLng b)
{
    const auto haversine = [](double degrees) { return std::pow(std::sin(glm::radians(degrees) / 2), 2); };
    const double h = haversine(a.Lat - b.Lat) +
                     std::cos(glm::radians(a.Lat)) * std::cos(glm::radians(b.Lat)) * haversine(a.Lng - b.Lng);
    // Rounding can lift h just above 1 for opposite points, where asin would give NaN.
    return 2 * EarthRadius * std::asin(std::sqrt(std::min(h, 1.0)));
}

glm::dvec2 ToMercator(LatLng position)
{
    return {position.Lng / 360 + 0.5, 0.5 - std::asinh(std::tan(MercatorLatitude(position.Lat))) / FullTurn};
}

LatLng FromMercator(glm::dvec2 point)
{
    // The remainder wraps x into one world: 1.25 becomes -0.25, which is 90 degrees west.
    return {glm::degrees(std::atan(std::sinh((0.5 - point.y) * FullTurn))), std::remainder(point.x - 0.5, 1.0) * 360};
}

double WorldSize(double latitude) { return FullTurn * EarthRadius * std::cos(MercatorLatitude(latitude)); }

glm::dvec2 LocalFrame::ToLocal(LatLng position) const
{
    const glm::dvec2 offset = ToMercator(position) - m_Origin;
    return glm::dvec2(std::remainder(offset.x, 1.0), -offset.y) * m_WorldSize; // The short way round the date line.
}

LatLng LocalFrame::FromLocal(glm::dvec2 metres) const
{
    return FromMercator(m_Origin + glm::dvec2(metres.x, -metres.y) / m_WorldSize);
}

} // namespace Geo
