// Each player's match data, and the generated AI players.
#pragma once

#include "net/protocol/match_rules.h"
#include "net/protocol/messages/player_data.h"

class ServerPlayer;
namespace CoreObjects {
class CardDeck;
}

const CoreObjects::CardDeck* DeckInUse(const ServerPlayer& player);
bool HasCompleteDeck(const ServerPlayer& player);

// One for each seat, by player index. AI players fill the empty seats, about as strong as the first player.
std::vector<WLNetPlayerData> MakeMatchPlayers(const std::vector<ServerPlayer*>& seats, WLClient::MatchType type);
