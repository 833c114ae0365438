#include "geo/spawn_drawing.h"

#include "geo/place_json.h"
#include "tests/coreobjects/tables.h"
#include "tests/expected_errors.h"

using namespace SpawnDrawing;
using WLClient::ERandomSeedType;

namespace {

CoreID MissionID(std::int64_t serial) { return {"Mission", serial}; }

class Drawing : public Tables
{
protected:
    void LoadSchedule(std::map<std::int64_t, Fields> schedule)
    {
        std::map<std::int64_t, Fields> rows;
        for (const auto& [serial, weight] : {std::pair(11, 1), {12, 2}, {13, 3}, {14, 0}})
            rows[serial] = {{"CoreID", MissionID(serial).CombinedID()}, {"Probability", weight}};
        Load({{"GashaponAlien", rows}, {"PlayableLocationsSummary", schedule}});
    }

    const RecordScope m_Scope{m_Store};
};

} // namespace

TEST(DrawingArithmetic, MatchesTheKnownValues)
{
    EXPECT_EQ(GetHashCode("abc"), 1099313834);
    EXPECT_EQ(GetHashCode(""), 371857150);
    EXPECT_EQ(GetHashCode(std::string_view("abc\0d", 5)), 1099313834);
    const std::map<std::int32_t, std::vector<std::int32_t>> sequences{{0, {1559595546, 1755192844, 1649316166}},
                                                                      {606805219, {1962636578, 693076418}}};
    for (const auto& [seed, values] : sequences) {
        SubtractiveRandom random(seed);
        for (const std::int32_t value : values)
            EXPECT_EQ(random.Next(), value);
    }
    EXPECT_EQ(SubtractiveRandom(INT32_MIN).Next(), SubtractiveRandom(INT32_MAX).Next());
}

TEST_F(Drawing, AnAlienComesFromItsPlaceAndSeedTimeAndKeepsThePlayersData)
{
    LoadSchedule({{1, {{"Type", 2}, {"Alien", std::string("GashaponAlien,2")}}}});
    CPlace place{7, EPlayableLocationsType::Alien, "p1"};
    ResetGameData(place, {{ERandomSeedType::Alien00, 1560000000}}, 0);
    EXPECT_FALSE(place.Alien) << "its own seed time is missing";

    PlaceJson::ReadSlots(place, R"({"A": {"I": [101], "D": 5, "U": ["Mission:5", "x"]}})");
    ResetGameData(place, {{ERandomSeedType::Alien50, 1560000000}}, 0);
    EXPECT_EQ(place.Alien->CoreIDs, (std::vector{MissionID(12), MissionID(13)}));
    EXPECT_EQ(place.Alien->DueDate, 1560000000);
    EXPECT_EQ(place.Alien->Custom.CIDs, std::vector{MissionID(5)});
}

TEST_F(Drawing, CountsAndExclusions)
{
    LoadSchedule({});
    EXPECT_EQ(Gashapon(1, "GashaponAlien,4"),
              (std::vector{MissionID(11), MissionID(12), MissionID(13), MissionID(14)}));
    EXPECT_EQ(Gashapon(1, "GashaponAlien,9").size(), 3u);
    EXPECT_EQ(Gashapon(1, "GashaponAlien,9", true).size(), 9u);
    const CoreID excluded[] = {{"GashaponAlien", 12}, {"GashaponAlien", 13}};
    EXPECT_EQ(Gashapon(1, "GashaponAlien,2", false, excluded), std::vector{MissionID(11)});
    ExpectError("info is error on summary table");
    ExpectError("gashapon table is empty");
    for (const char* info : {"GashaponAlien,0", "GashaponAlien", "GashaponAlien,x", "Nothing,1"})
        EXPECT_TRUE(Gashapon(1, info).empty()) << info;
}

TEST_F(Drawing, TheFirstScheduleThatHasNotEndedCounts)
{
    const auto row = [](const std::string& start, const std::string& end) {
        return Fields{{"Type", 1}, {"StartDate", start}, {"EndDate", end}};
    };
    LoadSchedule({{1, row("1970-01-01", "1970-01-02")}, {2, row("1970-01-09", "1970-01-10")}, {3, row("", "")}});
    EXPECT_EQ(GetPlayableLocationsSummary(EPlayableLocationsType::Supply, 3 * 86400)->SerialNumber(), 2);
    EXPECT_EQ(GetPlayableLocationsSummary(EPlayableLocationsType::Supply, 30 * 86400)->SerialNumber(), 3);
    EXPECT_FALSE(GetPlayableLocationsSummary(EPlayableLocationsType::Branch, 0));
}

TEST(SeedTimes, AreInTheFuture)
{
    const std::int64_t midnight = 1767225600;
    const SpawnDrawing::SeedTimes seeds = SeedTimesAt(midnight + 20 * 60);
    EXPECT_EQ(seeds.at(ERandomSeedType::Bounty), midnight + 86400);
    EXPECT_EQ(seeds.at(ERandomSeedType::Alien10), midnight + 70 * 60);
    EXPECT_EQ(seeds.at(ERandomSeedType::Alien20), midnight + 80 * 60);
    EXPECT_EQ(seeds.at(ERandomSeedType::Alien30), midnight + 30 * 60);
}

TEST(PlaceTexts, ReadLongAndShortKeysAndWhatTheServerWrites)
{
    const PlaceJson::Cell cell = PlaceJson::ReadCell(7, R"({
        "1": [{"name": "kind/a/b", "centerPoint": {"latitude": 1.5, "longitude": 2.5}, "O": 3.5, "types": ["cafe"]}],
        "9": [{"N": "unknown kind"}], "2": [{"name": "no id"}]})");
    ASSERT_EQ(cell.Places.size(), 1u);
    CPlace place = PlaceJson::ReadCell(7, PlaceJson::WriteCell(cell.Places)).Places.at(0);
    EXPECT_EQ(place.ID, "a");
    EXPECT_EQ(place.PlayableLocationsType, EPlayableLocationsType::Supply);
    EXPECT_EQ(place.Point, (LatLng{1.5, 3.5}));
    EXPECT_EQ(place.Types, std::vector<std::string>{"cafe"});

    place.Permanent = CGameData{.DueDate = 9, .Custom = {.CIDs2Int = {{MissionID(101), 2}}}};
    place.Reward = CGameData{.Custom = {.IntValue = 77}};
    CPlace received;
    EXPECT_FALSE(PlaceJson::ReadSlots(received, PlaceJson::WriteSlots(place)));
    EXPECT_EQ(received.Permanent->Custom, place.Permanent->Custom);
    EXPECT_EQ(received.Reward->Custom.IntValue, 77);
    EXPECT_FALSE(received.Alien);
}
