// The menu of what one can do with another player, next to the row that was tapped: USER_ACTION_WINDOW.
#pragma once

#include "coreobjects/records/player/views.h"
#include "engine/ui/pointer.h"
#include "ui/windows/animated_tag_window.h"

class UIUserActionWindow final : public UIAnimatedTagWindow, public OnClick
{
public:
    // The buttons to show, as flags. The profile is always among them.
    enum Buttons
    {
        GuildInfo = 2,
        Match = 4,
        TeamMatch = 8,
        RecommendDel = 64
    };

    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("Guild", &UIUserActionWindow::m_GuildButton);
        type.Field("Match", &UIUserActionWindow::m_MatchButton);
        type.Field("TeamMatch", &UIUserActionWindow::m_TeamMatchButton);
        type.Field("Remove", &UIUserActionWindow::m_RecommendDelButton);
        type.Method("ShowInfo", &UIUserActionWindow::OnGUIInfo);
        type.Method("ShowGuild", &UIUserActionWindow::OnGUIGuild);
        type.Method("InviteMatch", &UIUserActionWindow::OnGUIMatch);
        type.Method("InviteTeamMatch", &UIUserActionWindow::OnGUITeamMatch);
        type.Method("Remove", &UIUserActionWindow::OnGUIRecommendDel);
    }

    void Show(const CoreObjects::PlayerView& view, RectTransform& where);
    void Show(const CoreObjects::FriendListView& view, RectTransform& where);
    void Show(const CoreObjects::RecommendView& view, RectTransform& where);

    void Click(PointerEvent&) override { Close(); } // Beside the menu.

private:
    void ShowWithParams(std::int64_t account, std::int64_t guild, int buttons, RectTransform& where);
    void OnGUIInfo();
    void OnGUIGuild();
    void OnGUIMatch();
    void OnGUITeamMatch();
    void OnGUIRecommendDel();

    Ref<SceneObject> m_GuildButton, m_MatchButton, m_TeamMatchButton, m_RecommendDelButton;
    std::int64_t m_GuildID = 0, m_AccountID = 0;
};

// For a player of whom only the id is known.
void ShowUserActionWindow(std::int64_t accountID, RectTransform& where);
void ShowFriendActionWindow(const CoreObjects::FriendListView& view, RectTransform& where);
void ShowRecommendActionWindow(const CoreObjects::RecommendView& view, RectTransform& where);
