#include "social/people/ranking_window.h"

#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "progression/pvp/pvp_page.h"
#include "social/social_links.h"

using WLClient::ELeaderboardLocation;
using WLClient::ELeaderboardType;

REGISTER_COMPONENT(UILeaderboardSeason, "LeaderboardSeason");
REGISTER_COMPONENT(UILeaderboardItem, "LeaderboardItem");
REGISTER_COMPONENT(UILeaderboardWindow, "LeaderboardWindow");

void ShowLeaderboard()
{
    UILobby::Instance->DoWork(ShowWindow<UILeaderboardWindow>("LEADERBOARD_WINDOW", ELeaderboardLocation::Global,
                                                              ELeaderboardType::Personal));
}

FILL_LINK(UIPVP::ShowLeaderboard, ShowLeaderboard);

void UILeaderboardSeason::OnCreate()
{
    m_Remaining->OnEnd.Add(*this, [this] { Object().GetInParents<UILeaderboardWindow>()->OnSeasonEnd(); });
}

void UILeaderboardSeason::Assign(const WLClient::KSLeaderboardInfo& board, std::int64_t seasonEnd,
                                 ELeaderboardType type)
{
    const bool isPrevious = type == ELeaderboardType::PersonalPrevious;
    SetActive(m_Remaining, board.RemainSecs > 0); // Without a season.
    m_Remaining->RunUntil(seasonEnd);
    SetActive(m_PreviewObject, !isPrevious && type != ELeaderboardType::Guild);
    SetActive(m_SeasonObject, isPrevious);
    SetInteractable(m_Button, !board.Previous.empty());
    for (std::size_t i = 0; i < m_Places.size(); ++i) {
        const bool isTaken = i < board.Previous.size();
        SetActive(m_Places[i].Line, isTaken);
        if (!isTaken)
            continue;
        SetText(m_Places[i].Name, Format("{0}. {1}", i + 1, board.Previous[i].name));
        SetText(m_Places[i].Trophy, KSGameTools::NumberText(board.Previous[i].trophy));
    }
}

void UILeaderboardSeason::ShowPrevious() { Object().GetInParents<UILeaderboardWindow>()->OnPreviousSeanClicked(); }
void UILeaderboardSeason::ShowCurrent() { Object().GetInParents<UILeaderboardWindow>()->ShowCurrentSeason(); }

void UILeaderboardItem::Assign(const LeaderboardModel& model, ItemType type, bool showsChange)
{
    constexpr int MembersText = 1600060044;
    m_Model = model;
    m_Type = type;
    const auto& info = model.info;
    const bool isGuild = type == ItemType::Guild;
    SetText(m_Rank, model.rank);
    const auto medal = static_cast<std::size_t>(model.rank - 1);
    SetActive(m_RankImage, medal < m_MedalTints.size());
    if (medal < m_MedalTints.size())
        m_RankImage->Tint(m_MedalTints[medal]);
    SetActive(m_OwnMark, !isGuild && info.accID == DataCenter::Account().SerialNumber());

    SetText(m_Name, isGuild ? info.guildName : info.name);
    const std::string level = Format(WLLocalization::Get(KSGlobalString::LEVEL), info.level);
    SetText(m_Detail, isGuild ? Format(WLLocalization::Get(MembersText), info.guildMemCount, info.guildMemMax)
                      : info.guildName.empty() ? level
                                               : Format("{0} · {1}", level, info.guildName));
    SetText(m_Trophy, KSGameTools::NumberText(info.trophy));
    SetActive(m_Up, showsChange && info.diffRank > 0);
    SetActive(m_Down, showsChange && info.diffRank < 0);
    const bool hasSeason = !isGuild && !DataCenter::Account().CurrentSeason().empty() &&
                           KSArenaConfigDataCenter::GetResetTrophy(info.trophy) != -1;
    SetActive(m_SeasonIcon, hasSeason);
    if (hasSeason)
        SetSprite(m_SeasonIcon, KSSpriteManager::GetSprite(KSArenaConfigDataCenter::GetIcon(info.trophy)));
    ShowGuildMark(m_GuildMark, isGuild ? info.guildIconBack : "", isGuild ? info.guildIcon : "");
}

void UILeaderboardItem::OnClicked()
{
    if (m_Type == ItemType::Guild)
        SocialLinks::ShowGuildActivityWindow(m_Model.info.guildID);
    else
        LobbyLinks::ShowUserInfoWindow(m_Model.info.accID);
}

std::string UILeaderboardWindow::GetLeaderboardTypeText(ELeaderboardType type)
{
    constexpr int AllRacesText = 1500200026, FirstRaceText = 1500200001;
    const bool isRace = type <= ELeaderboardType::Illusion;
    return WLLocalization::Get(isRace ? FirstRaceText + static_cast<int>(type) : AllRacesText);
}

void UILeaderboardWindow::Show(ELeaderboardLocation location, ELeaderboardType type)
{
    UIAnimatedWindow::Show();
    m_Tabs->Select(0);
    m_Locations->Select(0);
    Load(location, type);
}

void UILeaderboardWindow::SelectTab(int tab)
{
    m_Locations->Select(0);
    Load(ELeaderboardLocation::Global, tab == 0 ? ELeaderboardType::Personal : ELeaderboardType::Guild);
}

void UILeaderboardWindow::SelectLocation(int location)
{
    Load(static_cast<ELeaderboardLocation>(location), m_LeaderboardType);
}

void UILeaderboardWindow::OnRaceClicked()
{
    using enum ELeaderboardType;
    const ELeaderboardType next = m_LeaderboardType == Human      ? Demon
                                  : m_LeaderboardType == Demon    ? Illusion
                                  : m_LeaderboardType == Illusion ? Personal
                                                                  : Human;
    Load(m_LeaderboardLocation, next);
}

void UILeaderboardWindow::OnPreviousSeanClicked()
{
    m_Locations->Select(0);
    Load(ELeaderboardLocation::Global, ELeaderboardType::PersonalPrevious);
}

void UILeaderboardWindow::ShowCurrentSeason() { Load(m_LeaderboardLocation, ELeaderboardType::Personal); }

void UILeaderboardWindow::Load(ELeaderboardLocation location, ELeaderboardType type)
{
    m_LeaderboardLocation = location;
    m_LeaderboardType = type;
    SetActive(m_RaceButton, type != ELeaderboardType::Guild);
    SetText(m_RaceText, GetLeaderboardTypeText(type));
    KESTOVA::Coroutines::CoroutineManager::Start(m_Request, OnAssign(location, type));
}

void UILeaderboardWindow::OnSeasonEnd()
{
    if (!m_Request) // Otherwise the window was opened after the end, and its new list is on the way.
        KESTOVA::Coroutines::CoroutineManager::Start(m_Request, CoEnterSeason());
}

Routine UILeaderboardWindow::CoEnterSeason()
{
    co_await Seconds(2); // The server moves all players into the next one.
    co_await OnAssign(m_LeaderboardLocation, m_LeaderboardType);
}

Routine UILeaderboardWindow::OnAssign(ELeaderboardLocation location, ELeaderboardType type)
{
    co_await Request(ClientErrors::GetLeaderboard, WLClient::GetLeaderboard, type, location);
    if (const auto* const board = WLClient::GetCachedLeaderboard(type, location))
        Fill(*board);
}

void UILeaderboardWindow::Fill(const WLClient::KSLeaderboardInfo& board)
{
    enum Cell // Of the template's list.
    {
        PlayerHeader,
        Row,
        GuildHeader
    };
    const bool isPrevious = m_LeaderboardType == ELeaderboardType::PersonalPrevious;
    const bool isGuild = m_LeaderboardType == ELeaderboardType::Guild;
    const auto itemType = isGuild ? UILeaderboardItem::ItemType::Guild : UILeaderboardItem::ItemType::Player;
    const int headers = isGuild && board.RemainSecs <= 0 ? 0 : 1; // That of guilds only tells when the season ends.
    const std::vector<WLClient::KSLeaderboardInfo::SLeaderboardInfo> rows = isPrevious ? board.Previous : board.Current;
    SetActive(m_Empty, rows.empty());
    m_Controller->Fill(
        static_cast<int>(rows.size()) + headers,
        [rows, board, itemType, isPrevious, headers, type = m_LeaderboardType,
         seasonEnd = Time::UtcSeconds() + board.RemainSecs](SceneObject& cell, int index) {
            const int row = index - headers;
            if (row < 0)
                cell.Get<UILeaderboardSeason>()->Assign(board, seasonEnd, type);
            else
                cell.Get<UILeaderboardItem>()->Assign({row + 1, rows[static_cast<std::size_t>(row)]}, itemType,
                                                      !isPrevious);
        },
        [headers, isGuild](int index) { return index >= headers ? Row
                                               : isGuild        ? GuildHeader
                                                                : PlayerHeader; });
    m_Controller->ScrollTo(0);
}
