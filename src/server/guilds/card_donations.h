// Cards that the members of a guild ask for and give: see datacenters/guilds/guild_donations.h.
#pragma once

#include "server/guilds/guild_chat_log.h"

namespace CardDonations {

// How many copies the player has given since Monday.
int OfThisWeek(const ServerPlayer& player);

// Posts a request in the member's name, in place of his earlier one.
void Ask(const ServerPlayer& member, const CoreObjects::Guild& guild, std::int64_t card, int number, std::int64_t time);

// Adds to the request in the chat, the donor's donations and the guild's experience. The copies wait for the player who
// has asked, even if he leaves the guild; what a house account has asked for is gone.
void Deliver(ServerPlayer& donor, CoreObjects::Guild& guild, GuildChat::Entry& request, int number);

} // namespace CardDonations
