/*
 * Shows the progress of a download over the loading screen and checks that its lower edge stays
 * above the upper edge of the tip.
 */
#include "app/module_manager.h"
#include "engine/ui/rect_transform.h"
#include "tests/game/game_test.h"
#include "ui/windows/message_box.h"

TEST_F(GameTest, TheProgressOfADownloadLeavesTheTipReadable)
{
    m_Game.Reach("lobby");
    WLModuleManager::Loading()->Show(true);
    UIMessage::Instance->displayProgressive(true);
    UIMessage::Instance->SetVis_Recommand_WIFI(true);
    m_Game.Wait(1);
    m_Game.Shot("download");
    const auto area = [this](std::string_view path) {
        const SceneObject& shown = m_Game.WaitFor(path);
        return RectTransform::Of(shown)->Area().BoundsIn(shown.ToWorld()); // Its y points up.
    };
    // Edges that merely touch fail too.
    EXPECT_GT(area("Message/Progress").Min.y, area("Loading/Tip").Max().y);
}
