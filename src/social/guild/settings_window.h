// GUILD_SETTING_WINDOW: the leader changes what the guild shows and demands.
#pragma once

#include "social/guild/profile_editor.h"
#include "ui/windows/animated_window.h"

void ShowGuildSettingWindow();

class UIGuildSettingWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("GuildName", &UIGuildSettingWindow::m_Name);
        type.Field("Profile", &UIGuildSettingWindow::m_Profile);
        type.Method("Save", &UIGuildSettingWindow::OnGUISave);
    }

    void Show(); // Only for a player in a guild.

private:
    void OnGUISave();
    Routine CoSave(GuildProfile before);

    Ref<Label> m_Name;
    Ref<UIGuildProfileEditor> m_Profile;
};
