// A game test with map helpers.
#pragma once

#include "driver/stops/map_stops.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/view/zoom_in.h"
#include "tests/game/game_test.h"

class MapTest : public GameTest
{
protected:
    using Kind = EPlayableLocationsType;
    static constexpr LatLng Start{43.7350, 7.4210};

    ~MapTest() override
    {
        GpsInterface::OpenDevice = nullptr;
        GpsInterface::SimulationStart.reset();
    }

    static KSMoveAvatar& Avatar() { return KSGameWorld::Instance->Avatar(); }
    static SceneObject& CameraObject() { return KSZoomIn::Instance->Object(); }
    template <class T> static std::vector<T*> AllOnMap() { return KSGameWorld::Instance->Object().GetInChildren<T>(); }

    void WaitForHint(std::string_view text) { m_Game.WaitForText("Hint", text); }
    void WaitUntilZoomedOut()
    {
        m_Game.WaitUntil("the camera to fly back", [] { return KSZoomIn::Instance->IsIdle(); });
        EXPECT_FALSE(m_Game.IsShown("ZoomInMask"));
        m_Game.PointOf("Town/Battle"); // These fail when they can't be tapped.
        m_Game.PointOf("PageBar/Town");
    }
};
