#include "social/guild/guild_requests.h"

#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/login.h"
#include "net/client/social/guild_chat.h"
#include "net/client/social/guilds.h"
#include "social/guild/activity_window.h"
#include "social/guild/guild.h"
#include "social/guild/guild_chat.h"
#include "social/social_links.h"
#include "ui/windows/message_box.h"

FILL_LINK(SocialLinks::ShowGuildActivityWindow, Guilds::ShowGuildActivityWindow);

namespace Guilds {

namespace {

void Hint(int text) { UIMessage::Instance->PopHint(WLLocalization::Get(text), 2, UIMessage::News); }

Routine Do_QueryRecommendGuilds(std::function<void(const GuildViews&)> callBack)
{
    const auto found = co_await RequestAnswer(WLClient::QueryRecommendGuilds);
    co_await EndIfRefused(found);
    callBack(found.data().guildView);
}

Routine Do_SearchGuild(std::string name, std::function<void(const GuildViews&)> callBack)
{
    const auto found = co_await RequestAnswer(WLClient::SearchGuild, name);
    co_await EndIfRefused(found);
    if (found.data().guildView.empty())
        UIGuild::ErrorCode(WLClient::ErrorCode::ERROR_GUILD_NOT_FOUND);
    else
        callBack(found.data().guildView);
}

Routine Do_JoinGuild(std::int64_t guildID)
{
    const auto joined = co_await RequestAnswerOnce(WLClient::JoinGuild, guildID);
    co_await EndIfRefused(joined);
    if (!UIGuild::HasGuild())
        Hint(KSGlobalString::GUILD_OP_WAITING_FOR_ALLOW);
    UIGuildActivity::CloseShown();
}

// The answer brings the guild's records, by which the guild page notices that the player belongs to it.
Routine Do_AllowJoinAck() { co_await RequestAnswer(WLClient::GuildChat, WLClient::EGuildChatOperation::Query, ""); }

Routine Do_AllowJoinGuild(std::int64_t accID, bool isAccept)
{
    const auto answered = co_await RequestAnswerOnce(WLClient::AllowJoinGuild, accID, isAccept);
    if (answered.error() == WLClient::ErrorCode::ERROR_INVALID_PARAMS) // Another member has answered it.
        co_return co_await RefreshChat();
    co_await EndIfRefused(answered);
    co_await RefreshChat(); // At once, so that a second tap finds no request.
}

Routine Do_GuildChangeRole(std::int64_t targetAccID, CoreObjects::EGuildIdentity identity)
{
    const auto changed = co_await RequestAnswerOnce(WLClient::GuildChangeRole, static_cast<int>(targetAccID), identity);
    if (changed.isError())
        UIGuild::ErrorCode(changed.error());
    else
        Hint(KSGlobalString::GUILD_CHANGE_ROLL);
    co_await UIGuildActivity::CoRefreshShown(); // Also after a refusal: the member may have left meanwhile.
}

Routine Do_DropGuild(std::int64_t targetAccID)
{
    const auto dropped = co_await RequestAnswerOnce(WLClient::DropGuild, targetAccID);
    if (dropped.isError())
        UIGuild::ErrorCode(dropped.error());
    else if (targetAccID != WLClient::AccountSerial())
        UILobby::Instance->OnNetGuildDrop(targetAccID);
    co_await UIGuildActivity::CoRefreshShown();
}

Routine Do_CreateGuild(WLClient::NetGuildCreate guild)
{
    const auto created = co_await RequestAnswerOnce(WLClient::CreateGuild, guild.name, guild.icon, guild.iconBack,
                                                    guild.desc, guild.allowWay, guild.trophyMin, guild.locationID);
    co_await EndIfRefused(created, UIGuild::CreateGuildFailed);
}

} // namespace

Routine RefreshChat()
{
    const auto chat = co_await RequestAnswer(WLClient::GuildChat, WLClient::EGuildChatOperation::Query, "");
    if (!chat.isError())
        UIGuild::Instance->ChatUI().RefreshList(chat.data().msgs, false);
}

Routine EndIfRefused(WLClient::NetAsyncOperation answer, std::string_view context)
{
    if (!answer.isError())
        co_return;
    UIGuild::ErrorCode(answer.error(), context);
    co_await EndTask();
}

void QueryRecommendGuilds(std::function<void(const GuildViews&)> callBack)
{
    UILobby::Instance->DoWork(Do_QueryRecommendGuilds(std::move(callBack)));
}

void SearchGuild(std::string name, std::function<void(const GuildViews&)> callBack)
{
    UILobby::Instance->DoWork(Do_SearchGuild(std::move(name), std::move(callBack)));
}

void CreateGuild(std::string name, std::string icon, std::string iconBack, std::string desc,
                 CoreObjects::EGuildAllowWay allowWay, int trophyMin, std::int64_t locationID)
{
    UILobby::Instance->DoWork(Do_CreateGuild(
        {0, std::move(name), std::move(icon), std::move(iconBack), std::move(desc), allowWay, trophyMin, locationID}));
}

void JoinGuild(std::int64_t guildID) { UILobby::Instance->DoWork(Do_JoinGuild(guildID)); }

void AllowJoinAck() { UILobby::Instance->PostWork(Do_AllowJoinAck()); }

void AllowJoinGuild(std::int64_t accID, bool isAccept)
{
    UILobby::Instance->DoWork(Do_AllowJoinGuild(accID, isAccept));
}

void GuildChangeRole(std::int64_t targetAccID, CoreObjects::EGuildIdentity identity)
{
    UILobby::Instance->PostWork(Do_GuildChangeRole(targetAccID, identity));
}

void DropGuild(std::int64_t targetAccID) { UILobby::Instance->PostWork(Do_DropGuild(targetAccID)); }

void ShowGuildActivityWindow(std::int64_t guildID)
{
    UILobby::Instance->DoWork(ShowWindow<UIGuildActivity>("GUILD_ACTIVITY_WINDOW", guildID));
}

} // namespace Guilds
