#include "map/location/position_filter.h"
#include "tests/game/map/gpsd.h"
#include "tests/game/map/map_test.h"

#include <glm/geometric.hpp>
#include <thread>

namespace {

// How a position wanders while nobody moves, in metres.
glm::dvec2 Noise(int second) { return {5 * std::sin(1.7 * second), 4 * std::cos(2.3 * second)}; }

} // namespace

TEST(PositionFilter, MakesACalmWalkOfWhatReceiversReport)
{
    struct Report
    {
        glm::dvec2 At; // In metres east and north.
        double Speed = 0, Course = NAN;
        std::string Receiver = "A";
    };
    const auto walk = [](double speed) {
        return [speed](int second) { return std::vector<Report>{{{speed * second, 0}, speed, 90}}; };
    };
    const struct
    {
        const char* Name;
        std::function<std::vector<Report>(int second)> Receive;
        double MinLength, MaxLength; // Of the way in two minutes.
        double MaxSpeed;             // In km/h, twice in a row.
        glm::dvec2 End;
    } cases[] = {
        {"standing",
         [](int second) {
             return std::vector<Report>{{Noise(second), 0.1}};
         },
         0, 0, 0, Noise(0)},
        {"walking",
         [](int second) {
             return std::vector<Report>{{glm::dvec2(1.3 * second, 0) + Noise(second), 1.3, 90.0 + second % 9}};
         },
         150,
         180,
         12,
         {155, 0}},
        {"standing between high houses",
         [](int second) {
             return std::vector<Report>{{glm::dvec2(second % 30 < 20 ? 0 : 90, 0) + Noise(second), 0.2}};
         },
         0,
         100,
         5,
         {20, 0}},
        {"lost for some seconds",
         [](int second) {
             return std::vector<Report>{{{second >= 40 && second < 46 ? 250 : 0, 0}, second % 2 ? NAN : 0}};
         },
         0,
         0,
         0,
         {0, 0}},
        {"lost for long, each second elsewhere",
         [](int second) {
             const double far = second >= 40 && second < 70 ? 700 : 0;
             return std::vector<Report>{{{far * std::sin(2.0 * second), far * std::cos(2.0 * second)}}};
         },
         0,
         0,
         0,
         {0, 0}},
        {"lost, with a speed made up from the positions",
         [](int second) {
             return std::vector<Report>{{{second == 40 ? 300 : 0, 0}, second == 40 || second == 41 ? 300.0 : 0, 90}};
         },
         0,
         20,
         20,
         {0, 0}},
        {"on a bus", walk(14), 1660, 1670, 51, {1666, 0}},
        {"on a fast train", walk(80), 9500, 9540, 290, {9520, 0}},
        {"on a motorway, sometimes without a speed",
         [](int second) {
             return std::vector<Report>{{{36.0 * second, 0}, second % 30 == 10 ? NAN : 36, 90}};
         },
         4260,
         4300,
         145,
         {4284, 0}},
        {"two receivers",
         [](int) {
             return std::vector<Report>{{{0, 0}}, {{150, 0}, 0, NAN, "B"}};
         },
         0,
         0,
         0,
         {0, 0}},
        {"the first of two falls silent",
         [](int second) {
             return second < 30 ? std::vector<Report>{{{0, 0}}, {{150, 0}, 0, NAN, "B"}}
                                : std::vector<Report>{{{150, 0}, 0, NAN, "B"}};
         },
         150,
         150,
         0,
         {150, 0}},
        {"a wrong first position",
         [](int second) {
             return std::vector<Report>{{{second == 0 ? 400'000 : 0, 0}}};
         },
         399'000,
         401'000,
         0,
         {0, 0}},
        {"through a tunnel",
         [&](int second) { return second < 20 || second > 80 ? walk(14)(second) : std::vector<Report>(); },
         1660,
         1670,
         51,
         {1666, 0}},
    };
    const Geo::LocalFrame frame({48.1, 11.5});
    for (const auto& row : cases) {
        PositionFilter filter;
        double length = 0, speed = 0, maxSpeed = 0;
        LocationService::Fix last;
        for (int second = 0; second < 120; ++second) {
            for (const Report& report : row.Receive(second))
                filter.Add({report.Receiver, frame.FromLocal(report.At), 1000.0 + second, report.Speed, report.Course},
                           second);
            const LocationService::Fix fix = filter.Last().value();
            if (second > 0 && fix.Position != last.Position) {
                const double step = Geo::Distance(fix.Position, last.Position);
                const double before = std::exchange(speed, step / (fix.Timestamp - last.Timestamp) * 3.6);
                maxSpeed = std::max(maxSpeed, std::min(before, speed));
                length += step;
            }
            last = fix;
        }
        EXPECT_GE(length, row.MinLength - 0.5) << row.Name;
        EXPECT_LE(length, row.MaxLength + 0.5) << row.Name;
        EXPECT_LE(maxSpeed, row.MaxSpeed) << row.Name;
        EXPECT_LT(glm::distance(frame.ToLocal(last.Position), row.End), 20) << row.Name;
    }
}

// Whoever is really elsewhere is followed at once, or after a few seconds if the receiver noticed no way there.
TEST(PositionFilter, FollowsJumpsSoon)
{
    const Geo::LocalFrame frame({48.1, 11.5});
    const struct
    {
        const char* Name;
        double Pause, Seconds; // Before the jump, and until it is followed.
    } cases[] = {{"out of a tunnel", 20, 0}, {"without a pause", 1, PositionFilter::Patience}};
    for (const auto& row : cases) {
        PositionFilter filter;
        filter.Add({"A", frame.FromLocal({0, 0}), 1000, 0}, 0);
        for (double second = 0; second <= row.Seconds; ++second)
            filter.Add({"A", frame.FromLocal({1000, 0}), 1000 + row.Pause + second, 0}, row.Pause + second);
        EXPECT_LT(glm::distance(frame.ToLocal(filter.Last()->Position), {1000, 0}), 1) << row.Name;
    }
}

// Walks with a real gpsd, which takes real time to answer. Meanwhile the game's clock nearly stands still.
class RealReceiver : public MapTest
{
protected:
    RealReceiver()
    {
        GpsInterface::OpenDevice = [this] {
            auto service = OpenGpsd(m_Gpsd.Port());
            m_Service = service.get();
            return service;
        };
    }

    // Reports a position until the game has heard of it.
    void Receive(glm::dvec2 metres, double speed = 0)
    {
        ++m_Time;
        for (int tries = 0; m_Service->LastFix().Timestamp != m_Time; ++tries) {
            if (tries > 6000)
                m_Game.Fail("gpsd doesn't answer");
            if (tries % 100 == 0)
                m_Gpsd.Report(m_Time, m_Frame.FromLocal(metres), speed, 90);
            m_Game.Frame(0.0001);
            std::this_thread::sleep_for(std::chrono::milliseconds(tries ? 10 : 1));
        }
    }

    // Lets a second pass and returns how far the avatar has walked, and its longest and shortest way in a frame.
    glm::dvec3 WalkOneSecond()
    {
        glm::dvec3 walked(0, 0, 1e9);
        for (int frame = 0; frame < 10; ++frame) {
            const Vec3 before = Avatar().Position();
            m_Game.Frame(0.1);
            const double step = glm::distance(before, Avatar().Position());
            walked = {walked.x + step, std::max(walked.y, step), std::min(walked.z, step)};
        }
        return walked;
    }

    Gpsd m_Gpsd;
    const Geo::LocalFrame m_Frame{LatLng{48.1, 11.5}};
    LocationService* m_Service = nullptr;
    double m_Time = 1'767'268'800;
};

TEST_F(RealReceiver, TheGameBeginsWhereItIsAndWalksAsItDoes)
{
    ExpectError("timing out after 20 seconds");
    m_Game.Reach("lobby");
    m_Game.WaitFor("Town/Searching");
    m_Game.Shot("searching");
    m_Game.WaitFor("Town/NoPosition");
    Receive({0, 0});
    m_Game.Reach("map");
    EXPECT_FALSE(m_Game.IsShown("Town/NoPosition"));
    EXPECT_FALSE(m_Game.IsShown("Town/Keys"));
    EXPECT_LT(glm::length(m_Frame.ToLocal(KSMapsExt::GetLatLng())), 1);

    double stood = 0, walked = 0, longest = 0, shortest = 1e9;
    for (int second = 0; second < 60; ++second) {
        Receive(Noise(second), 0.1);
        stood += WalkOneSecond().x;
    }
    EXPECT_EQ(stood, 0);
    for (int second = 1; second <= 100; ++second) {
        Receive(glm::dvec2(1.5 * second, 0) + Noise(second), 1.5);
        const glm::dvec3 way = WalkOneSecond();
        walked += way.x;
        if (second > 5)
            longest = std::max(longest, way.y), shortest = std::min(shortest, way.z);
    }
    EXPECT_NEAR(walked, 150, 20);
    EXPECT_GT(shortest, 0.05) << "it never stops";
    EXPECT_LT(longest, 0.4) << "nor dashes";

    m_Gpsd.Restart();
    m_Game.WaitFor("Town/Searching");
    Receive({150, 0});
    m_Game.WaitUntilGone("Town/Searching");
}

TEST_F(RealReceiver, IsFoundBeforeItTellsTheDateAndFollowedWhenItDoes)
{
    const auto service = OpenGpsd(m_Gpsd.Port());
    service->Start(0, 0);
    const auto receive = [&](double time, LatLng position) {
        for (int tries = 0; Geo::Distance(service->LastFix().Position, position) > 1; ++tries) {
            if (tries > 6000)
                m_Game.Fail("gpsd doesn't answer");
            if (tries % 100 == 0)
                m_Gpsd.Report(time, position, 0, 90);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            service->Poll();
        }
        return service->LastFix().Timestamp;
    };
    const double before = receive(Gpsd::NoDate, {48.1, 11.5});
    EXPECT_EQ(service->Poll(), LocationService::Status::Running);
    EXPECT_GT(receive(m_Time, {48.2, 11.5}), before);
}
