#include "social/league/search_panel.h"

#include "base/strings.h"
#include "kit/localization.h"
#include "lobby/lobby_work.h"
#include "net/client/social/leagues.h"
#include "social/league/create_window.h"
#include "social/league/league_page.h"
#include "social/league/league_view.h"
#include "social/league/strings.h"

REGISTER_COMPONENT(UILeagueSearchCreate, "LeagueSearch");

void UILeagueSearchCreate::Show()
{
    m_InputField->text("");
    SetActive(m_CreateBtn, !UILeaguePage::HasLeague());
    if (!UILeaguePage::HasLeague())
        return Start(CoShowLeagues(""));
    SetActive(m_TipRoot, false);
    Fill({}, LeagueStrings::FindOthers);
}

void UILeagueSearchCreate::OnGUISearch()
{
    const std::string keyword = m_InputField->text();
    Start(CoShowLeagues(Strings::Trim(keyword).empty() ? "" : keyword));
}

Routine UILeagueSearchCreate::CoShowLeagues(std::string keyword)
{
    const bool isRecommendation = keyword.empty();
    const auto answer = co_await RequestAnswer(
        +[](std::string text) {
            return text.empty() ? WLClient::QueryRecommendedLeague() : WLClient::QueryLeague(text);
        },
        keyword);
    co_await LeagueUI::EndIfRefused(answer, LeagueUI::Action::Look);
    std::vector<WLClient::KSLeagueView> leagues = answer.data().leagueViews;
    if (isRecommendation)
        std::erase_if(leagues, [](const auto& league) { return league->LeagueID() == UILeaguePage::LeagueID().ID; });
    SetActive(m_TipRoot, isRecommendation && !UILeaguePage::HasLeague());
    Fill(std::move(leagues), LeagueStrings::NoneFound);
}

void UILeagueSearchCreate::Fill(std::vector<WLClient::KSLeagueView> leagues, int textIfEmpty)
{
    SetActive(m_Empty, leagues.empty());
    SetText(m_Empty, WLLocalization::Get(textIfEmpty));
    m_List->Fill<UILeagueView>(std::move(leagues), [sent = Time::UtcSeconds()](UILeagueView& row, const auto& league) {
        row.Assign(league, sent);
    });
    m_List->ScrollTo(0);
}

void UILeagueSearchCreate::OnGUICreateLeague() { ShowLeagueCreateWindow(); }
