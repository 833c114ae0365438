#include "server/people/strangers.h"

#include "base/dates.h"
#include "server/game_server.h"
#include "server/guilds/guild_members.h"
#include "server/people/friends.h"

bool IsLongAgo(const GameServer& server, std::int64_t date)
{
    return server.UtcSeconds() >= date + 3 * Dates::SecondsPerDay;
}

std::int64_t SenderTo(const ServerPlayer& receiver, const ServerPlayer& sender)
{
    const auto isOldMember = [](const ServerPlayer& player) {
        return IsLongAgo(player.Server, player.Account.GuildRefreshTime());
    };
    const CoreObjects::Guild* const guild = GuildOf(receiver);
    const bool isOldFellow = guild && GuildOf(sender) == guild && isOldMember(receiver) && isOldMember(sender);
    return HasWelcomed(receiver, sender) ? sender.ID() : isOldFellow ? guild->SerialNumber() : AllStrangers;
}

std::int64_t SenderTo(const CoreObjects::Guild& guild, const ServerPlayer& sender)
{
    const CoreObjects::Account& account = sender.Account;
    const bool isKnown = GuildOf(sender) == &guild && (account.GuildIdentity() == CoreObjects::EGuildIdentity::Leader ||
                                                       IsLongAgo(sender.Server, account.GuildRefreshTime()));
    return isKnown ? sender.ID() : AllStrangers;
}
