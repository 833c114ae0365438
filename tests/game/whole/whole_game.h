// The fixture of the long end-to-end tests.
#pragma once

#include "app/module_manager.h"
#include "tests/game/game_test.h"
#include "ui/windows/window_manager.h"

class WholeGame : public GameTest
{
protected:
    // Taps through reveals and closes every window, until the lobby's pages can be used.
    void BackToPages()
    {
        m_Game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
        for (int quiet = 0, steps = 0; quiet < 4 && steps < 200; ++steps) {
            m_Game.Wait(0.6);
            quiet = UIWindowManager::Instance->TopWindow() ? 0 : quiet + 1;
            if (m_Game.IsShown("OPEN_CHEST_WINDOW/Next"))
                m_Game.Tap("OPEN_CHEST_WINDOW/Next");
            else if (quiet == 0)
                m_Game.Back();
        }
    }
};
