/*
 * Clips and triangulates polygons with the GEOS library, and computes areas, containment, clipped
 * lines and position hashes directly. Triangulate groups the rings of a feature into outlines with
 * holes, builds a GEOS polygon from each, cuts it to the unit square if it reaches outside, and
 * reads the rings and triangles back with a fixed winding. The GEOS calls use a context that
 * belongs to the calling thread, which is what allows several threads at once.
 */
#include "geo/polygons.h"

#define GEOS_USE_ONLY_R_API
#include <geos_c.h>
#include <glm/common.hpp>

#include <algorithm>
#include <cmath>
#include <memory>

namespace Geo {

namespace {

// Made on a thread's first call and released when the thread ends. No message handlers are set, so
// a failure shows only in what a call returns.
GEOSContextHandle_t Geos()
{
    thread_local const std::unique_ptr<GEOSContextHandle_HS, decltype(&GEOS_finish_r)> context(GEOS_init_r(),
                                                                                               &GEOS_finish_r);
    return context.get();
}

struct DestroyGeometry
{
    void operator()(GEOSGeometry* geometry) const { GEOSGeom_destroy_r(Geos(), geometry); }
};
using GeometryPtr = std::unique_ptr<GEOSGeometry, DestroyGeometry>;

bool InTile(TilePoint point) { return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1; }

// GEOS wants the first point repeated at the end, which the modulo does: index `size` becomes 0
// again. The ring must not be empty. It takes over the coordinate sequence, and the caller owns
// the ring.
GEOSGeometry* MakeRing(const TilePath& ring)
{
    const auto size = static_cast<unsigned>(ring.size());
    GEOSCoordSequence* const points = GEOSCoordSeq_create_r(Geos(), size + 1, 2);
    for (unsigned i = 0; i <= size; ++i)
        GEOSCoordSeq_setXY_r(Geos(), points, i, ring[i % size].x, ring[i % size].y);
    return GEOSGeom_createLinearRing_r(Geos(), points);
}

// The first ring is the outline and the rest are holes. The polygon takes over the rings, which is
// why they are held as plain pointers.
GeometryPtr MakePolygon(const std::vector<const TilePath*>& rings)
{
    std::vector<GEOSGeometry*> made;
    made.reserve(rings.size());
    for (const TilePath* const ring : rings)
        made.push_back(MakeRing(*ring));
    return GeometryPtr(
        GEOSGeom_createPolygon_r(Geos(), made[0], made.data() + 1, static_cast<unsigned>(made.size() - 1)));
}

TilePath ReadRing(const GEOSGeometry* ring, bool clockwise)
{
    const GEOSCoordSequence* const points = GEOSGeom_getCoordSeq_r(Geos(), ring);
    unsigned size = 0;
    GEOSCoordSeq_getSize_r(Geos(), points, &size);
    TilePath path;
    // Starts at 1 because the first point of a closed ring equals the last.
    for (unsigned i = 1; i < size; ++i) {
        double x = 0, y = 0;
        GEOSCoordSeq_getXY_r(Geos(), points, i, &x, &y);
        path.emplace_back(x, y);
    }
    // GEOS promises no particular winding for its results, so it is set here.
    if ((SignedArea(path) > 0) != clockwise)
        std::ranges::reverse(path);
    return path;
}

// Calls `visit` for the geometry itself, or for the members of a collection, where they are polygons.
template <class Visit> void ForEachPolygon(const GeometryPtr& geometry, Visit visit)
{
    // A GEOS operation that failed gives null, which counts as no parts.
    const int count = geometry ? GEOSGetNumGeometries_r(Geos(), geometry.get()) : 0;
    for (int i = 0; i < count; ++i) {
        // The part belongs to its parent and must not be destroyed.
        const GEOSGeometry* const part = GEOSGetGeometryN_r(Geos(), geometry.get(), i);
        // Where a polygon only touches the tile's edge, the intersection can contain lines or
        // points.
        if (GEOSGeomTypeId_r(Geos(), part) == GEOS_POLYGON && !GEOSisEmpty_r(Geos(), part))
            visit(part);
    }
}

Polygon ReadPolygon(const GEOSGeometry* source)
{
    Polygon polygon;
    polygon.Rings.push_back(ReadRing(GEOSGetExteriorRing_r(Geos(), source), true));
    for (int i = 0; i < GEOSGetNumInteriorRings_r(Geos(), source); ++i)
        polygon.Rings.push_back(ReadRing(GEOSGetInteriorRingN_r(Geos(), source, i), false));
    const GeometryPtr triangles(GEOSConstrainedDelaunayTriangulation_r(Geos(), source));
    ForEachPolygon(triangles, [&](const GEOSGeometry* triangle) {
        if (const TilePath corners = ReadRing(GEOSGetExteriorRing_r(Geos(), triangle), true); corners.size() == 3)
            polygon.Triangles.push_back({corners[0], corners[1], corners[2]});
    });
    return polygon;
}

// Each outline with its holes. Outlines wind as the first ring does.
std::vector<std::vector<const TilePath*>> GroupRings(const std::vector<TilePath>& rings)
{
    std::vector<std::vector<const TilePath*>> groups;
    bool outlinesClockwise = true;
    for (const TilePath& ring : rings) {
        // Rings without area have no winding, so they can be told neither as outlines nor as
        // holes.
        const float area = ring.size() < 3 ? 0 : SignedArea(ring);
        if (area == 0)
            continue;
        if (groups.empty())
            outlinesClockwise = area > 0;
        // A ring that winds like the first opens a new group, and one that winds the other way is
        // a hole of the latest outline. Areas of 4, -1 and 2 give two groups: the first two rings,
        // then the third. The first ring counted always opens a group, so back() has something to
        // return.
        if ((area > 0) == outlinesClockwise)
            groups.emplace_back();
        groups.back().push_back(&ring);
    }
    return groups;
}

} // namespace

std::vector<Polygon> Triangulate(const TileFeature& feature)
{
    std::vector<Polygon> polygons;
    if (feature.Type != TileFeature::Geometry::Polygons)
        return polygons;
    for (const auto& rings : GroupRings(feature.Paths)) {
        GeometryPtr geometry = MakePolygon(rings);
        // The check returns 0 for an invalid polygon and 2 for an error, so only 1 will do.
        if (!geometry || GEOSisValid_r(Geos(), geometry.get()) != 1)
            continue;
        // Testing the outline is enough, as the holes of a valid polygon lie within it. Polygons
        // wholly inside skip the costly intersection.
        if (!std::ranges::all_of(*rings[0], InTile)) {
            const GeometryPtr tile(GEOSGeom_createRectangle_r(Geos(), 0, 0, 1, 1));
            geometry.reset(GEOSIntersection_r(Geos(), geometry.get(), tile.get()));
        }
        ForEachPolygon(geometry, [&](const GEOSGeometry* part) {
            if (Polygon polygon = ReadPolygon(part); !polygon.Triangles.empty())
                polygons.push_back(std::move(polygon));
        });
    }
    return polygons;
}

// The shoelace formula. With y growing southwards, (0, 0), (1, 0), (1, 1) runs clockwise and gives
// 0.5. The sum is kept in double because nearly equal products cancel out in small rings.
float SignedArea(std::span<const TilePoint> ring)
{
    double area = 0;
    for (std::size_t i = 0; i < ring.size(); ++i) {
        const TilePoint a = ring[i], b = ring[(i + 1) % ring.size()];
        area += double{a.x} * b.y - double{b.x} * a.y;
    }
    return static_cast<float>(area / 2);
}

bool Contains(std::span<const TilePath> rings, TilePoint point)
{
    bool inside = false;
    for (const TilePath& ring : rings)
        for (std::size_t i = 0; i < ring.size(); ++i) {
            const TilePoint a = ring[i], b = ring[(i + 1) % ring.size()];
            // Counts the edges that a ray towards greater x crosses. A corner exactly at the
            // point's height counts as below it, so two edges that meet there aren't both counted
            // when the ray passes through. Level edges fail the first test, which also keeps the
            // division from a zero divisor.
            if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
                inside = !inside;
        }
    return inside;
}

std::vector<TilePath> ClipToTile(const TilePath& line)
{
    std::vector<TilePath> parts;
    for (std::size_t i = 1; i < line.size(); ++i) {
        const TilePoint from = line[i - 1], step = line[i] - from;
        // Fractions of the segment where it enters and leaves the tile. From (-0.5, 0.5) to (0.5,
        // 0.5) the x axis gives 0.5 and 1.5, so the second half is kept.
        float enter = 0, leave = 1;
        for (int axis = 0; axis < 2; ++axis) {
            if (step[axis] != 0) {
                const float low = -from[axis] / step[axis], high = (1 - from[axis]) / step[axis];
                enter = std::max(enter, std::min(low, high));
                leave = std::min(leave, std::max(low, high));
            } else if (from[axis] < 0 || from[axis] > 1) {
                // The segment runs parallel to this pair of edges and outside them, so nothing of
                // it is left.
                leave = 0;
            }
        }
        if (enter >= leave || step == TilePoint(0))
            continue;
        const TilePoint first = glm::clamp(from + step * enter, 0.0f, 1.0f);
        // A segment that starts where the last one ended continues that part. Otherwise the line
        // had left the tile, and a new part begins.
        if (parts.empty() || parts.back().back() != first)
            parts.push_back({first});
        // An end inside the tile is taken from the line itself, not computed: rounding could make
        // it differ from the start of the next segment and split the line.
        parts.back().push_back(glm::clamp(leave == 1 ? line[i] : from + step * leave, 0.0f, 1.0f));
    }
    return parts;
}

// Unsigned arithmetic wraps the same way everywhere, also for negative coordinates.
std::uint32_t HashPoint(std::int64_t x, std::int64_t y)
{
    // The finalizer of SplitMix64.
    std::uint64_t hash = static_cast<std::uint64_t>(x) * 0x9e3779b97f4a7c15 + static_cast<std::uint64_t>(y) + 1;
    hash = (hash ^ hash >> 30) * 0xbf58476d1ce4e5b9;
    hash = (hash ^ hash >> 27) * 0x94d049bb133111eb;
    return static_cast<std::uint32_t>(hash ^ hash >> 31);
}

std::uint32_t HashPoint(TilePoint point)
{
    // Snaps to a grid of 4096 steps, so points that fall on the same step share a hash.
    return HashPoint(std::llround(point.x * 4096), std::llround(point.y * 4096));
}

} // namespace Geo
