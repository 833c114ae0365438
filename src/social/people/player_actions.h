// The menu of what one can do with another player, next to the row that was tapped: USER_ACTION_WINDOW.
#pragma once

#include "coreobjects/records/player/views.h"
#include "engine/ui/pointer.h"
#include "ui/windows/animated_tag_window.h"

class UIUserActionWindow final : public UIAnimatedTagWindow, public OnClick
{
public:
    // The buttons to show, as flags.
    enum Buttons
    {
        UserInfo = 1,
        GuildInfo = 2,
        Match = 4,
        TeamMatch = 8,
        ToChatBot = 16,
        Unbind = 32,
        RecommendDel = 64
    };

    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("Name", &UIUserActionWindow::m_Name);
        type.Field("Info", &UIUserActionWindow::m_InfoButton);
        type.Field("Guild", &UIUserActionWindow::m_GuildButton);
        type.Field("Match", &UIUserActionWindow::m_MatchButton);
        type.Field("TeamMatch", &UIUserActionWindow::m_TeamMatchButton);
        type.Field("ToChatBot", &UIUserActionWindow::m_ToChatBotButton);
        type.Field("Unbind", &UIUserActionWindow::m_UnbindButton);
        type.Field("Remove", &UIUserActionWindow::m_RecommendDelButton);
        type.Method("ShowInfo", &UIUserActionWindow::OnGUIInfo);
        type.Method("ShowGuild", &UIUserActionWindow::OnGUIGuild);
        type.Method("InviteMatch", &UIUserActionWindow::OnGUIMatch);
        type.Method("InviteTeamMatch", &UIUserActionWindow::OnGUITeamMatch);
        type.Method("ToChatBot", &UIUserActionWindow::OnGUIToChatBot);
        type.Method("Unbind", &UIUserActionWindow::OnGUIUnbind);
        type.Method("Remove", &UIUserActionWindow::OnGUIRecommendDel);
    }

    void Show(const CoreObjects::PlayerView& view, RectTransform& where);
    void Show(const CoreObjects::FriendListView& view, RectTransform& where);
    void Show(const CoreObjects::RecommendView& view, RectTransform& where);
    // For a network that the player's account is linked to. The control at `where` does what is chosen: its components'
    // methods OnToChatBotAction and OnUnbindAction.
    void ShowForSocialActions(RectTransform& where);

    void Click(PointerEvent&) override { Close(); } // Beside the menu.

private:
    void ShowWithParams(std::int64_t account, std::string_view name, std::int64_t guild, int buttons,
                        RectTransform& where);
    void OnGUIInfo();
    void OnGUIGuild();
    void OnGUIMatch();
    void OnGUITeamMatch();
    void OnGUIToChatBot();
    void OnGUIUnbind();
    void OnGUIRecommendDel();

    Ref<Label> m_Name;
    Ref<SceneObject> m_InfoButton, m_GuildButton, m_MatchButton, m_TeamMatchButton, m_ToChatBotButton, m_UnbindButton,
        m_RecommendDelButton;
    std::int64_t m_GuildID = 0, m_AccountID = 0;
    Ref<SceneObject> m_SocialInvoker;
};

// For a player of whom only the id is known.
void ShowUserActionWindow(std::int64_t accountID, RectTransform& where);
void ShowFriendActionWindow(const CoreObjects::FriendListView& view, RectTransform& where);
void ShowRecommendActionWindow(const CoreObjects::RecommendView& view, RectTransform& where);
void ShowSocialActionWindow(RectTransform& where); // The shipped game doesn't use it.
