#include "engine/services/stored_settings.h"
#include "kit/guide_flags.h"
#include "tests/game/guide/guide_test.h"

TEST_F(GuideTest, JunoLeadsToTheFreeChestOnce)
{
    m_Game.Reach("guide");
    m_Game.Shot("guide-chat");
    m_Game.TapAt({270, 300});
    m_Game.Wait(0.5);
    m_Game.TapAt({270, 300}); // Completes the text, and the next tap closes it.
    m_Game.TapAt({270, 300});
    m_Game.WaitFor("FreeChest/Hand");
    m_Game.Wait(1);
    m_Game.Shot("guide-click");
    m_Game.TapAt({270, 500}); // Beside it nothing happens.
    EXPECT_TRUE(m_Game.IsShown("FreeChest/Hand"));
    m_Game.Tap("FreeChest");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    EXPECT_FALSE(m_Game.IsShown("FreeChest/Hand"));
    while (m_Game.IsShown("OPEN_CHEST_WINDOW")) {
        m_Game.TapAt({270, 900});
        m_Game.Wait(0.5);
    }
    m_Game.WaitFor("Chat/Panel");
    m_Game.Wait(4);
    m_Game.TapAt({270, 300});
    FinishGuide();
    EXPECT_TRUE(GuideFlags::IsClosed("FirstSteps"));
    m_Game.Tap("PageBar/Shop");
}
