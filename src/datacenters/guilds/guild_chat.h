// The entries of a guild's chat, and the JSON in which client and server exchange them.
#pragma once

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/matches.h"

#include <map>
#include <variant>

namespace KSGuildChatCenter {

enum class EGuildChatType
{
    System = 0,
    Message = 1,
    Donate = 2,
    Request = 3,
    Match = 4,
    Live = 5,
    Share = 6,
    LatestNews = 7
};

enum class EGuildSystemType
{
    Type1 = 0,
    Type2 = 1 // A member has gone.
};

enum class EGuildShareType
{
    OffLive = 0, // The result of a match that was live.
    Review = 1   // A record that a member has shared.
};

struct CGuildSystem
{
    EGuildSystemType SubType{};
    std::int32_t StringID = 0;
    std::vector<std::string> Args = {};
};

struct CGuildChatMsg
{
    std::int32_t AccID = 0;
    std::string Name = {};
    std::string Msg = {};
    CoreObjects::EGuildIdentity Identity{};
};

// A member asks for copies of a card.
struct CGuildChatDonate
{
    std::int32_t AccID = 0;
    std::string Name = {};
    std::int32_t CardID = 0;
    std::int32_t Number = 0; // Received so far.
    std::int32_t NumberMax = 0;
    std::map<std::int64_t, std::int32_t> Record = {}; // What each donor has given.
};

// A player asks to join.
struct CGuildRequest
{
    std::int32_t AccID = 0;
    std::string Name = {};
};

struct CGuildMatchInviteInfo
{
    std::string Name = {};
    std::int32_t Race = 0; // This and the cards are sent only for partners in a match of four.
    std::vector<std::int32_t> Cards = {};
};

// A member waits for another one to play with.
struct CGuildMatchInvite
{
    std::int32_t RoomID = 0; // The host's account.
    CoreObjects::EGameType GameType{};
    std::map<std::int32_t, CGuildMatchInviteInfo> MemberInfo = {};
};

struct CGuildLiveAndShareInfo
{
    std::string PlayerName = {};
    std::string GuildName = {};
    std::string GuildIcon = {};
    std::string GuildIconBG = {};
    std::int32_t AccID = 0; // 0: played by the AI.
};

// A member's match that can be watched.
struct CGuildLive
{
    std::int32_t MatchID = 0;
    CoreObjects::EGameType GameType{};
    std::int64_t SubDate = 0;                                         // When it began.
    std::vector<std::vector<CGuildLiveAndShareInfo>> MemberInfo = {}; // By side.
};

struct CGuildShare : CGuildLive
{
    EGuildShareType SubType{};
    std::int32_t AccID = 0; // Who has shared it; only for a Review.
    std::string Name = {};
};

// The client's own marker between what the player has read and what is new.
struct LatestNews
{
};

// Dates are in epoch seconds. Type and date identify an entry of a guild.
struct CGuildChatBase
{
    using Kinds = std::variant<CGuildSystem, CGuildChatMsg, CGuildChatDonate, CGuildRequest, CGuildMatchInvite,
                               CGuildLive, CGuildShare, LatestNews>; // In the order of EGuildChatType.

    std::int64_t Date = 0;
    Kinds Content = {};

    EGuildChatType Type() const { return static_cast<EGuildChatType>(Content.index()); }
    template <class Kind> const Kind* As() const { return std::get_if<Kind>(&Content); } // Null: another kind.
    template <class Kind> Kind* As() { return std::get_if<Kind>(&Content); }
};

// What a client sends to say something. The server fills in the date, and trusts nothing but the text.
std::string ToJsonString(const CoreObjects::Account& sender, std::string_view text);
std::string ToJsonString(CGuildChatBase entry);

// Malformed ones are logged and left out.
std::vector<CGuildChatBase> ToStructure(const std::vector<std::string>& msgs);

} // namespace KSGuildChatCenter
