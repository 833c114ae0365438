#include "social/league/own_league.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "kit/localization.h"
#include "lobby/lobby_links.h"
#include "lobby/lobby_work.h"
#include "net/client/login.h"
#include "net/client/social/leagues.h"
#include "social/league/create_window.h"
#include "social/league/groups_window.h"
#include "social/league/league_page.h"
#include "social/league/prize_windows.h"
#include "social/league/strings.h"
#include "ui/windows/message_box.h"

#include <algorithm>

using Error = WLClient::ErrorCode;

REGISTER_COMPONENT(UILeaguePlayerView, "LeaguePlayer");
REGISTER_COMPONENT(UILeagueInfo, "OwnLeague");

// A participant

void UILeaguePlayerView::Assign(const CoreObjects::LeaguePlayerView& player)
{
    m_PlayerAccountID = player.PlayerID();
    m_PanelBg->Tint(m_PlayerAccountID == DataCenter::Account().SerialNumber() ? m_SelfPanelColor : m_PanelTint);
    const auto medal = static_cast<std::size_t>(player.Rank() - 1);
    SetActive(m_RankBg, medal < m_StockRankBg.size());
    if (medal < m_StockRankBg.size())
        m_RankBg->Tint(m_StockRankBg[medal]);
    SetText(m_RankText, player.Rank());
    m_LeagueGroupIcon->Assign(player.Group());
    SetText(m_PlayerName, player.PlayerName());
    SetText(m_GuildName, player.GuildName());
    SetActive(m_GuildName, !player.GuildName().empty());
    ShowGuildMark(m_GuildMark, player.GuildIconBg(), player.GuildIcon());
    SetText(m_Score, KSGameTools::NumberText(player.Score()));
}

void UILeaguePlayerView::OnClick()
{
    if (m_PlayerAccountID < 0)
        LobbyLinks::ShowUserInfoWindow(m_PlayerAccountID);
}

// The panel

void UILeagueInfo::OnCreate()
{
    m_View->Remaining().OnEnd.Add(*this, [this] { // It begins or ends.
        if (UILeaguePage::IsShow())
            RefreshOncePerMinute();
    });
}

void UILeagueInfo::OnEnable()
{
    m_DescExpanded->Show(false);
    ExpandDescription(false); // The toggle isn't running yet and would raise no event.
    UILeaguePanel::OnEnable();
}

// Until it begins, its host can change when that is.
void UILeagueInfo::OnLateUpdate()
{
    const CoreObjects::League* const league = m_Records.Changed() ? UILeaguePage::League() : nullptr;
    if (!league)
        return;
    const std::array<std::int64_t, 3> schedule{league->SerialNumber(), league->StartTime(), league->Duration()};
    const auto before = std::exchange(m_Schedule, schedule);
    if (before == schedule || before[0] != schedule[0])
        return;
    Expire();
    if (UILeaguePage::IsShow())
        RefreshOncePerMinute();
}

void UILeagueInfo::Show()
{
    const bool areOpen = LeagueRules::AreOpenTo(DataCenter::Account()),
               hasLeague = areOpen && UILeaguePage::HasLeague();
    const bool isLoaded = hasLeague && m_OwnLeagueView && (*m_OwnLeagueView)->LeagueID() == UILeaguePage::LeagueID().ID;
    SetActive(m_TipRoot, !hasLeague);
    SetActive(m_LeagueRoot, isLoaded); // Not the last league while the next one loads.
    SetText(m_TipText, areOpen ? WLLocalization::Get(LeagueStrings::NoLeague) : LeagueUI::ClosedText());
    if (hasLeague)
        Start(CoShowCurrentLeagueInfo());
    else
        Expire(); // Asking again costs nothing.
}

Routine UILeagueInfo::CoShowCurrentLeagueInfo()
{
    const int id = DataCenter::Account().LeagueID();
    if (DataCenter::Account().LeagueSubGroup() == -1) { // A host who has left before choosing one.
        const auto joined = co_await RequestAnswerOnce(WLClient::JoinLeague, id, 0, "");
        if (joined.isError())
            Log::Warning(Format("Failed to join league: EC({0})", ToString(joined.error())));
    }
    const WLClient::KSLeagueView league = co_await LeagueUI::Query(id);
    Assign(league);
    if (!league->HasBegan()) {
        m_LeaguePlayerList->Clear();
        co_return;
    }
    co_await CoShowPlayers();
    if (league->HasFinished())
        co_await CoCollectLeagueReward();
}

void UILeagueInfo::Assign(const WLClient::KSLeagueView& league)
{
    m_OwnLeagueView = league;
    const bool isHost = league->HostAccountID() == DataCenter::Account().SerialNumber();
    SetActive(m_LeagueRoot, true);
    m_View->Assign(league);
    SetText(m_LeagueDesc, league->Description());
    SetActive(m_EditInfoBtn, isHost && !league->HasBegan());
    SetActive(m_MatchBtn, league->HasBegan() && !league->HasFinished());
    SetActive(m_ResultBtn, league->HasFinished());
    SetActive(m_NoPlayers, !league->HasBegan());
    if (!league->HasFinished())
        ExpireWithin(league->RemainingTime());

    const std::vector<int> prizes = LeagueRules::Counts(league->Top3Prizes());
    for (std::size_t i = 0; i < m_RankRewards.size(); ++i)
        SetText(m_RankRewards[i], LeagueUI::GoldText(i < prizes.size() ? prizes[i] : 0));
    const std::vector<LeagueUI::Group> groups = LeagueUI::GroupsOf(*league);
    for (std::size_t i = 0; i < m_GroupScores.size(); ++i) {
        SetActive(m_GroupScores[i], i < groups.size());
        if (i < groups.size())
            m_GroupScores[i]->Assign(groups[i]);
    }
}

Routine UILeagueInfo::CoShowPlayers()
{
    const auto answer = co_await RequestAnswer(WLClient::QueryLeaguePlayer, DataCenter::Account().LeagueID(), 0,
                                               KSGameConfigDataCenter::GConfig().LeagueMaxParticipants());
    co_await LeagueUI::EndIfRefused(answer, LeagueUI::Action::Look);
    const auto& players = answer.data().leaguePlayerViews;
    m_LeaguePlayerList->Fill<UILeaguePlayerView>(
        players, [](UILeaguePlayerView& row, const auto& player) { row.Assign(*player); });
    const auto own = std::ranges::find(players, DataCenter::Account().SerialNumber(),
                                       [](const auto& player) { return player->PlayerID(); });
    if (own != players.end())
        m_LeaguePlayerList->ScrollTo(static_cast<int>(own - players.begin()), 0.5f);
}

Routine UILeagueInfo::CoCollectLeagueReward()
{
    const auto answer = co_await RequestAnswer(WLClient::GetLeagueReward, false);
    if (answer.error() != Error::ERROR_UNAUTHORIZED) { // Otherwise the player is in no league any more.
        co_await LeagueUI::EndIfRefused(answer, LeagueUI::Action::Collect);
        const bool hasPrize = answer.data().rank > 0;
        Expire(); // Whoever leaves without it finds it again here.
        if (hasPrize && UILeaguePage::IsShow())
            ShowLeagueReward(answer.data().rank, answer.data().prize, answer.data().grpPrize);
        else if (!hasPrize && UILeaguePage::HasLeague())
            UIMessage::Instance->PopHint(WLLocalization::Get(LeagueStrings::LastMatches), 3);
    }
    if (!UILeaguePage::HasLeague())
        UILeaguePage::Instance->Reload();
}

void UILeagueInfo::ExpandDescription(bool expand)
{
    SetActive(m_MyLeagueNameDetailRoot, expand);
    SetActive(m_MyLeaguePanelRoot, !expand);
}

void UILeagueInfo::OnMatchClick() { LobbyLinks::Match(WLClient::MatchType::LeagueGame); }
void UILeagueInfo::OnResultClick()
{
    if (!IsBusy()) // It would begin anew at each tap.
        Refresh();
}
void UILeagueInfo::OnRewardDetailClick() { ShowLeagueRewardDetails(DataCenter::Account().LeagueID()); }
void UILeagueInfo::OnOwnLeaguePanelClick() { ShowLeagueGroupRanking(*m_OwnLeagueView); }
void UILeagueInfo::OnEditClick() { ShowLeagueEditWindow(*m_OwnLeagueView); }
