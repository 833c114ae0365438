#include "social/guild/settings_window.h"

#include "coreobjects/global_string.h"
#include "datacenters/word_filters.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/social/guilds.h"
#include "social/guild/activity_window.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIGuildSettingWindow, "GuildSettingWindow");

void ShowGuildSettingWindow() { UILobby::Instance->DoWork(ShowWindow<UIGuildSettingWindow>("GUILD_SETTING_WINDOW")); }

static GuildProfile ProfileOf(const CoreObjects::Guild& guild)
{
    return {guild.Description(),         guild.AllowWay(),       guild.TrophyMin(),
            guild.Location().First().ID, guild.IconBackground(), guild.Icon()};
}

void UIGuildSettingWindow::Show()
{
    const CoreObjects::Guild* const guild = UIGuild::Guild();
    if (!guild)
        return;
    SetText(m_Name, guild->Name());
    m_Profile->Assign(ProfileOf(*guild));
    UIAnimatedWindow::Show();
}

void UIGuildSettingWindow::OnGUISave()
{
    if (UIGuild::Guild())
        UILobby::Instance->DoWork(CoSave(ProfileOf(*UIGuild::Guild())));
}

// A refusal is shown and ends the task.
template <class Operation, class... Params>
static Routine SaveIf(bool isChanged, Operation (*request)(Params...), std::decay_t<Params>... value)
{
    if (!isChanged)
        co_return;
    const auto saved = co_await RequestAnswer(request, std::move(value)...);
    co_await Guilds::EndIfRefused(saved);
}

// A refusal leaves the window open, with all that the player has entered.
Routine UIGuildSettingWindow::CoSave(GuildProfile before)
{
    using namespace WLClient;
    const GuildProfile now = m_Profile->Edited();
    if (KSFilterWordDataCenter::IsMatch(now.Description))
        co_return UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::REGEX_FILTER_DISABLE), 2);
    co_await SaveIf(now.Description != before.Description, GuildChangeDesc, now.Description);
    co_await SaveIf(now.AllowWay != before.AllowWay, GuildChangeAllowWay, now.AllowWay);
    co_await SaveIf(now.TrophyMin != before.TrophyMin, GuildChangeTrophyMin, now.TrophyMin);
    co_await SaveIf(now.LocationID != before.LocationID, GuildChangeLocation, now.LocationID);
    const bool hasNewMark = now.IconBackground != before.IconBackground || now.Icon != before.Icon;
    co_await SaveIf(hasNewMark, GuildChangeFlag, now.Icon, now.IconBackground);
    Close();
    UIGuildActivity::CloseShown();
}
