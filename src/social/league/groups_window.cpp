#include "social/league/groups_window.h"

#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "datacenters/word_filters.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "social/league/strings.h"
#include "ui/windows/message_box.h"

#include <algorithm>

REGISTER_COMPONENT(UILeagueGroupsWindow, "LeagueGroupsWindow");

static constexpr std::string_view GroupsWindowName = "LEAGUE_GROUPS_WINDOW";

void ShowLeagueEditGroupNames(LeagueGroupNames names, std::function<void(const LeagueGroupNames&)> onConfirmed)
{
    UILobby::Instance->DoWork(
        ShowWindow<UILeagueGroupsWindow>(std::string(GroupsWindowName), std::move(names), std::move(onConfirmed)));
}

void ShowLeagueGroupRanking(WLClient::KSLeagueView league)
{
    UILobby::Instance->DoWork(ShowWindow<UILeagueGroupsWindow>(std::string(GroupsWindowName), std::move(league)));
}

void UILeagueGroupsWindow::Show(bool isForEditing)
{
    SetActive(m_GroupSubtitlesRoot, isForEditing);
    SetActive(m_GroupRankingRoot, !isForEditing);
    SetText(m_TitleText, WLLocalization::Get(isForEditing ? LeagueStrings::NameGroups : LeagueStrings::GroupRanking));
    UIAnimatedWindow::Show();
}

void UILeagueGroupsWindow::Show(LeagueGroupNames names, std::function<void(const LeagueGroupNames&)> onConfirmed)
{
    m_OnConfirmed = std::move(onConfirmed);
    for (std::size_t i = 0; i < m_GroupSubtitleInputs.size(); ++i) {
        SetActive(m_GroupSubtitleInputs[i], i < names.size());
        m_GroupSubtitleInputs[i]->characterLimit(KSGameConfigDataCenter::GConfig().LeagueMaxGroupNameLength());
        m_GroupSubtitleInputs[i]->text(i < names.size() ? names[i] : "");
    }
    Show(true);
}

void UILeagueGroupsWindow::Show(WLClient::KSLeagueView league)
{
    const std::vector<LeagueUI::Group> groups = LeagueUI::RankedGroups(*league);
    for (std::size_t i = 0; i < m_GroupRankingNodes.size(); ++i) {
        SetActive(m_GroupRankingNodes[i], i < groups.size());
        if (i < groups.size())
            m_GroupRankingNodes[i]->Assign(groups[i], static_cast<int>(i) + 1);
    }
    Show(false);
}

void UILeagueGroupsWindow::OnConfirmBtnClick()
{
    LeagueGroupNames names;
    for (const Ref<InputFieldEx>& input : m_GroupSubtitleInputs)
        if (input->Object().Active())
            names.push_back(input->text());
    if (!LeagueRules::AreGroupNames(names))
        return UIMessage::Instance->PopHint(Format(WLLocalization::Get(LeagueStrings::GroupNames),
                                                   KSGameConfigDataCenter::GConfig().LeagueMaxGroupNameLength()),
                                            2);
    if (std::ranges::any_of(names, KSFilterWordDataCenter::IsMatch))
        return UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::REGEX_FILTER_DISABLE), 2);
    m_OnConfirmed(names);
    Close();
}
