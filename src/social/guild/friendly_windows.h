// The windows of friendly_matches.h.
#pragma once

#include "progression/replays/record_row.h"
#include "ui/windows/animated_window.h"

// GUILD_FRIENDLY_WINDOW: the choice of a match, and the wait for another member.
class UIGuildFriendlyWindow final : public UIAnimatedWindow
{
public:
    enum FrameStyle
    {
        FRIENDLY,
        INVITE,
        JOIN
    };

    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Layouts", &UIGuildFriendlyWindow::m_Layouts);
        type.Method("Duel", &UIGuildFriendlyWindow::OnGUI1v1Battle);
        type.Method("Teams", &UIGuildFriendlyWindow::OnGUI2v2Battle);
    }

    void Show(FrameStyle style);

private:
    void OnGUI1v1Battle();
    void OnGUI2v2Battle();

    std::vector<Ref<SceneObject>> m_Layouts; // By FrameStyle.
};

// GUILD_GAME_RECORD_WINDOW: one match of a member.
class UIGuildGameRecordWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Duel", &UIGuildGameRecordWindow::m_Review1v1);
        type.Field("Teams", &UIGuildGameRecordWindow::m_Review2v2);
    }

    void Show(ReviewModel record);

private:
    Ref<UIReviewItem> m_Review1v1, m_Review2v2;
};
