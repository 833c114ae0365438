// Finding, joining and running a guild. Its chat has a file of its own.
#pragma once

#include "net/client/login.h"
#include "net/protocol/messages/guilds.h"

namespace WLClient {

inline auto CreateGuild(std::string name, std::string icon, std::string iconBack, std::string desc,
                        CoreObjects::EGuildAllowWay allowWay, int trophyMin, std::int64_t locationID)
{
    return Ask(NetGuildCreate{AccountSerial(), std::move(name), std::move(icon), std::move(iconBack), std::move(desc),
                              allowWay, trophyMin, locationID});
}

// Also succeeds when the guild has yet to approve.
inline auto JoinGuild(std::int64_t id) { return Ask(NetGuildJoin{AccountSerial(), {"Guild", id}}); }
// With the player's own serial it leaves the guild.
inline auto DropGuild(std::int64_t id) { return Ask(NetGuildDrop{AccountSerial(), {"Account", id}}); }
inline auto AllowJoinGuild(std::int64_t accID, bool isAccept)
{
    return Ask(NetAllowJoinGuild{AccountSerial(), {"Account", accID}, isAccept});
}
inline auto GuildChangeRole(int targetAccID, CoreObjects::EGuildIdentity identity)
{
    return Ask(NetGuildChangeRole{AccountSerial(), {"Account", targetAccID}, identity});
}

inline auto QueryRecommendGuilds() { return Ask(NetQueryRecommendGuilds{AccountSerial()}); }
inline auto SearchGuild(std::string name) { return Ask(NetSearchGuild{AccountSerial(), std::move(name)}); }
inline auto QueryGuildInfo(std::int64_t guildID) { return Ask(NetQueryGuildInfo{AccountSerial(), {"Guild", guildID}}); }

inline auto GuildChangeAllowWay(CoreObjects::EGuildAllowWay allowWay)
{
    return Ask(NetGuildChangeAllowWay{AccountSerial(), allowWay});
}
inline auto GuildChangeFlag(std::string icon, std::string iconBack)
{
    return Ask(NetGuildChangeFlag{AccountSerial(), std::move(icon), std::move(iconBack)});
}
inline auto GuildChangeDesc(std::string desc) { return Ask(NetGuildChangeDesc{AccountSerial(), std::move(desc)}); }
inline auto GuildChangeTrophyMin(int trophyMin) { return Ask(NetGuildChangeTrophyMin{AccountSerial(), trophyMin}); }
inline auto GuildChangeLocation(std::int64_t location)
{
    return Ask(NetGuildChangeLocation{AccountSerial(), location});
}

inline auto GuildDonateReceive() { return Ask(NetGuildDonateReceive{}); }
inline auto GuildChestReceive() { return Ask(NetGuildChestReceive{}); }
inline auto GuildShare(std::int64_t matchID) { return Ask(NetGuildShare{matchID}); }

void Receive(NetGuildJoinAck&& answer);

} // namespace WLClient
