#include "net/client/map.h"

#include "net/client/goods/open_chest.h"

namespace WLClient {

namespace {

struct MapState
{
    MapUpdates News;
    std::map<ERandomSeedType, std::int64_t> Seeds;
    std::string SupplyPlaceID; // The place of the last supply request.
};

MapState& GetMapState() { return Session::Current().Get<MapState>(); }

// The latest update of a cell or place wins.
template <class Key> void Add(std::map<Key, std::string>& news, std::map<Key, std::string>& latest)
{
    latest.merge(news);
    news = std::move(latest);
}

} // namespace

MapUpdates& GetMapUpdates() { return GetMapState().News; }

const std::map<ERandomSeedType, std::int64_t>& RandomSeedType2TimeT() { return GetMapState().Seeds; }

NetAsyncOperation SupplyReceive(double latitude, double longitude, std::uint64_t cellID, std::string placeID)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::SupplyReceive};
    GetMapState().SupplyPlaceID = placeID;
    return Ask(NetSupplyReceive{latitude, longitude, cellID, std::move(placeID)});
}

void ReloadIfOutdated(ErrorCode code, std::string& placeID)
{
    if (code != ErrorCode::ERROR_MAP_DATA_RELOAD || placeID.empty())
        return;
    // The server's status for an unknown place.
    GetMapUpdates().Places.insert_or_assign(std::exchange(placeID, {}), R"({"status":"nonexistentKey"})");
    GetMapUpdates().Arrived();
}

void Receive(NetEnterMapsAck&& answer)
{
    auto& cells = GetMapUpdates().CellIDs;
    cells.insert(cells.end(), answer.cellIDs.begin(), answer.cellIDs.end());
    Finish<NetEnterMaps>(std::move(answer));
    GetMapUpdates().Arrived();
}

void Receive(NetGetCellsAck&& answer)
{
    Add(GetMapUpdates().Cells, answer.cellID2Info);
    Finish<NetGetCells>(std::move(answer));
    GetMapUpdates().Arrived();
}

void Receive(NetGetPlacesAck&& answer)
{
    Add(GetMapUpdates().Places, answer.placeID2Info);
    Finish<NetGetPlaces>(std::move(answer));
    GetMapUpdates().Arrived();
}

void Receive(NetGetRandomSeedAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        GetMapState().Seeds = answer.randomSeedType2TimeT;
    Finish<NetGetRandomSeed>(std::move(answer));
}

void Receive(NetSupplyReceiveAck&& answer)
{
    const ErrorCode code = answer.errorCode;
    Finish<NetSupplyReceive>(std::move(answer));
    ReloadIfOutdated(code, GetMapState().SupplyPlaceID);
}

} // namespace WLClient
