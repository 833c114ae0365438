// Map messages: cells, places, supplies and lures.
#pragma once

#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"

#include <map>

namespace WLClient {

// The spawn types that have their own seed, shared by all players.
enum class ERandomSeedType
{
    Permanent = 0,
    Bounty = 1,
    Supply = 2,
    Boss = 3,
    Alien00 = 10,
    Alien10 = 11,
    Alien20 = 12,
    Alien30 = 13,
    Alien40 = 14,
    Alien50 = 15,
    AlienMax = 16
};

// Asks for the map's cells around a position.
struct NetEnterMaps
{
    static constexpr auto Op = WLNetEventID::EVTID_ENTER_MAPS;
    using Answer = struct NetEnterMapsAck;

    double latitude;
    double longitude;
};
struct NetEnterMapsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_ENTER_MAPS_ACK;

    ErrorCode errorCode;
    std::vector<std::uint64_t> cellIDs;
};

struct NetGetCells
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_CELLS;
    using Answer = struct NetGetCellsAck;

    std::vector<std::uint64_t> cellIDs;
};
struct NetGetCellsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_CELLS_ACK;

    ErrorCode errorCode;
    std::map<std::uint64_t, std::string> cellID2Info; // JSON
};

struct NetGetPlaces
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLACES;
    using Answer = struct NetGetPlacesAck;

    std::map<std::uint64_t, std::vector<std::string>> placeIDs; // By cell.
};
struct NetGetPlacesAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLACES_ACK;

    ErrorCode errorCode;
    std::map<std::string, std::string> placeID2Info; // JSON
};

struct NetGetRandomSeed
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_RANDOM_SEED;
    using Answer = struct NetGetRandomSeedAck;
};
struct NetGetRandomSeedAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_RANDOM_SEED_ACK;

    ErrorCode errorCode;
    std::map<ERandomSeedType, std::int64_t> randomSeedType2TimeT; // Epoch seconds.
};

// Collects a supply point's reward.
struct NetSupplyReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_SUPPLY_RECEIVE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SUPPLY_RECEIVE_ACK>;

    double latitude;
    double longitude;
    std::uint64_t cellID;
    std::string placeID;
};
using NetSupplyReceiveAck = NetSupplyReceive::Answer;

// Uses one of the player's lures, which attract aliens.
struct NetUseLure
{
    static constexpr auto Op = WLNetEventID::EVTID_USE_LURE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_USE_LURE_ACK>;

    std::int64_t lureID; // The serial of a LureEntity.
};
using NetUseLureAck = NetUseLure::Answer;

} // namespace WLClient
