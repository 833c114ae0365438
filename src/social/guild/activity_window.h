// GUILD_ACTIVITY_WINDOW: any guild, with its members in one tab and its chest in the other. A player without a guild
// joins here; a member leaves here.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "lobby/goods/countdown.h"
#include "lobby/goods/guild_mark.h"
#include "net/protocol/messages/guilds.h"
#include "ui/windows/tab_window.h"

#include <optional>

// The members by their trophies, and the terms of joining.
class UIGuildDetail final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &UIGuildDetail::m_Mark);
        type.Field("Name", &UIGuildDetail::m_Name);
        type.Field("Tag", &UIGuildDetail::m_IDTag);
        type.Field("Members", &UIGuildDetail::m_Members);
        type.Field("Trophies", &UIGuildDetail::m_Trophies);
        type.Field("Description", &UIGuildDetail::m_Description);
        type.Field("Condition", &UIGuildDetail::m_Condition);
        type.Field("JoinButton", &UIGuildDetail::m_Join);
        type.Field("QuitButton", &UIGuildDetail::m_Quit);
        type.Field("SettingButton", &UIGuildDetail::m_Setting);
        type.Field("List", &UIGuildDetail::m_Controller);
        type.Method("Join", &UIGuildDetail::OnGUIJoin);
        type.Method("Quit", &UIGuildDetail::OnGUIQuit);
        type.Method("ShowSettings", &UIGuildDetail::OnGUISetting);
    }

    void Assign(const WLClient::KSGuildDetailView& guild);

    void OnEnable() override { StartTask(CoUpdateState()); }

private:
    Routine CoUpdateState();
    static Routine CoQuit();
    std::string Condition() const;
    void OnGUIJoin();
    void OnGUIQuit();
    void OnGUISetting();

    Ref<UIGuildMark> m_Mark;
    Ref<Label> m_Name, m_IDTag, m_Members, m_Trophies, m_Description, m_Condition;
    Ref<SceneObject> m_Join, m_Quit, m_Setting;
    Ref<ListView> m_Controller;
    std::optional<WLClient::KSGuildDetailView> m_Guild;
};

// The members by the crowns that they have won for the chest.
class UIGuildActivityChest final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("TotalCrowns", &UIGuildActivityChest::m_TotalCrowns);
        type.Field("Step", &UIGuildActivityChest::m_ChestStep);
        type.Field("Fill", &UIGuildActivityChest::m_CrownAmount);
        type.Field("Crowns", &UIGuildActivityChest::m_CrownsNum);
        type.Field("Timer", &UIGuildActivityChest::m_Timer);
        type.Field("List", &UIGuildActivityChest::m_Controller);
    }

    void Assign(const WLClient::KSGuildDetailView& guild);

private:
    Ref<Label> m_TotalCrowns, m_ChestStep, m_CrownsNum;
    Ref<RectTransform> m_CrownAmount; // Fills its track from the left.
    Ref<UICountdown> m_Timer;         // Until the end of the period; hidden outside one.
    Ref<ListView> m_Controller;
};

class UIGuildActivity final : public UITabWindow
{
public:
    static void Describe(auto& type)
    {
        UITabWindow::Describe(type);
        type.Field("Detail", &UIGuildActivity::m_UIDetail);
        type.Field("Chest", &UIGuildActivity::m_UIChest);
    }

    Routine Show(std::int64_t guildID); // Opens once the guild is known.

    static void CloseShown();
    static Routine CoRefreshShown(); // After a change among the members.

private:
    static constexpr int ChestTab = 1;

    Routine CoAssign(std::int64_t guildID);

    Ref<UIGuildDetail> m_UIDetail;
    Ref<UIGuildActivityChest> m_UIChest;
    std::int64_t m_ID = 0;
};
