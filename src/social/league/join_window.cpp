#include "social/league/join_window.h"

#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "net/client/social/leagues.h"
#include "social/league/league_page.h"
#include "social/league/prize_windows.h"
#include "social/league/strings.h"

REGISTER_COMPONENT(UILeagueJoinWindow, "LeagueJoinWindow");

static Routine Do_OfferToJoin(std::int64_t id)
{
    const AskedFrom place;
    const WLClient::KSLeagueView league = co_await LeagueUI::Query(id);
    co_await place.EndIfLeft();
    co_await Do_ShowLeagueJoinWindow(league, true);
}

void ShowLeagueJoinWindow(std::int64_t league) { UILobby::Instance->DoWork(Do_OfferToJoin(league)); }

Routine Do_ShowLeagueJoinWindow(WLClient::KSLeagueView league, bool canAbort)
{
    return ShowWindow<UILeagueJoinWindow>("LEAGUE_JOIN_WINDOW", std::move(league), canAbort);
}

void UILeagueJoinWindow::Show(WLClient::KSLeagueView league, bool canAbort)
{
    m_League = league;
    SetActive(m_CloseButton, canAbort);
    m_JoiningLeagueView->Assign(league);
    m_JoiningLeagueView->ShowButton(false);
    m_JoiningLeagueView->ShowInfoButton(false);

    const bool isHost = league->HostAccountID() == DataCenter::Account().SerialNumber();
    m_JoinButton->Show({Currency::Gold, isHost ? 0 : league->RegistrationFee()});
    SetActive(m_PasswordInput, !isHost && league->HasPassword());
    m_PasswordInput->characterLimit(KSGameConfigDataCenter::GConfig().LeagueMaxPasswordLength());
    m_PasswordInput->text("");

    const std::vector<LeagueUI::Group> groups = LeagueUI::GroupsOf(*league);
    for (std::size_t i = 0; i < m_GroupCells.size(); ++i) {
        SetActive(m_GroupCells[i], i < groups.size());
        if (i < groups.size())
            m_GroupCells[i]->Assign(groups[i]);
    }
    UIAnimatedWindow::Show();
    m_GroupChoice->Select(0);
    ChooseGroup(0);
}

void UILeagueJoinWindow::ChooseGroup(int group)
{
    const std::vector<LeagueUI::Group> groups = LeagueUI::GroupsOf(**m_League);
    const int players = group >= 0 && group < std::ssize(groups) ? groups[static_cast<std::size_t>(group)].Players : 0;
    m_IsGroupFull =
        LeagueRules::IsGroupFull(group, static_cast<int>(groups.size()), (*m_League)->ParticipantCnt(), players);
    SetActive(m_GroupLimitRoot, m_IsGroupFull);
}

void UILeagueJoinWindow::OnJoinClick()
{
    UILobby::Instance->DoWork(m_IsGroupFull ? LeagueUI::ShowNotice(LeagueStrings::GroupIsFull) : CoJoinLeague());
}

Routine UILeagueJoinWindow::CoJoinLeague()
{
    const std::string password = m_PasswordInput->Object().Active() ? m_PasswordInput->text() : "";
    const auto joined =
        co_await RequestAnswerOnce(WLClient::JoinLeague, (*m_League)->LeagueID(), m_GroupChoice->Selected(), password);
    SetActive(m_CloseButton, true);
    co_await LeagueUI::EndIfRefused(joined, LeagueUI::Action::Join);
    UILeaguePage::Instance->Reload();
    Close();
}

void UILeagueJoinWindow::OnRewardDetailClick() { ShowLeagueRewardDetails((*m_League)->LeagueID()); }
