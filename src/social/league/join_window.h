// LEAGUE_JOIN_WINDOW: the player chooses a group of a league and pays for joining it.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "lobby/goods/price.h"
#include "social/league/group_cells.h"
#include "social/league/league_view.h"
#include "ui/windows/animated_window.h"

void ShowLeagueJoinWindow(std::int64_t league);
// For other lobby work: a host can't close the window before he has a group.
Routine Do_ShowLeagueJoinWindow(WLClient::KSLeagueView league, bool canAbort);

class UILeagueJoinWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("League", &UILeagueJoinWindow::m_JoiningLeagueView);
        type.Field("GroupChoice", &UILeagueJoinWindow::m_GroupChoice);
        type.Field("Groups", &UILeagueJoinWindow::m_GroupCells);
        type.Field("GroupIsFull", &UILeagueJoinWindow::m_GroupLimitRoot);
        type.Field("Password", &UILeagueJoinWindow::m_PasswordInput);
        type.Field("Join", &UILeagueJoinWindow::m_JoinButton);
        type.Method("ChooseGroup", &UILeagueJoinWindow::ChooseGroup);
        type.Method("Join", &UILeagueJoinWindow::OnJoinClick);
        type.Method("ShowPrizes", &UILeagueJoinWindow::OnRewardDetailClick);
    }

    void Show(WLClient::KSLeagueView league, bool canAbort);

private:
    void ChooseGroup(int group);
    void OnJoinClick();
    void OnRewardDetailClick();
    Routine CoJoinLeague();

    Ref<UILeagueView> m_JoiningLeagueView;
    Ref<ToggleGroup> m_GroupChoice;
    std::vector<Ref<UILeagueGroup>> m_GroupCells;
    Ref<SceneObject> m_GroupLimitRoot;
    Ref<InputFieldEx> m_PasswordInput;
    Ref<UIPayButton> m_JoinButton;
    std::optional<WLClient::KSLeagueView> m_League;
    bool m_IsGroupFull = false;
};
