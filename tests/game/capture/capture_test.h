// A game test with helpers for capture encounters.
#pragma once

#include "app/module_manager.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/capture_utility.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "driver/stops/capture_stops.h"
#include "tests/game/map/map_test.h"

class CaptureTest : public MapTest
{
protected:
    static KSCaptureWorld& Encounter() { return *KSCaptureWorld::Instance; }
    static KSAlien& Target() { return *Encounter().Target(); }
    static KSWeapon& Gun() { return *Encounter().Gun(); }

    void StartFight()
    {
        m_Game.Reach("engage");
        CaptureStops::Engage(m_Game);
    }

    void GiveUp()
    {
        m_Game.Tap("Corner/Exit");
        m_Game.Tap("Quit/GiveUp");
        CaptureStops::WaitForMap(m_Game);
    }

    // Fires when the crosshair is over that kind of spot, and waits for the shot to land.
    void FireAt(KSWeakness::EType spot)
    {
        const Vec2 button = m_Game.PointOf("CAPTURE_UI/Fire");
        bool wasOver = true;
        m_Game.WaitUntil("the crosshair to enter the spot", [&] {
            const bool isOver = !Gun().IsReady() || CaptureUtility::GetAttackWeaknessType() == static_cast<int>(spot);
            return !std::exchange(wasOver, isOver) && isOver && Gun().IsReady();
        });
        m_Game.Wait(0.03); // Clear of the edge.
        m_Game.TapAt(button);
        m_Game.Wait(0.5);
    }
};
