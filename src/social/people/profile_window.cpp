#include "social/people/profile_window.h"

#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "coreobjects/records/cards.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "kit/localization.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "net/client/social/friends.h"
#include "social/people/naming_windows.h"
#include "social/social_links.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIProfileFact, "ProfileFact");
REGISTER_COMPONENT(UIUserInfoWindow, "UserInfoWindow");

namespace {

Routine Do_ShowUserInfoWindow(std::int64_t accountID)
{
    const AskedFrom place;
    const auto answer = co_await Request(ClientErrors::GetPlayerDetail, WLClient::GetPlayerDetail, accountID);
    co_await place.EndIfLeft();
    co_await ShowWindow<UIUserInfoWindow>("USER_WINDOW", answer.data().playerDetail);
}

} // namespace

void ShowUserInfoWindow(std::int64_t accountID) { UILobby::Instance->DoWork(Do_ShowUserInfoWindow(accountID)); }
FILL_LINK(LobbyLinks::ShowUserInfoWindow, ShowUserInfoWindow);

void UIProfileFact::Show(int captionID, std::string_view value)
{
    SetText(m_Caption, WLLocalization::Get(captionID));
    SetText(m_Value, value);
}

void UIUserInfoWindow::Show(const WLClient::KSPlayerView& view)
{
    ResetContent(*view);
    UIAnimatedWindow::Show();
}

void UIUserInfoWindow::ResetContent(const CoreObjects::PlayerView& view)
{
    constexpr int NumberText = 1600060020, TrophiesText = 1600060021, BestTrophiesText = 1600060022,
                  BestArenaText = 1600060023, WinsText = 1600060024, CardsText = 1600060025, BattlesText = 1600060026,
                  CapturesText = 1600060027, JoinedText = 1600060028;
    const CoreObjects::Account& own = DataCenter::Account();
    m_IsOwn = view.PlayerID() == own.SerialNumber();

    SetSprite(m_PlayerImage, m_IsOwn ? Cast::Face(KSGameTools::GetUnitIDByGender(own.Gender()))
                                     : KSSpriteManager::GetSprite("avatar"));
    SetText(m_PlayerName, view.PlayerName());
    SetActive(m_RenameButton, m_IsOwn);
    SetText(m_PlayerID, Format(WLLocalization::Get(NumberText), -view.PlayerID()));
    SetText(m_GuildName, view.GuildName());
    SetActive(m_GuildName, !view.GuildName().empty());
    SetActive(m_ComputerNote, view.getAttribute("IsComputer").ToBoolean());
    SetText(m_PlayerLevel, view.PlayerLv());
    SetActive(m_Experience, m_IsOwn);
    if (m_IsOwn)
        ShowExperience();

    const int best = std::max(view.HighestTrophy(), view.Trophy());
    std::vector<std::pair<int, std::string>> facts = {{TrophiesText, KSGameTools::NumberText(view.Trophy())},
                                                      {BestTrophiesText, KSGameTools::NumberText(best)},
                                                      {BestArenaText, GetArenaHighestLevelString(best)},
                                                      {WinsText, KSGameTools::NumberText(view.CareerWins())},
                                                      {CardsText, KSGameTools::NumberText(view.CollectCards())}};
    if (m_IsOwn) {
        facts.emplace_back(BattlesText, KSGameTools::NumberText(own.BattleCount()));
        facts.emplace_back(CapturesText, KSGameTools::NumberText(own.CaptureSuccessCount()));
        facts.emplace_back(JoinedText, GetInitiationDateString(own.CreateDate()));
    }
    const auto rows = ShowChildren<UIProfileFact>(*m_Facts, *m_FactPrefab, facts.size());
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i]->Show(facts[i].first, facts[i].second);
    for (IProfilePart* const part : Object().GetInChildren<IProfilePart>(true))
        part->Assign(view);
}

void UIUserInfoWindow::ShowExperience()
{
    const CoreObjects::Account& own = DataCenter::Account();
    const int first = KSGameConfigDataCenter::GConfig().MinEvolutionID();
    const auto* const step = CoreObjects::CardEvolution::Resolve(first + own.Level() - 1);
    SetActive(m_Experience, step && step->Number() > 0);
    if (!step || step->Number() <= 0)
        return;
    SetText(m_text_PlayerEXP, KSGameTools::ProgressText(own.Exp(), step->Number()));
    const float done = static_cast<float>(own.Exp()) / static_cast<float>(step->Number());
    m_PlayerEXP_Current->AnchorMax({std::clamp(done, 0.0f, 1.0f), 1});
}

void UIUserInfoWindow::ResetName()
{
    if (m_IsOwn)
        SetText(m_PlayerName, DataCenter::Account().PlayerName());
}

void UIUserInfoWindow::ApplyRename() { ShowRenameWindow(); }

std::string UIUserInfoWindow::GetInitiationDateString(std::int64_t epochSeconds)
{
    return KSGameTools::DateText(epochSeconds);
}

std::string UIUserInfoWindow::GetArenaHighestLevelString(int trophies)
{
    return WLLocalization::Get(KSArenaConfigDataCenter::GetNameID(KSArenaConfigDataCenter::GetArena(trophies)).ID);
}
