// The leaderboards of players, by race or all together, and of guilds: LEADERBOARD_WINDOW.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/image.h"
#include "lobby/goods/countdown.h"
#include "lobby/goods/guild_mark.h"
#include "net/client/social/leaderboards.h"
#include "progression/pvp/pvp_row.h"
#include "ui/windows/animated_window.h"

// The first row: the season's remaining time, and the best three of the last one. Template social/people/season.
class UILeaderboardSeason final : public Component
{
public:
    struct Place
    {
        static void Describe(auto& type)
        {
            type.Field("Line", &Place::Line);
            type.Field("Name", &Place::Name);
            type.Field("Trophy", &Place::Trophy);
        }
        Ref<SceneObject> Line;
        Ref<Label> Name, Trophy;
    };

    static void Describe(auto& type)
    {
        type.Field("Remaining", &UILeaderboardSeason::m_Remaining);
        type.Field("Preview", &UILeaderboardSeason::m_PreviewObject);
        type.Field("Places", &UILeaderboardSeason::m_Places);
        type.Field("Button", &UILeaderboardSeason::m_Button);
        type.Field("Previous", &UILeaderboardSeason::m_SeasonObject);
        type.Method("ShowPrevious", &UILeaderboardSeason::ShowPrevious);
        type.Method("ShowCurrent", &UILeaderboardSeason::ShowCurrent);
    }

    void Assign(const WLClient::KSLeaderboardInfo& board, std::int64_t seasonEnd, WLClient::ELeaderboardType type);
    void OnCreate() override;

private:
    void ShowPrevious();
    void ShowCurrent();

    Ref<UICountdown> m_Remaining;
    Ref<SceneObject> m_PreviewObject, m_SeasonObject; // On the current boards; on the previous season's.
    std::vector<Place> m_Places;
    Ref<Button> m_Button;
};

// A player or a guild: template social/people/rank.
class UILeaderboardItem final : public Component
{
public:
    enum class ItemType
    {
        Player,
        Guild
    };

    static void Describe(auto& type)
    {
        type.Field("Rank", &UILeaderboardItem::m_Rank);
        type.Field("Medal", &UILeaderboardItem::m_RankImage);
        type.Field("MedalTints", &UILeaderboardItem::m_MedalTints);
        type.Field("Own", &UILeaderboardItem::m_OwnMark);
        type.Field("Name", &UILeaderboardItem::m_Name);
        type.Field("Detail", &UILeaderboardItem::m_Detail);
        type.Field("Trophy", &UILeaderboardItem::m_Trophy);
        type.Field("Season", &UILeaderboardItem::m_SeasonIcon);
        type.Field("GuildMark", &UILeaderboardItem::m_GuildMark);
        type.Field("Up", &UILeaderboardItem::m_Up);
        type.Field("Down", &UILeaderboardItem::m_Down);
        type.Method("Open", &UILeaderboardItem::OnClicked);
    }

    void Assign(const LeaderboardModel& model, ItemType type, bool showsChange);
    void OnClicked(); // Opens the profile, or the guild.

private:
    Ref<Label> m_Rank, m_Name, m_Trophy;
    Ref<Label> m_Detail; // A player's level and guild; a guild's members.
    Ref<Image> m_RankImage, m_SeasonIcon;
    Ref<UIGuildMark> m_GuildMark;    // Of a guild, in place of the season.
    std::vector<Color> m_MedalTints; // Of the first ranks.
    Ref<SceneObject> m_OwnMark, m_Up, m_Down;
    LeaderboardModel m_Model;
    ItemType m_Type = ItemType::Player;
};

class UILeaderboardWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Tabs", &UILeaderboardWindow::m_Tabs);
        type.Field("Locations", &UILeaderboardWindow::m_Locations);
        type.Field("Race", &UILeaderboardWindow::m_RaceButton);
        type.Field("RaceName", &UILeaderboardWindow::m_RaceText);
        type.Field("List", &UILeaderboardWindow::m_Controller);
        type.Field("Empty", &UILeaderboardWindow::m_Empty);
        type.Method("SelectTab", &UILeaderboardWindow::SelectTab);
        type.Method("SelectLocation", &UILeaderboardWindow::SelectLocation);
        type.Method("NextRace", &UILeaderboardWindow::OnRaceClicked);
    }

    void Show(WLClient::ELeaderboardLocation location, WLClient::ELeaderboardType type);
    void OnRaceClicked();
    void OnPreviousSeanClicked();
    void ShowCurrentSeason();
    void OnSeasonEnd();

    static std::string GetLeaderboardTypeText(WLClient::ELeaderboardType type);

private:
    void SelectTab(int tab);
    void SelectLocation(int location);
    void Load(WLClient::ELeaderboardLocation location, WLClient::ELeaderboardType type);
    Routine CoEnterSeason();
    Routine OnAssign(WLClient::ELeaderboardLocation location, WLClient::ELeaderboardType type);
    void Fill(const WLClient::KSLeaderboardInfo& board);

    Ref<ToggleGroup> m_Tabs, m_Locations;
    Ref<SceneObject> m_RaceButton, m_Empty;
    Ref<Label> m_RaceText;
    Ref<ListView> m_Controller;
    WLClient::ELeaderboardLocation m_LeaderboardLocation = WLClient::ELeaderboardLocation::Global;
    WLClient::ELeaderboardType m_LeaderboardType = WLClient::ELeaderboardType::Personal;
    KSObjectCoroutine m_Request{*this}; // Only the board that was chosen last is shown.
};

void ShowLeaderboard();
