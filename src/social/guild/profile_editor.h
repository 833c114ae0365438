// What a guild shows of itself and demands of newcomers, to be edited: template social/guild/profile. The founding
// panel and the settings window have one each.
#pragma once

#include "coreobjects/records/player/guilds.h"
#include "engine/ui/controls/input_field.h"
#include "lobby/goods/guild_mark.h"

struct GuildProfile
{
    std::string Description = {};
    CoreObjects::EGuildAllowWay AllowWay = CoreObjects::EGuildAllowWay::AutoAllow;
    int TrophyMin = 0;
    std::int64_t LocationID = 40000001;
    std::string IconBackground = "GB_1", Icon = "GF_1"; // Sprite names.
};

class UIGuildProfileEditor final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Description", &UIGuildProfileEditor::m_InputDesc);
        type.Field("Trophies", &UIGuildProfileEditor::m_TrophiesText);
        type.Field("AllowWay", &UIGuildProfileEditor::m_AllowWayText);
        type.Field("Location", &UIGuildProfileEditor::m_LocationText);
        type.Field("Mark", &UIGuildProfileEditor::m_Mark);
        type.Method("PreviousTrophies", &UIGuildProfileEditor::OnGUIPrevTrophies);
        type.Method("NextTrophies", &UIGuildProfileEditor::OnGUINextTrophies);
        type.Method("PreviousAllowWay", &UIGuildProfileEditor::OnGUIPrevAllowWays);
        type.Method("NextAllowWay", &UIGuildProfileEditor::OnGUINextAllowWay);
        type.Method("BrowseMark", &UIGuildProfileEditor::OnGUIBrowseMark);
        type.Method("BrowseLocation", &UIGuildProfileEditor::OnGUIBrowseLocation);
    }

    void Assign(const GuildProfile& profile);
    GuildProfile Edited() const;

    void OnCreate() override;

private:
    void Show();
    void OnGUIPrevTrophies();
    void OnGUINextTrophies();
    void OnGUIPrevAllowWays();
    void OnGUINextAllowWay();
    void OnGUIBrowseMark();
    void OnGUIBrowseLocation();

    Ref<InputFieldEx> m_InputDesc;
    Ref<Label> m_TrophiesText, m_AllowWayText, m_LocationText;
    Ref<UIGuildMark> m_Mark;
    GuildProfile m_Profile; // But for the description, which is in its field.
};
