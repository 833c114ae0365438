// Messages that change decks, cards, materials and the player's name.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"

struct WLNetPlayerDeck
{
    std::int32_t DeckIndex; // In the account's DeckList.
    std::int32_t Race;
    std::vector<std::int64_t> CardList; // Serials of Card, in slot order.
};

struct WLNetUpdateDeck
{
    std::int32_t DeckIndex;                // The deck in use.
    std::vector<WLNetPlayerDeck> DeckList; // Those that have changed.
    std::int32_t DeckVersion = 0;
};

// One step of a synthesis.
struct SynthEvent
{
    struct SynthOperator
    {
        std::int32_t IndexOfSource; // Both are indexes into EntityIDs.
        std::int32_t IndexOfTarget;
        std::int32_t NumTarget; // How many to craft.
    };

    std::vector<CoreID> EntityIDs;
    std::vector<SynthOperator> Operators;
};

namespace WLClient {

struct NetUpdateDeck
{
    static constexpr auto Op = WLNetEventID::EVTID_UPDATE_DECK;
    using Answer = struct NetUpdateDeckAck;

    WLNetUpdateDeck deck;
};
struct NetUpdateDeckAck
{
    static constexpr auto Op = WLNetEventID::EVTID_UPDATE_DECK_ACK;
};

struct NetChangePlayerName
{
    static constexpr auto Op = WLNetEventID::EVTID_PLAYER_CHANGE_NAME;
    using Answer = struct NetChangePlayerNameAck;

    std::string newName;
};
struct NetChangePlayerNameAck
{
    static constexpr auto Op = WLNetEventID::EVTID_PLAYER_CHANGE_NAME_ACK;

    std::string recommendNewName; // The name, a hyphen and a unique suffix.
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// Levels a card up.
struct NetCardEvolution
{
    static constexpr auto Op = WLNetEventID::EVTID_UPGRADE_CARD;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_UPGRADE_CARD_ACK>;

    std::int64_t cardID; // A CardEntity serial.
};
using NetCardEvolutionAck = NetCardEvolution::Answer;

struct NetSynthesis
{
    static constexpr auto Op = WLNetEventID::EVTID_SYNTHESIS;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SYNTHESIS_ACK>;

    SynthEvent synthEvent;
};
using NetSynthesisAck = NetSynthesis::Answer;

struct NetActivateSpecialAbility
{
    static constexpr auto Op = WLNetEventID::EVTID_ACTIVATE_SPECIAL_ABILITY;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_ACTIVATE_SPECIAL_ABILITY_ACK>;

    std::int64_t cardID; // A CardEntity serial.
};
using NetActivateSpecialAbilityAck = NetActivateSpecialAbility::Answer;

} // namespace WLClient
