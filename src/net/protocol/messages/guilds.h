// Guilds: finding, joining and running one, its chat with what is offered there, and its chest.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "coreobjects/records/player/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/optional_list.h"
#include "net/protocol/view_of.h"

namespace WLClient {

using KSGuildView = ViewOf<CoreObjects::GuildView>;

// The members and the guild's own data in one value. The member list is an OptionalList, not the
// plain vector that the guild searches return.
struct KSGuildDetailView
{
    OptionalList<ViewOf<CoreObjects::GuildUserView>> UsersView;
    ViewOf<CoreObjects::GuildDetailView> DetailView;
};

// Most requests begin with the serial of the player's account, and most answers repeat it.

template <WLNetEventID::NetEventID Number> struct GuildAnswer
{
    // The number is part of the type, so answers with equal fields stay distinct types.
    // NetGuildJoin::Answer, for one, has EVTID_GUILD_JOIN_ACK as its Op and can't be mistaken for
    // NetGuildDrop::Answer.
    static constexpr auto Op = Number;

    // 32 bits wide, whereas the requests send the account in 64. It can hold serials up to
    // 2,147,483,647.
    std::int32_t accID;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// Sets at once what the NetGuildChange requests below alter one by one: the flag, the description,
// the way of joining, the trophy minimum and the location. For the name there is no such request
// here.
struct NetGuildCreate
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CREATE;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CREATE_ACK>;

    std::int64_t account;
    std::string name;
    std::string icon;
    std::string iconBack;
    std::string desc;
    CoreObjects::EGuildAllowWay allowWay;
    std::int32_t trophyMin;
    std::int64_t locationID;
};
using NetGuildCreateAck = NetGuildCreate::Answer;

struct NetGuildJoin
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_JOIN;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_JOIN_ACK>;

    std::int64_t account;
    CoreID guild;
};
using NetGuildJoinAck = NetGuildJoin::Answer;

// Removes a member from the guild, or leaves it.
struct NetGuildDrop
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_DROP;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_DROP_ACK>;

    std::int64_t account;
    // Leaving and removing differ only in whom this names; no flag tells them apart. Check it
    // before sending, because a wrong id removes somebody else.
    CoreID member;
};
using NetGuildDropAck = NetGuildDrop::Answer;

struct NetGuildChangeRole
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_ROLE;
    using Answer = struct NetGuildChangeRoleAck;

    std::int64_t account;
    CoreID member;
    CoreObjects::EGuildIdentity identity;
};
// Not a GuildAnswer, because remainingTime stands between the account and the error code. Code
// written for the template's fields still finds the same names here.
struct NetGuildChangeRoleAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_ROLE_ACK;

    std::int32_t accID;
    std::int32_t remainingTime;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

struct NetQueryRecommendGuilds
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_QUERY_RECOMMENDGUILDS;
    using Answer = struct NetQueryRecommendGuildsAck;

    std::int64_t account;
};
// Has the same fields as NetSearchGuildAck but its own number, so a list of recommendations and a
// search result reach different handlers.
struct NetQueryRecommendGuildsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_QUERY_RECOMMENDGUILDS_ACK;

    std::int32_t accID;
    std::vector<KSGuildView> guildView;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

struct NetSearchGuild
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_SEARCH_GUILD;
    using Answer = struct NetSearchGuildAck;

    std::int64_t account;
    std::string name;
};
// Doesn't repeat the name that was searched for. If the player types on while a search is running,
// the caller has to know which search this belongs to.
struct NetSearchGuildAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_SEARCH_GUILD_ACK;

    std::int32_t accID;
    std::vector<KSGuildView> guildView;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

struct NetQueryGuildInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_QUERY_GUILDINFO;
    using Answer = struct NetQueryGuildInfoAck;

    std::int64_t account;
    CoreID guild;
};
// Describes one guild in detail, members included, whereas the searches return a list of the
// shorter KSGuildView.
struct NetQueryGuildInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_QUERY_GUILDINFO_ACK;

    std::int32_t accID;
    KSGuildDetailView guildDetailView;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// Approves or rejects a join request.
struct NetAllowJoinGuild
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_ALLOW_JOIN;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_ALLOW_JOIN_ACK>;

    std::int64_t account;
    CoreID applicant;
    // Both decisions get the same answer type, which repeats neither the applicant nor this flag.
    // The caller must remember them to show what was decided.
    bool isAccept;
};
using NetAllowJoinGuildAck = NetAllowJoinGuild::Answer;

struct NetGuildChangeAllowWay
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_ALLOWWAY;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CHANGE_ALLOWWAY_ACK>;

    std::int64_t account;
    CoreObjects::EGuildAllowWay allowWay;
};
using NetGuildChangeAllowWayAck = NetGuildChangeAllowWay::Answer;

// Icon and background travel together, with no mark for which of them changed. Fill in the current
// value of the other one when only one is new.
struct NetGuildChangeFlag
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_FLAG;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CHANGE_FLAG_ACK>;

    std::int64_t account;
    std::string icon;
    std::string iconBack;
};
using NetGuildChangeFlagAck = NetGuildChangeFlag::Answer;

struct NetGuildChangeDesc
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_DESC;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CHANGE_DESC_ACK>;

    std::int64_t account;
    std::string desc;
};
using NetGuildChangeDescAck = NetGuildChangeDesc::Answer;

struct NetGuildChangeTrophyMin
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_TROPHY_MIN;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CHANGE_TROPHY_MIN_ACK>;

    std::int64_t account;
    std::int32_t trophyMin;
};
using NetGuildChangeTrophyMinAck = NetGuildChangeTrophyMin::Answer;

struct NetGuildChangeLocation
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHANGE_LOCATION;
    using Answer = GuildAnswer<WLNetEventID::EVTID_GUILD_CHANGE_LOCATION_ACK>;

    std::int64_t account;
    std::int64_t location;
};
using NetGuildChangeLocationAck = NetGuildChangeLocation::Answer;

// Carries no account, unlike most guild requests, and is answered by a RecordsAnswer instead of a
// GuildAnswer. Code that reads accID from guild answers doesn't fit here.
struct NetGuildChestReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHEST_RECEIVE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_GUILD_CHEST_RECEIVE_ACK>;
};
using NetGuildChestReceiveAck = NetGuildChestReceive::Answer;

// Shares a replay with the guild.
struct NetGuildShare
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_SHARE;
    using Answer = struct NetGuildShareAck;

    std::int64_t matchID;
};
struct NetGuildShareAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_SHARE_ACK;

    // The whole answer. No records come with it, so nothing that the client stores can be updated
    // from this message.
    ErrorCode errorCode;
};

// Cards that other members have donated to the player since the last query.
struct KSGuildDonateInfo
{
    std::int32_t AccID;
    std::string Name;
    std::int32_t CardID;
    // Belongs to one card of one donor. A member who gave two kinds of card can't be described by
    // a single entry.
    std::int32_t Number;
};
// Carries no time, so it is the server that keeps track of the last query. Use each answer in
// full: the next one starts where it ended and doesn't repeat its donations.
struct NetGuildDonateReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_DONATE_RECEIVE;
    using Answer = struct NetGuildDonateReceiveAck;
};
struct NetGuildDonateReceiveAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_DONATE_RECEIVE_ACK;

    ErrorCode errorCode;
    std::vector<KSGuildDonateInfo> donateInfo;
    MultiCoreObjectSync records;
};

// The guild's chat. Cards and friendly matches are asked for and offered there too, so that one message answers all of
// the requests below.
struct NetGuildChatAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHAT_ACK;

    // Six requests share this message and its number, and no field says which of them is meant. A
    // failure can therefore be tied to a request only by what the client has just sent.
    ErrorCode errorCode;
    std::vector<std::string> msgs; // A JSON object each.
    std::int32_t online;           // The number of members online.
    MultiCoreObjectSync records;
};

enum class EGuildChatOperation
{
    Query = 0,
    Say = 1
};
// Reading the chat and writing to it are one request, told apart by operation. Either way the
// answer is a NetGuildChatAck with messages in it, so Say needs no Query after it to have a list
// to read.
struct NetGuildChat
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_CHAT;
    using Answer = NetGuildChatAck;

    std::int64_t account;
    EGuildChatOperation operation;
    std::string msg;
};

// Names only the card. The amount is up to the donor, who gives it in NetGuildDonate::number.
struct NetGuildDonateRequest
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_DONATE_REQUEST;
    using Answer = NetGuildChatAck;

    std::int64_t cardID;
};

// The accID here is the receiver, not the sender as in requests that begin with an account.
// Swapping the two would name the donor as the one who asked.
struct NetGuildDonate
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_DONATE;
    using Answer = NetGuildChatAck;

    std::int64_t accID; // The member who has asked for the card.
    std::int64_t cardID;
    std::int32_t number;
};

struct NetGuildMatchInvite
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_MATCH_INVITE;
    using Answer = NetGuildChatAck;

    std::int32_t abVersion;
    CoreObjects::EGameType gameType;
};

// Names no invitation, so the server must know from the player alone which one to withdraw.
struct NetGuildMatchInviteCancel
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_MATCH_INVITE_CANCEL;
    using Answer = NetGuildChatAck;
};

// Unlike the invitation, this names a room but no game type, because the invitation has already
// settled that.
struct NetGuildMatchInviteJoin
{
    static constexpr auto Op = WLNetEventID::EVTID_GUILD_MATCH_INVITE_JOIN;
    using Answer = NetGuildChatAck;

    std::int32_t abVersion;
    std::int32_t roomID;
};

} // namespace WLClient
