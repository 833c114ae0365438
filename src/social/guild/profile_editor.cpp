#include "social/guild/profile_editor.h"

#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_settings.h"
#include "kit/localization.h"
#include "social/guild/pickers.h"
#include "social/guild/strings.h"

#include <algorithm>

using CoreObjects::EGuildAllowWay;

REGISTER_COMPONENT(UIGuildProfileEditor, "GuildProfileEditor");

void UIGuildProfileEditor::OnCreate()
{
    m_InputDesc->characterLimit(GuildSettings::MaxDescriptionLength);
    Show(); // A new guild's profile, unless another one was assigned before.
}

void UIGuildProfileEditor::Assign(const GuildProfile& profile)
{
    m_Profile = profile;
    m_InputDesc->text(profile.Description);
    Show();
}

GuildProfile UIGuildProfileEditor::Edited() const
{
    GuildProfile edited = m_Profile;
    edited.Description = m_InputDesc->text();
    return edited;
}

void UIGuildProfileEditor::Show()
{
    SetText(m_TrophiesText, KSGameTools::NumberText(m_Profile.TrophyMin));
    const int allowWay = m_Profile.AllowWay == EGuildAllowWay::AutoAllow     ? KSGlobalString::GUILD_CREATE_AUTO_ALLOW
                         : m_Profile.AllowWay == EGuildAllowWay::ManualAllow ? KSGlobalString::GUILD_CREATE_MANUAL_ALLOW
                                                                             : GuildStrings::Closed;
    SetText(m_AllowWayText, WLLocalization::Get(allowWay));
    const auto* const location = CoreObjects::GuildLocation::Resolve(m_Profile.LocationID);
    SetText(m_LocationText, location ? WLLocalization::Get(location->NameID().First().ID) : "");
    m_Mark->Assign(m_Profile.IconBackground, m_Profile.Icon);
}

void UIGuildProfileEditor::OnGUIPrevTrophies()
{
    m_Profile.TrophyMin = std::max(m_Profile.TrophyMin - GuildSettings::TrophyStep, 0);
    Show();
}

void UIGuildProfileEditor::OnGUINextTrophies()
{
    m_Profile.TrophyMin = std::min(m_Profile.TrophyMin + GuildSettings::TrophyStep, GuildSettings::MaxTrophyMin);
    Show();
}

void UIGuildProfileEditor::OnGUIPrevAllowWays()
{
    m_Profile.AllowWay = EGuildAllowWay::AutoAllow;
    Show();
}

void UIGuildProfileEditor::OnGUINextAllowWay()
{
    m_Profile.AllowWay = EGuildAllowWay::ManualAllow;
    Show();
}

void UIGuildProfileEditor::OnGUIBrowseMark()
{
    ShowGuildMarkWindow(m_Profile.IconBackground, m_Profile.Icon,
                        [editor = Ref(this)](const std::string& background, const std::string& front) {
                            if (!editor)
                                return;
                            editor->m_Profile.IconBackground = background;
                            editor->m_Profile.Icon = front;
                            editor->Show();
                        });
}

void UIGuildProfileEditor::OnGUIBrowseLocation()
{
    ShowLocationWindow([editor = Ref(this)](std::int64_t location) {
        if (!editor)
            return;
        editor->m_Profile.LocationID = location;
        editor->Show();
    });
}
