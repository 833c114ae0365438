/*
 * Turns the layers of one vector tile into branches, supplies and aliens, grouped by the four
 * cells that the tile splits into. FindPlaces gathers candidates from points of interest and
 * walkable ways, drops those near the border, sorts the rest and then accepts them greedily,
 * testing each against those already chosen. The order of the sort therefore decides who wins a
 * contested spot. Points are in tile units from 0 to 1, so distances in metres are scaled before
 * they are compared.
 */
#include "geo/place_finder.h"

#include "base/format.h"
#include "geo/polygons.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <charconv>
#include <tuple>

namespace Geo {

namespace {

using PlaceKind = EPlayableLocationsType;

// In metres. Two places of different kinds stay Clearance apart.
constexpr float BranchSpacing = 260, SupplySpacing = 105, AlienSpacing = 62, Clearance = 32;
// Much shorter than AlienSpacing, so that the thinning has several points of a way to choose from.
constexpr float WaypointStep = 15;

constexpr std::string_view NotableClasses[] = {
    "attraction", "art_gallery", "castle", "college",          "harbor",  "historic", "library", "monument",  "museum",
    "park",       "railway",     "sport",  "place_of_worship", "stadium", "theatre",  "tourism", "town_hall", "zoo"};
// Categories where players shouldn't gather, or that aren't destinations.
constexpr std::string_view UnsuitableClasses[] = {"",         "barrier", "cemetery", "entrance", "fire_station", "gate",
                                                  "hospital", "police",  "prison",   "school",   "lift_gate"};
constexpr std::string_view WalkableClasses[] = {"path", "minor", "track"};

bool IsOneOf(std::string_view name, std::span<const std::string_view> names)
{
    return std::ranges::find(names, name) != names.end();
}

// The polygons of a layer, with bounding boxes for quick rejection.
class AreaIndex
{
public:
    // Keeps pointers to the features, which must outlive the index.
    explicit AreaIndex(std::span<const TileFeature> features)
    {
        for (const TileFeature& feature : features) {
            if (feature.Type != TileFeature::Geometry::Polygons)
                continue;
            Area area{&feature};
            for (const TilePath& ring : feature.Paths)
                for (const TilePoint point : ring)
                    area.Min = glm::min(area.Min, point), area.Max = glm::max(area.Max, point);
            m_Areas.push_back(area);
        }
    }

    // Clamping leaves a point unchanged only when it is within the box, so most rings needn't be
    // walked.
    bool Covers(TilePoint point) const
    {
        return std::ranges::any_of(m_Areas, [&](const Area& area) {
            return glm::clamp(point, area.Min, area.Max) == point && Contains(area.Feature->Paths, point);
        });
    }

private:
    struct Area
    {
        const TileFeature* Feature;
        // The box grows outward from the tile's opposite corners. For a polygon beyond the edge it
        // can be larger than needed, which costs an exact test but doesn't change the answer.
        TilePoint Min{1}, Max{0};
    };
    std::vector<Area> m_Areas;
};

struct Candidate
{
    // The first sort key: branches claim their spots before supplies, and supplies before aliens.
    PlaceKind Kind;
    // Lower ranks are chosen first.
    float Rank;
    TilePoint Point;
    std::string_view Class;
};

void AddPointsOfInterest(std::vector<Candidate>& candidates, const VectorTile& tile)
{
    for (const TileFeature& poi : tile.Layer("poi")) {
        if (poi.Paths.empty() || IsOneOf(poi.Class, UnsuitableClasses))
            continue;
        // A notable point with a name enters twice, as a branch and as a supply. The branch is
        // tried first, and once accepted it crowds out its twin at the same point. If another
        // branch 200 metres away has crowded it out, the twin can still become a supply.
        if (!poi.Name.empty() && IsOneOf(poi.Class, NotableClasses))
            candidates.push_back({PlaceKind::Branch, poi.Rank, poi.Paths[0][0], poi.Class});
        candidates.push_back({PlaceKind::Supply, poi.Rank, poi.Paths[0][0], poi.Class});
    }
}

void AddWaypoints(std::vector<Candidate>& candidates, const VectorTile& tile, float step)
{
    for (const TileFeature& way : tile.Layer("transportation")) {
        if (way.Type != TileFeature::Geometry::Lines || way.Brunnel == "tunnel" || !IsOneOf(way.Class, WalkableClasses))
            continue;
        for (const TilePath& path : way.Paths)
            for (const TilePath& line : ClipToTile(path)) {
                // The distance to the next waypoint, carried over from segment to segment so that
                // corners don't disturb the spacing. With a step of 15 and two segments of 20, the
                // points lie at 7.5 on the first and at 2.5 and 17.5 on the second. A segment of
                // no length adds no point, so there is no division by zero.
                float along = step / 2;
                for (std::size_t i = 1; i < line.size(); ++i) {
                    const float length = glm::distance(line[i - 1], line[i]);
                    for (; along < length; along += step)
                        candidates.push_back({PlaceKind::Alien, 0, glm::mix(line[i - 1], line[i], along / length), {}});
                    along -= length;
                }
            }
    }
}

CPlace MakePlace(TileID tile, const Candidate& candidate)
{
    constexpr int Steps = 4096; // The tile's extent: the precision of its points.
    // The border margin has already removed points at the very edge, so both stay within 0 to 4095
    // and fit three hex digits. Doubling and dividing gives the half of the tile: 3000 * 2 / 4096
    // is 1, the eastern or southern cell.
    const int x = static_cast<int>(candidate.Point.x * Steps), y = static_cast<int>(candidate.Point.y * Steps);
    const std::uint64_t cell = CellID({CellZoom, tile.X * 2 + x * 2 / Steps, tile.Y * 2 + y * 2 / Steps});
    // CellOfPlace reads the part before the dash back, so the cell has to come first and in hex.
    CPlace place{cell, candidate.Kind, Format("{0:X}-{1:X3}{2:X3}", cell, x, y), tile.Position(candidate.Point)};
    if (!candidate.Class.empty())
        place.Types.emplace_back(candidate.Class);
    return place;
}

} // namespace

std::map<std::uint64_t, std::vector<CPlace>> FindPlaces(TileID id, const VectorTile& tile)
{
    // The cell arithmetic here and in MakePlace splits a tile into two by two, which holds for
    // exactly one zoom level of difference.
    static_assert(CellZoom == TileZoom + 1);
    const float metre = static_cast<float>(1 / id.Size());

    std::vector<Candidate> candidates;
    AddPointsOfInterest(candidates, tile);
    AddWaypoints(candidates, tile, WaypointStep * metre);
    // A margin keeps places clear of those of the neighbouring tiles.
    const float margin = Clearance / 2 * metre;
    // Half of Clearance on either side of a border adds up to the whole.
    std::erase_if(candidates, [&](const Candidate& c) { return glm::clamp(c.Point, margin, 1 - margin) != c.Point; });
    // The hash breaks ties by position. Waypoints all have rank 0, so it alone orders them, and
    // the choice is scattered along the ways instead of running from one end.
    std::ranges::stable_sort(candidates, {},
                             [](const Candidate& c) { return std::tuple(c.Kind, c.Rank, HashPoint(c.Point)); });

    std::map<std::uint64_t, std::vector<CPlace>> cells;
    // All four cells are made up front, so that one without places is still in the result.
    for (int i = 0; i < 4; ++i)
        cells[CellID({CellZoom, id.X * 2 + i % 2, id.Y * 2 + i / 2})];

    const AreaIndex water(tile.Layer("water")), buildings(tile.Layer("building"));
    std::vector<Candidate> chosen;
    for (const Candidate& candidate : candidates) {
        constexpr float Spacing[] = {BranchSpacing, SupplySpacing, AlienSpacing};
        // A supply 50 metres from another supply is dropped, as that is below 105, but 50 metres
        // from a branch it may stay, as only Clearance applies between kinds.
        const auto crowds = [&](const Candidate& other) {
            const float minimum = other.Kind == candidate.Kind ? Spacing[static_cast<int>(other.Kind)] : Clearance;
            return glm::distance(other.Point, candidate.Point) < minimum * metre;
        };
        if (std::ranges::any_of(chosen, crowds) || water.Covers(candidate.Point) ||
            (candidate.Kind == PlaceKind::Alien && buildings.Covers(candidate.Point)))
            continue;
        chosen.push_back(candidate);
        CPlace place = MakePlace(id, candidate);
        cells[place.CellID].push_back(std::move(place));
    }
    return cells;
}

std::uint64_t CellOfPlace(std::string_view placeID)
{
    // Parsing stops at the dash. Text that starts with no hex digit, or with a number too long for
    // 64 bits, leaves the 0 as it is.
    std::uint64_t cell = 0;
    std::from_chars(placeID.data(), placeID.data() + placeID.size(), cell, 16);
    return cell;
}

} // namespace Geo
