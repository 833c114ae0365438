// LEAGUE_GROUPS_WINDOW: the host names the groups of a league, or a player looks at how they rank.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "social/league/group_cells.h"
#include "ui/windows/animated_window.h"

#include <functional>

using LeagueGroupNames = std::vector<std::string>;

// The callback gets valid names.
void ShowLeagueEditGroupNames(LeagueGroupNames names, std::function<void(const LeagueGroupNames&)> onConfirmed);
void ShowLeagueGroupRanking(WLClient::KSLeagueView league);

class UILeagueGroupsWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Editing", &UILeagueGroupsWindow::m_GroupSubtitlesRoot);
        type.Field("Names", &UILeagueGroupsWindow::m_GroupSubtitleInputs);
        type.Field("Ranking", &UILeagueGroupsWindow::m_GroupRankingRoot);
        type.Field("Groups", &UILeagueGroupsWindow::m_GroupRankingNodes);
        type.Method("Confirm", &UILeagueGroupsWindow::OnConfirmBtnClick);
    }

    void Show(LeagueGroupNames names, std::function<void(const LeagueGroupNames&)> onConfirmed);
    void Show(WLClient::KSLeagueView league);

private:
    void Show(bool isForEditing);
    void OnConfirmBtnClick();

    Ref<SceneObject> m_GroupSubtitlesRoot, m_GroupRankingRoot;
    std::vector<Ref<InputFieldEx>> m_GroupSubtitleInputs;
    std::vector<Ref<UILeagueGroup>> m_GroupRankingNodes;
    std::function<void(const LeagueGroupNames&)> m_OnConfirmed;
};
