// The player's decks.
#include "coreobjects/global_define.h"
#include "coreobjects/records/cards.h"
#include "net/protocol/messages/cards.h"
#include "server/hooks.h"
#include "server/requests.h"

using CoreObjects::CardDeck;
using CoreObjects::CardEntity;

namespace {

// Each new deck starts as a copy of the first, so that every deck can be taken into a battle.
void CompleteDeckList(ServerPlayer& player)
{
    ServerRecords& records = player.Server.Records;
    const auto* const first = records.getCoreObject<CardDeck>(player.Account.DeckList().First());
    while (first && std::ssize(player.Account.DeckList()) < KSGlobalDefine::MAX_CARDDECK_COUNT) {
        CardDeck& deck = records.Make<CardDeck>();
        deck.CardList(first->CardList());
        player.Account.DeckList(WithID(player.Account.DeckList(), deck.ID()));
    }
}
ON_LOGIN(CompleteDeckList);

CardDeck* DeckAt(ServerPlayer& player, int index)
{
    return index < 0 ? nullptr : player.Server.Records.getCoreObject<CardDeck>(player.Account.DeckList()[index]);
}

// Nullopt unless they are four distinct cards of the player's: a weapon, then three aliens.
std::optional<CoreIDs> OwnedDeckCards(ServerPlayer& player, const std::vector<std::int64_t>& cards)
{
    using KSGlobalEnum::CARD_TYPE;
    if (cards.size() != KSGlobalDefine::MAX_DECK_CARDS)
        return std::nullopt;
    std::vector<CoreID> entities;
    for (const std::int64_t serial : cards) {
        const auto* const owned =
            player.Server.Records.FindByTemplate<CardEntity>(player.Account.CardBackpack(), serial);
        const auto* const card = owned ? CoreObjects::Card::Resolve(serial) : nullptr;
        const CARD_TYPE type = entities.empty() ? CARD_TYPE::BUILDING : CARD_TYPE::ARMY;
        if (!card || card->Type() != static_cast<int>(type) || std::ranges::count(cards, serial) > 1)
            return std::nullopt;
        entities.push_back(owned->ID());
    }
    return CoreIDs(entities);
}

// The answer has no code: what is invalid is skipped, and the client fetches its records to learn the true decks.
WLClient::NetUpdateDeckAck ServeUpdateDeck(ServerPlayer& player, const WLClient::NetUpdateDeck& request)
{
    for (const WLNetPlayerDeck& change : request.deck.DeckList) {
        CardDeck* const deck = DeckAt(player, change.DeckIndex);
        if (const auto cards = OwnedDeckCards(player, change.CardList); deck && cards)
            deck->CardList(*cards);
    }
    if (DeckAt(player, request.deck.DeckIndex))
        player.Account.Deck(request.deck.DeckIndex);
    return {};
}
SERVE(ServeUpdateDeck);

} // namespace
