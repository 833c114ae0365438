// The places of each cell. They are made from the cell's tile on a worker thread, and stored once they are made.
#pragma once

#include "geo/place.h"
#include "geo/tile_id.h"

#include <future>

class GameServer;

// server.Service<ServerCells>()
class ServerCells
{
public:
    explicit ServerCells(GameServer& server) : m_Server(server) {}

    // The cell as the client reads it. None while its tile is loading, which this starts.
    std::optional<std::string> Load(Geo::TileID cell);

    // Of a cell that was made before; none otherwise.
    std::vector<CPlace> Places(std::uint64_t cellID) const;

private:
    struct MadeTile
    {
        std::map<std::uint64_t, std::vector<CPlace>> Cells;
        bool IsGenerated;
    };

    std::optional<std::string> Find(std::uint64_t cellID) const;
    void StoreFinished();

    GameServer& m_Server;
    std::map<Geo::TileID, std::future<MadeTile>> m_Loading;
};
