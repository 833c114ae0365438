// The map around the player: its cells, their places, and supplies and lures.
#pragma once

#include "engine/core/event.h"
#include "net/client/request.h"
#include "net/protocol/messages/map.h"

namespace WLClient {

// Map updates from the server, queued until the map drains them, in the order of the fields, whenever Arrived is
// raised. The request is complete by then, so a listener may send the next one at once.
struct MapUpdates
{
    std::vector<std::uint64_t> CellIDs;         // The cells around the player.
    std::map<std::uint64_t, std::string> Cells; // By id, as JSON.
    std::map<std::string, std::string> Places;  // By id, as JSON.

    // By place: the missions that the player may do there again.
    std::vector<std::pair<std::string, CoreID>> ResetMissions;

    Event<> Arrived;
};
MapUpdates& GetMapUpdates();

// Seed times in epoch seconds, from which every device rolls the same spawns at the same places.
const std::map<ERandomSeedType, std::int64_t>& RandomSeedType2TimeT();

inline NetAsyncOperation EnterMaps(double latitude, double longitude) { return Ask(NetEnterMaps{latitude, longitude}); }
inline NetAsyncOperation GetCells(std::vector<std::uint64_t> cellIDs) { return Ask(NetGetCells{std::move(cellIDs)}); }
inline NetAsyncOperation GetPlaces(std::map<std::uint64_t, std::vector<std::string>> placeIDsByCell)
{
    return Ask(NetGetPlaces{std::move(placeIDsByCell)});
}
inline NetAsyncOperation GetRandomSeed() { return Ask(NetGetRandomSeed{}); }
NetAsyncOperation SupplyReceive(double latitude, double longitude, std::uint64_t cellID, std::string placeID);
inline NetAsyncOperation UseLure(std::int64_t lureID) { return Ask(NetUseLure{lureID}); }

// For the answer to a request that named a place: if the server's map has changed since, tells the map that the place
// is gone, and clears the id so that this happens only once.
void ReloadIfOutdated(ErrorCode code, std::string& placeID);

void Receive(NetEnterMapsAck&& answer);
void Receive(NetGetCellsAck&& answer);
void Receive(NetGetPlacesAck&& answer);
void Receive(NetGetRandomSeedAck&& answer);
void Receive(NetSupplyReceiveAck&& answer);

} // namespace WLClient
