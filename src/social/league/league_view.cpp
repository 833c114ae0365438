#include "social/league/league_view.h"

#include "app/tools/duration_text.h"
#include "base/format.h"
#include "datacenters/leagues.h"
#include "kit/localization.h"
#include "social/league/join_window.h"
#include "social/league/league_page.h"
#include "social/league/prize_windows.h"
#include "social/league/strings.h"

#include <algorithm>
#include <cstdlib>

REGISTER_COMPONENT(UILeagueView, "LeagueView");

void UILeagueView::OnCreate()
{
    m_CountDown->OnEnd.Add(*this, [this] { ShowRemaining(); });
}

void UILeagueView::Assign(const WLClient::KSLeagueView& league, std::int64_t sent)
{
    m_LeagueID = league->LeagueID();
    SetText(m_LeagueIDLabel, Format("ID {0}", std::abs(m_LeagueID)));
    SetText(m_Title, league->Title());
    const std::string& guild = league->HostAccountGuildName();
    SetText(m_HostPlayerName,
            guild.empty() ? league->HostAccountName() : Format("{0} · {1}", league->HostAccountName(), guild));
    ShowGuildMark(m_HostGuildMark, league->HostAccountGuildIconBg(), league->HostAccountGuildIcon());
    SetText(m_ScaleDuration, Format("{0} ({1})", LeagueUI::ScaleName(league->Scale()),
                                    KSGameTools::TimeSpan2String(league->Duration())));
    SetText(m_OpenType, WLLocalization::Get(league->HasPassword() ? LeagueStrings::HasPassword : LeagueStrings::Open));
    SetSprite(m_GameOpenTypeIcon, league->HasPassword() ? m_IconForPrivateGame : m_IconForOpenGame);
    SetText(m_Participants, league->ParticipantCnt());

    const std::vector<int> fees = LeagueRules::JoinFees();
    if (!fees.empty())
        m_JoinFee->Show(
            {Currency::Gold,
             fees[static_cast<std::size_t>(std::clamp<int>(league->Scale(), 0, static_cast<int>(fees.size()) - 1))]});
    ShowButton(!UILeaguePage::HasLeague());
    ShowInfoButton(!UILeaguePage::HasLeague());

    const std::int64_t next = sent + league->RemainingTime();
    m_Begin = league->HasBegan() ? sent : next;
    m_End = league->HasFinished() ? sent : league->HasBegan() ? next : next + league->Duration();
    ShowRemaining();
}

void UILeagueView::ShowRemaining()
{
    const std::int64_t now = Time::UtcSeconds();
    if (now >= m_End) {
        m_CountDown->Stop();
        SetText(m_CountDown->Object().Get<Label>(), WLLocalization::Get(LeagueStrings::Finished));
        return ShowButton(false);
    }
    m_CountDown->StringID = now < m_Begin ? LeagueStrings::BeginsIn : LeagueStrings::EndsIn;
    m_CountDown->RunUntil(now < m_Begin ? m_Begin : m_End);
}

void UILeagueView::OnJoinClick() { ShowLeagueJoinWindow(m_LeagueID); }
void UILeagueView::OnInfoClick() { ShowLeagueRewardDetails(m_LeagueID); }
