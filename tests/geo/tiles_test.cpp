#include "geo/generated_town.h"
#include "geo/place_finder.h"
#include "geo/polygons.h"
#include "tests/geo/shipped_town.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

using namespace Geo;

namespace {

std::vector<CPlace> AllPlaces(TileID id, const VectorTile& tile)
{
    std::vector<CPlace> all;
    for (const auto& [cell, places] : FindPlaces(id, tile))
        all.insert(all.end(), places.begin(), places.end());
    return all;
}

float AreaOf(const std::vector<Polygon>& polygons)
{
    float area = 0;
    for (const Polygon& polygon : polygons)
        for (const auto& triangle : polygon.Triangles)
            area += SignedArea(triangle);
    return area;
}

} // namespace

TEST(VectorTile, FindsWhatAnIndependentDecoderCounts)
{
    const std::map<TileID, std::vector<std::size_t>> expected{{{14, 8529, 5973}, {180, 117, 8, 119}},
                                                              {{14, 8529, 5974}, {1920, 840, 30, 1180}},
                                                              {{14, 8530, 5973}, {571, 321, 26, 438}},
                                                              {{14, 8530, 5974}, {251, 34, 4, 153}}};
    for (const auto& [id, counts] : expected) {
        const VectorTile tile = VectorTile::Decode(ShippedTile(id)).value();
        std::vector<std::size_t> found;
        for (const char* layer : {"transportation", "building", "water", "poi"})
            found.push_back(tile.Layer(layer).size());
        EXPECT_EQ(found, counts) << id.Path();
    }
}

TEST(VectorTile, ReadsGzipUnlessItIsCut)
{
    // The layer "poi" with one point at (25, 17).
    const std::string_view gzip("\x1f\x8b\x08\x00\x00\x00\x00\x00\x02\x03\x93\xe2\xe3\x62\x2e\xc8\xcf\x14\x62"
                                "\x97\x60\x54\x62\xe6\x34\x52\x02\x00\x05\x32\xde\x3f\x10\x00\x00\x00",
                                36);
    EXPECT_EQ(VectorTile::Decode(gzip).value().Layer("poi")[0].Paths[0][0], TilePoint(25, 17) / 4096.0f);
    EXPECT_FALSE(VectorTile::Decode(gzip.substr(0, gzip.size() - 5)));
}

TEST(VectorTile, DamagedBytesNeverCrashWhatUsesThem)
{
    const TileID id{14, 8530, 5974};
    const std::string whole = ShippedTile(id);
    std::mt19937 random(1);
    int refused = 0, read = 0;
    for (int round = 0; round < 150; ++round) {
        std::string bytes = round % 10 ? whole : whole.substr(0, random() % whole.size());
        for (int i = 0; i < 3; ++i)
            bytes[random() % bytes.size()] = static_cast<char>(random());
        const auto tile = VectorTile::Decode(bytes);
        ++(tile ? read : refused);
        if (!tile)
            continue;
        FindPlaces(id, *tile);
        for (const char* layer : {"building", "water"})
            for (const TileFeature& feature : tile->Layer(layer))
                Triangulate(feature);
    }
    EXPECT_GT(refused, 0);
    EXPECT_GT(read, 0);
}

TEST(Polygons, TrianglesCoverTheValidPartWithinTheTile)
{
    const TilePath square{{0.25f, 0.25f}, {0.75f, 0.25f}, {0.75f, 0.75f}, {0.25f, 0.75f}};
    const TilePath hole{{0.4f, 0.4f}, {0.4f, 0.6f}, {0.6f, 0.6f}, {0.6f, 0.4f}};
    const TilePath overhang{{-1, -1}, {0.1f, -1}, {0.1f, 2}, {-1, 2}};
    const TilePath bowTie{{0, 0}, {0.2f, 0}, {0, 0.1f}, {0.1f, 0.1f}};
    const std::pair<std::vector<TilePath>, float> cases[] = {
        {{square, hole}, 0.21f}, {{overhang}, 0.1f}, {{bowTie, square}, 0.25f}, {{{{0, 0}, {1, 1}}}, 0}};
    for (const auto& [rings, area] : cases)
        EXPECT_NEAR(AreaOf(Triangulate({TileFeature::Geometry::Polygons, rings})), area, 1e-5);
}

TEST(Tiles, CoordinatesTilesAndCellsAgree)
{
    EXPECT_EQ(TileID::At(Harbour, TileZoom), DensestTile);
    const LocalFrame frame(Harbour);
    const LatLng walked = frame.FromLocal({300, 400});
    EXPECT_GT(walked.Lat, Harbour.Lat);
    EXPECT_NEAR(Distance(Harbour, walked), 500, 0.1);
    EXPECT_NEAR(frame.ToLocal(walked).x, 300, 1e-6);

    for (const LatLng position : {Harbour, LatLng{90, 180}, LatLng{-90, -180}, LatLng{0, 179.9999}})
        for (const TileID cell : TilesAround(position, 1000, CellZoom))
            EXPECT_EQ(CellTile(CellID(cell)), cell);
    EXPECT_EQ(TilesAround({0.01, 179.9999}, 100, TileZoom).at(1).X, 0) << "across the date line";
    EXPECT_FALSE(CellTile(7));
    for (const char* text : {"91,0", "0,181", "nan,0", "1", "1,2,3"})
        EXPECT_FALSE(LatLng::Parse(text)) << text;
}

TEST(Places, AreThinnedAndAliensStayOutsideBuildings)
{
    const TileID invented{14, 100, 6000}, nearlyEmpty{14, 8529, 5973};
    for (const auto& [id, bytes] :
         {std::pair(DensestTile, ShippedTile(DensestTile)),
          {invented, GenerateTile(invented)},
          {nearlyEmpty, GenerateTile(nearlyEmpty, VectorTile::Decode(ShippedTile(nearlyEmpty)).value())}})
    {
        const VectorTile tile = VectorTile::Decode(bytes).value();
        const std::vector<CPlace> places = AllPlaces(id, tile);
        std::map<EPlayableLocationsType, int> counts;
        std::set<std::string> ids;
        for (const CPlace& place : places) {
            ++counts[place.PlayableLocationsType];
            EXPECT_TRUE(ids.insert(place.ID).second);
            EXPECT_LT(CellTile(place.CellID)->DistanceTo(place.Point), 0.01);
            for (const CPlace& other : places)
                ASSERT_TRUE(&other == &place || Distance(other.Point, place.Point) > 30);
            if (place.PlayableLocationsType != EPlayableLocationsType::Alien)
                continue;
            const TilePoint point(ToMercator(place.Point) * double(1 << TileZoom) - glm::dvec2(id.X, id.Y));
            for (const char* layer : {"water", "building"})
                for (const TileFeature& area : tile.Layer(layer))
                    ASSERT_FALSE(Contains(area.Paths, point)) << place.ID << " is in " << layer;
        }
        EXPECT_GE(counts[EPlayableLocationsType::Branch], 8);
        EXPECT_GE(counts[EPlayableLocationsType::Supply], 40);
        EXPECT_GE(counts[EPlayableLocationsType::Alien], 100);
    }
}
