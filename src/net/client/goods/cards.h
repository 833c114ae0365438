// Requests that change decks, cards, materials and the player's name.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/cards.h"

namespace WLClient {

inline NetAsyncOperation CommitDeck(WLNetUpdateDeck deck) { return Ask(NetUpdateDeck{std::move(deck)}); }
inline NetAsyncOperation CardEvolution(std::int64_t cardID) { return Ask(NetCardEvolution{cardID}); }
inline NetAsyncOperation Synthesis(SynthEvent synthEvent) { return Ask(NetSynthesis{std::move(synthEvent)}); }
inline NetAsyncOperation ActivateSpecialAbility(std::int64_t cardID) { return Ask(NetActivateSpecialAbility{cardID}); }
inline NetAsyncOperation ChangePlayerName(std::string newName) { return Ask(NetChangePlayerName{std::move(newName)}); }

// The max length of a player's name, in characters.
int& NAME_LengthLimit();

// The name that the server last suggested, truncated to the length limit.
const std::string& RecommendNewName();

void Receive(NetChangePlayerNameAck&& answer);

} // namespace WLClient
