// The league page's tab for the player's own league: its prizes and groups, the ranking, and the way into its matches.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/image.h"
#include "lobby/goods/guild_mark.h"
#include "net/client/record_watch.h"
#include "social/league/group_cells.h"
#include "social/league/league_panel.h"
#include "social/league/league_view.h"

#include <array>

// A participant: template social/league/player.
class UILeaguePlayerView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Panel", &UILeaguePlayerView::m_PanelBg);
        type.Field("Tint", &UILeaguePlayerView::m_PanelTint);
        type.Field("SelfTint", &UILeaguePlayerView::m_SelfPanelColor);
        type.Field("Rank", &UILeaguePlayerView::m_RankText);
        type.Field("Medal", &UILeaguePlayerView::m_RankBg);
        type.Field("MedalTints", &UILeaguePlayerView::m_StockRankBg);
        type.Field("Group", &UILeaguePlayerView::m_LeagueGroupIcon);
        type.Field("Name", &UILeaguePlayerView::m_PlayerName);
        type.Field("Guild", &UILeaguePlayerView::m_GuildName);
        type.Field("GuildMark", &UILeaguePlayerView::m_GuildMark);
        type.Field("Score", &UILeaguePlayerView::m_Score);
        type.Method("Open", &UILeaguePlayerView::OnClick);
    }

    void Assign(const CoreObjects::LeaguePlayerView& player);

private:
    void OnClick();

    Ref<Image> m_PanelBg, m_RankBg;
    Color m_PanelTint, m_SelfPanelColor;
    std::vector<Color> m_StockRankBg; // Of the first ranks.
    Ref<Label> m_RankText, m_PlayerName, m_GuildName, m_Score;
    Ref<UILeagueGroupMark> m_LeagueGroupIcon;
    Ref<UIGuildMark> m_GuildMark;
    std::int64_t m_PlayerAccountID = 0;
};

class UILeagueInfo final : public UILeaguePanel
{
public:
    static void Describe(auto& type)
    {
        type.Field("Tip", &UILeagueInfo::m_TipRoot);
        type.Field("TipText", &UILeagueInfo::m_TipText);
        type.Field("League", &UILeagueInfo::m_LeagueRoot);
        type.Field("View", &UILeagueInfo::m_View);
        type.Field("Description", &UILeagueInfo::m_LeagueDesc);
        type.Field("Detail", &UILeagueInfo::m_MyLeagueNameDetailRoot);
        type.Field("Panel", &UILeagueInfo::m_MyLeaguePanelRoot);
        type.Field("Expand", &UILeagueInfo::m_DescExpanded);
        type.Field("Edit", &UILeagueInfo::m_EditInfoBtn);
        type.Field("RankRewards", &UILeagueInfo::m_RankRewards);
        type.Field("Groups", &UILeagueInfo::m_GroupScores);
        type.Field("Match", &UILeagueInfo::m_MatchBtn);
        type.Field("Result", &UILeagueInfo::m_ResultBtn);
        type.Field("Players", &UILeagueInfo::m_LeaguePlayerList);
        type.Field("NoPlayers", &UILeagueInfo::m_NoPlayers);
        type.Method("StartMatch", &UILeagueInfo::OnMatchClick);
        type.Method("ShowResult", &UILeagueInfo::OnResultClick);
        type.Method("ShowPrizes", &UILeagueInfo::OnRewardDetailClick);
        type.Method("ShowGroups", &UILeagueInfo::OnOwnLeaguePanelClick);
        type.Method("ExpandDescription", &UILeagueInfo::ExpandDescription);
        type.Method("EditLeague", &UILeagueInfo::OnEditClick);
    }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    void Show() override;
    Routine CoShowCurrentLeagueInfo();
    Routine CoShowPlayers();
    Routine CoCollectLeagueReward();
    void Assign(const WLClient::KSLeagueView& league);
    void ExpandDescription(bool expand);
    void OnMatchClick();
    void OnResultClick();
    void OnRewardDetailClick();
    void OnOwnLeaguePanelClick();
    void OnEditClick();

    Ref<SceneObject> m_TipRoot, m_LeagueRoot; // One of them is shown.
    Ref<Label> m_TipText;
    Ref<UILeagueView> m_View;
    Ref<Label> m_LeagueDesc;
    Ref<SceneObject> m_MyLeagueNameDetailRoot, m_MyLeaguePanelRoot; // One of them is shown.
    Ref<Toggle> m_DescExpanded;
    Ref<SceneObject> m_EditInfoBtn, m_MatchBtn, m_NoPlayers;
    // For whoever has closed the prize's window to look at the ranking, or waits for the last matches.
    Ref<SceneObject> m_ResultBtn;
    std::vector<Ref<Label>> m_RankRewards;
    std::vector<Ref<UILeagueGroup>> m_GroupScores;
    Ref<ListView> m_LeaguePlayerList;
    std::optional<WLClient::KSLeagueView> m_OwnLeagueView;
    RecordWatch m_Records;
    std::array<std::int64_t, 3> m_Schedule{}; // The league, its start and its duration.
};
