#include "server/map/server_cells.h"

#include "engine/core/background_job.h"
#include "geo/place_finder.h"
#include "geo/place_json.h"
#include "server/game_server.h"
#include "server/hooks.h"
#include "server/map/tile_store.h"

namespace {

constexpr const char *Real = "real", *Generated = "generated";

struct StoredCell
{
    static constexpr std::string_view Kind = "map cell";
    std::string Json;
};

// Cells of generated streets last until the next start, when a source may have the real ones.
void ForgetGeneratedCells(GameServer& server) { server.State.Erase<StoredCell>(Generated); }
ON_SERVER_START(ForgetGeneratedCells);

} // namespace

std::optional<std::string> ServerCells::Load(const ServerPlayer& player, Geo::TileID cell)
{
    StoreFinished();
    if (auto json = Find(Real, Geo::CellID(cell)))
        return json;
    const Geo::TileID id = cell.Parent();
    if (auto json = Find(Generated, Geo::CellID(cell)); json && !m_Server.Tiles->WasDownloaded(id))
        return json;

    constexpr std::size_t MaxWorkers = 4;
    constexpr double SecondsPerTile = 2, TilesAtOnce = 64; // A tile is more than a kilometre wide.
    RateLimit& loads = m_Loads[player.ID()];
    if (m_Loading.size() < MaxWorkers && !m_Loading.contains(id) && loads.Allows(m_Server.Now())) {
        loads.Count(m_Server.Now(), SecondsPerTile, TilesAtOnce);
        m_Loading[id] = RunInBackground([id, tiles = m_Server.Tiles] {
            const TileStore::Tile tile = tiles->Get(id);
            return MadeTile{Geo::FindPlaces(id, Geo::VectorTile::Decode(tile.Bytes).value()), tile.IsGenerated};
        });
    }
    return std::nullopt;
}

std::vector<CPlace> ServerCells::Places(std::uint64_t cellID) const
{
    const auto real = Find(Real, cellID);
    return PlaceJson::ReadCell(cellID, real ? *real : Find(Generated, cellID).value_or("{}")).Places;
}

std::optional<std::string> ServerCells::Find(const char* origin, std::uint64_t cellID) const
{
    const auto stored = m_Server.State.Find<StoredCell>({origin, cellID});
    return stored ? std::optional(stored->Json) : std::nullopt;
}

void ServerCells::StoreFinished()
{
    constexpr std::size_t MaxCells = 8192; // Then all are made anew when they are needed.
    for (auto job = m_Loading.begin(); job != m_Loading.end();) {
        if (!IsReady(job->second)) {
            ++job;
            continue;
        }
        const MadeTile made = m_Loading.extract(job++).mapped().get();
        const auto origin = made.IsGenerated ? Generated : Real;
        if (m_Server.State.Count<StoredCell>(origin) >= MaxCells)
            m_Server.State.Erase<StoredCell>(origin);
        for (const auto& [id, places] : made.Cells)
            m_Server.State.Put({origin, id}, StoredCell{PlaceJson::WriteCell(places)});
    }
}
