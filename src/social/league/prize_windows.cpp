#include "social/league/prize_windows.h"

#include "base/format.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/social/leagues.h"
#include "social/league/league_page.h"
#include "social/league/leagues.h"
#include "social/league/strings.h"
#include "ui/widgets/child_list.h"

using LeagueUI::GoldText;

REGISTER_COMPONENT(UILeaguePrize, "LeaguePrize");
REGISTER_COMPONENT(UILeagueRewardDetailWindow, "LeaguePrizesWindow");
REGISTER_COMPONENT(UILeagueRewardRedeemWindow, "LeagueRewardWindow");

void ShowLeagueRewardDetails(std::int64_t league)
{
    UILobby::Instance->DoWork(ShowWindow<UILeagueRewardDetailWindow>("LEAGUE_REWARD_DETAIL_WINDOW", league));
}

static Routine CoShowReward(int rank, int prize, int groupPrize)
{
    // While this waited, he may have collected it or left the page.
    if (UILeaguePage::HasLeague() && UILeaguePage::IsShow())
        co_await ShowWindow<UILeagueRewardRedeemWindow>("LEAGUE_REWARD_REDEEM_WINDOW", rank, prize, groupPrize);
}

void ShowLeagueReward(int rank, int prize, int groupPrize)
{
    UILobby::Instance->PostWork(CoShowReward(rank, prize, groupPrize));
}

// The prize table

void UILeaguePrize::Assign(std::string_view rank, int prize)
{
    SetText(m_Rank, rank);
    SetText(m_Prize, GoldText(prize));
}

Routine UILeagueRewardDetailWindow::Show(std::int64_t league)
{
    UIAnimatedWindow::Show();
    for (const Ref<Label>& text : {m_PlayerCntText, m_TotalRewardText, m_GroupRewardText})
        SetText(text, "");
    ShowRanks("");
    const auto answer = co_await RequestAnswer(WLClient::QueryLeaguePrizeDetail, league);
    if (answer.isError())
        Close();
    co_await LeagueUI::EndIfRefused(answer, LeagueUI::Action::Look);
    SetText(m_PlayerCntText, answer.data().participantsCnt);
    SetText(m_TotalRewardText, GoldText(answer.data().totalPrize));
    SetText(m_GroupRewardText, GoldText(answer.data().grpPrize));
    ShowRanks(answer.data().detailJSON);
}

// {"rank": ["1", "4-10"], "prize": [300, 50]}
void UILeagueRewardDetailWindow::ShowRanks(std::string_view detail)
{
    const JsonText table(detail), ranks = table["rank"], prizes = table["prize"];
    const std::size_t count = std::min(ranks.Size(), prizes.Size());
    const auto rows = ShowChildren<UILeaguePrize>(*m_Ranks, *m_Rank, count);
    for (std::size_t i = 0; i < count; ++i)
        rows[i]->Assign(ranks[i].Text(), prizes[i].Int());
}

// The player's result

static std::string Gain(int amount) { return amount >= 1 ? GoldText(amount, "+") : GoldText(0); }

void UILeagueRewardRedeemWindow::Show(int rank, int prize, int groupPrize)
{
    UIAnimatedWindow::Show();
    m_HasReward = prize >= 1 || groupPrize >= 1;
    SetText(m_MyRankText, Format(WLLocalization::Get(LeagueStrings::Rank), rank));
    SetText(m_RankSandDeltaText, Gain(prize));
    SetText(m_GroupSandDeltaText, Gain(groupPrize));
    SetActive(m_NoRewardWarning, !m_HasReward);
    SetText(m_ButtonCaption, WLLocalization::Get(m_HasReward ? LeagueStrings::Collect : LeagueStrings::Leave));
}

void UILeagueRewardRedeemWindow::OnRedeemBtnClick() { UILobby::Instance->DoWork(CoRedeemReward()); }

Routine UILeagueRewardRedeemWindow::CoRedeemReward()
{
    const int league = DataCenter::Account().LeagueID();
    const auto answer = co_await RequestAnswerOnce(WLClient::GetLeagueReward, true);
    if (answer.isError() && m_HasReward)
        co_await LeagueUI::ShowRefusal(answer.error(), LeagueUI::Action::Collect);
    if (!answer.isError()) {
        LeagueUI::ForgetPreparingTime(league);
        UILeaguePage::Instance->Reload();
    }
    Close();
}
