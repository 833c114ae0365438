// Cards among the members of a guild: asking for some, giving, and receiving them.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

struct ChatModel;

namespace Guilds {

void ShowCardBackpack(); // To choose the card.
void GuildDonateRequest(std::int64_t cardEntity);

// Adds a card to what the player gives to this request. What is tapped quickly is sent together.
void GiveCard(const std::shared_ptr<ChatModel>& request);

// Fetches what members have given to the player.
void GuildDonateReceive(std::function<void()> onReceived);

} // namespace Guilds
