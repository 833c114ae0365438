// The places of each cell. They are generated from the cell's tile on a worker thread, then stored.
#pragma once

#include "geo/place.h"
#include "geo/tile_id.h"
#include "server/map/tile_store.h"
#include "server/rate_limit.h"

#include <future>

class GameServer;
class ServerPlayer;

// server.Service<ServerCells>()
class ServerCells
{
public:
    explicit ServerCells(GameServer& server) : m_Server(server) {}

    // The cell's JSON for the player's client. Nullopt while its tile is loading; the call starts the load, unless the
    // player has asked for too many.
    std::optional<std::string> Load(const ServerPlayer& player, Geo::TileID cell);

    // The places of a cell that is already generated; otherwise empty.
    std::vector<CPlace> Places(std::uint64_t cellID) const;

private:
    struct MadeTile
    {
        std::map<std::uint64_t, std::vector<CPlace>> Cells;
        TileStore::Origin From;
    };
    struct Cell
    {
        TileStore::Origin From;
        std::string Json;
    };

    std::optional<Cell> Find(std::uint64_t cellID) const;
    void StoreFinished();

    GameServer& m_Server;
    std::map<std::int64_t, RateLimit> m_Loads; // By player.
    std::map<Geo::TileID, std::future<MadeTile>> m_Loading;
};
