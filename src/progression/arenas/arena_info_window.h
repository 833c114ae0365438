// The ladder of arenas from the highest down, scrolled to the player's: ARENAINFO_WINDOW.
#pragma once

#include "engine/core/assets/templates.h"
#include "ui/scroll_rect_animator.h"
#include "ui/windows/generic_window.h"

class UIArenaInfoWindow final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Item", &UIArenaInfoWindow::m_ArenaPrefab);
        type.Field("Content", &UIArenaInfoWindow::m_Content);
        type.Field("Scroll", &UIArenaInfoWindow::m_ContentScroll);
        type.Field("AlwaysListsSeasons", &UIArenaInfoWindow::m_IsForceOpenSeanson);
    }

    Routine Show();

private:
    Asset<Template> m_ArenaPrefab;
    Ref<SceneObject> m_Content;
    Ref<ScrollRectAnimator> m_ContentScroll;
    bool m_IsForceOpenSeanson = false; // Otherwise season arenas are listed only while a season runs.
};
