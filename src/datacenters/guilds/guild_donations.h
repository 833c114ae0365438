// Which cards a guild's members may ask for and give. Rarities are KSGlobalEnum::CARD_RARITY; times are in epoch
// seconds.
#pragma once

#include "coreobjects/records/cards.h"
#include "datacenters/guilds/guild_chat.h"

namespace GuildDonations {

// For one donated copy: what it counts towards the donor's limit and the guild's experience, and the gold that it
// earns.
int DonateScore(int rarity);
int DonateBonus(int rarity);

// By weekday.
bool CanDonateRequest(int rarity, std::int64_t now);

// How many copies a request asks for in the player's arena.
int RequestAmount(const CoreObjects::Account& account, int rarity);

// Leaves out the pause between two requests, which is the account's GuildDonateRequestRefresh.
bool CanRequest(const CoreObjects::Account& account, const CoreObjects::CardEntity& card, std::int64_t now);

// The donor's score of this day.
int ScoreNow(const CoreObjects::Account& donor, std::int64_t now);

// How many copies the donor may give to one request.
int RequestMax(const CoreObjects::Account& donor, int rarity);

enum class Obstacle
{
    None,
    OwnRequest,
    CardNotFound, // The donor doesn't have the card.
    NotEnoughCopies,
    ScoreReached,
    RequestMaxReached
};

// Whether the donor can give that many copies.
Obstacle CheckDonate(const CoreObjects::Account& donor, const KSGuildChatCenter::CGuildChatDonate& request, int count,
                     std::int64_t now);

} // namespace GuildDonations
