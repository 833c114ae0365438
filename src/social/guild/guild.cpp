#include "social/guild/guild.h"

#include "app/badges/badge_counts.h"
#include "app/web/deep_link.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_ranks.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "progression/replays/replays.h"
#include "social/guild/activity_window.h"
#include "social/guild/guild_chat.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

using namespace KSGlobalString;
using Error = WLClient::ErrorCode;

REGISTER_COMPONENT(UIGuild, "GuildPage");

namespace {

constexpr std::pair<Error, int> RefusalTexts[] = {
    {Error::ERROR_GUILD_NAME_REPEAT, GUILD_ERROR_NAME_REPEAT},
    {Error::ERROR_GULID_SENDREQUESTSUCCEED, GUILD_OP_WAITING_FOR_ALLOW},
    {Error::ERROR_GULID_SENDALREADYSENDREQ, GUILD_ERROR_SENDALREADYSENDREQ},
    {Error::ERROR_WAIT_FOR_MORE, GuildStrings::TooManyAsk},
    {Error::ERROR_GUILD_ACCESS_DENIED, GUILD_ERROR_ACCESS_DENIED},
    {Error::ERROR_GUILD_ALREADY_JOINOTHER, GUILD_ERROR_ALREADY_JOINOTHER},
    {Error::ERROR_GUILD_LEADER_NOT_EXPIRE, GUILD_ERROR_LEADER_NOT_EXPIRE},
    {Error::ERROR_GUILD_ARRIVE_MAX_MEMBER, GUILD_ERROR_ARRIVE_MAX_MEMBER},
    {Error::ERROR_GUILD_ARRIVE_MAX_JOBMEM, GUILD_ERROR_ARRIVE_MAX_JOBMEM},
    {Error::ERROR_NETWORK, GUILD_ERROR_NETWORK},
    {Error::ERROR_INTERNAL_FATAL, GUILD_ERROR_NETWORK},
    {Error::ERROR_UNAUTHORIZED, GUILD_ERROR_UNAUTHORIZED},
    {Error::ERROR_ACCOUNT_NOT_EXIST, GUILD_ERROR_UNAUTHORIZED},
    {Error::ERROR_GUILD_NOT_FOUND, GUILD_ERROR_GUILD_NOT_FOUND},
    {Error::ERROR_GUILD_CARD_NOT_FOUND, GUILD_DONATE_CARD_NOT_FOUND},
    {Error::ERROR_GUILD_DONATE_CARD_NOT_ENOUGH, GUILD_DONATE_CARD_NOT_ENOUGH},
    {Error::ERROR_GUILD_DONATE_SCORE_NOT_ENOUGH, GUILD_DONATE_SCORE_NOT_ENOUGH},
};

} // namespace

// The player's guild

CoreID UIGuild::GuildID() { return DataCenter::Account().BelongGuild().First(); }
CoreObjects::Guild* UIGuild::Guild() { return ResolveID<CoreObjects::Guild>(GuildID()); }
UIGuildChat& UIGuild::ChatUI() const { return *m_ChatUI; }
bool UIGuild::IsShow() { return UILobby::Instance && UILobby::Instance->CheckIsInPage(Instance); }

bool UIGuild::CanAllowJoin() { return GuildRanks::CanAllowJoin(DataCenter::Account().GuildIdentity()); }
bool UIGuild::CanUseSetting() { return GuildRanks::CanUseSetting(DataCenter::Account().GuildIdentity()); }

void UIGuild::ErrorCode(Error error, std::string_view context)
{
    const auto known = std::ranges::find(RefusalTexts, error, &std::pair<Error, int>::first);
    int text = known == std::end(RefusalTexts) ? GUILD_ERROR_INVALID_PARAMS : known->second;
    if (error == Error::ERROR_GUILD_ACCESS_DENIED && context == CreateGuildFailed)
        text = REGEX_FILTER_DISABLE;
    if (error == Error::ERROR_UNAUTHORIZED && !HasGuild())
        text = GUILD_OP_YOU_NEED_A_GUILD;
    UIMessage::Instance->Show(WLLocalization::Get(text), WLLocalization::Get(CONFIRM));
}

// The page

void UIGuild::OnCreate()
{
    Instance = *this;
    for (const Tab& tab : {m_ChatTab, m_SearchTab, m_CreateTab}) {
        SetActive(tab.Content, tab.Toggle->On());
        tab.Toggle->OnChange.Add(*this, [content = tab.Content](bool on) { SetActive(content, on); });
    }
    WLDeepLink::AddPage("page-guild", *this, [this] { UILobby::Instance->GotoPage(*this); });
}

void UIGuild::ShowTabs()
{
    const Tab& shown = HasGuild() ? m_ChatTab : m_SearchTab;
    SetActive(shown.Toggle, true);
    shown.Toggle->On(true); // Before another one is hidden, which could then no longer be turned off.
    SetActive(m_ChatTab.Toggle, HasGuild());
    SetActive(m_CreateTab.Toggle, !HasGuild());
}

void UIGuild::OnPageEnter()
{
    ShowTabs();
    m_ChatUI->OnPageEnter();
}

void UIGuild::OnPageLeave() { m_ChatUI->OnPageLeave(); }

void UIGuild::OnLateUpdate()
{
    if (DataCenter::Account().SerialNumber() == 0)
        return;
    if (m_Records.Changed())
        FollowMembership();
    const bool canAsk = HasGuild() && DataCenter::Account().GuildDonateRequestRefresh() <= Time::UtcSeconds();
    if (std::exchange(m_CanAskForCards, canAsk) != canAsk)
        WLNotification::Save(WLNotification::DonateRequest, canAsk);
}

// The player may join by an approval and leave by a removal at any time, so the records tell, not the requests.
void UIGuild::FollowMembership()
{
    const CoreID guild = GuildID();
    if (m_Guild == guild || (HasGuild() && !Guild()))
        return;
    const bool isFirst = !std::exchange(m_Guild, guild), wasSearching = m_SearchTab.Toggle->On();
    ShowTabs();
    if (isFirst)
        return;
    m_ChatUI->ClearAll();
    Replays::ClearShared();
    if (HasGuild()) {
        UILobby::Instance->OnNetJoinGuild(*Guild());
    } else {
        if (wasSearching) { // It begins again with the guilds that he can join.
            SetActive(m_SearchTab.Content, false);
            SetActive(m_SearchTab.Content, true);
        }
        UIGuildActivity::CloseShown();
        UILobby::Instance->OnNetGuildDrop(DataCenter::Account().SerialNumber());
    }
}
