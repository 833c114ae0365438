#include "server/map/server_cells.h"

#include "engine/core/background_job.h"
#include "geo/place_finder.h"
#include "geo/place_json.h"
#include "server/game_server.h"
#include "server/hooks.h"
#include "server/map/tile_store.h"

namespace {

// By TileStore::Origin. The better ones come first.
constexpr const char* Origins[] = {"source", "shipped", "generated"};

struct StoredCell
{
    static constexpr std::string_view Kind = "map cell";
    std::string Json;
};

// Cells of generated streets last until the next start, when a source may have the real ones.
void ForgetGeneratedCells(GameServer& server)
{
    server.State.Erase<StoredCell>("generated");
    server.State.Erase<StoredCell>("real"); // Earlier versions left those around the shipped town empty.
}
ON_SERVER_START(ForgetGeneratedCells);

} // namespace

std::optional<std::string> ServerCells::Load(const ServerPlayer& player, Geo::TileID cell)
{
    StoreFinished();
    const Geo::TileID id = cell.Parent();
    const auto stored = Find(Geo::CellID(cell));
    if (stored && (stored->From == TileStore::Origin::Real || !m_Server.Tiles->WasDownloaded(id)))
        return stored->Json;

    constexpr std::size_t MaxWorkers = 4;
    constexpr double SecondsPerTile = 2, TilesAtOnce = 64; // A tile is more than a kilometre wide.
    RateLimit& loads = m_Loads[player.ID()];
    if (m_Loading.size() < MaxWorkers && !m_Loading.contains(id) && loads.Allows(m_Server.Now())) {
        loads.Count(m_Server.Now(), SecondsPerTile, TilesAtOnce);
        m_Loading[id] = RunInBackground([id, tiles = m_Server.Tiles] {
            const TileStore::Tile tile = tiles->Get(id);
            return MadeTile{Geo::FindPlaces(id, Geo::VectorTile::Decode(tile.Bytes).value()), tile.From};
        });
    }
    return std::nullopt;
}

std::vector<CPlace> ServerCells::Places(std::uint64_t cellID) const
{
    const auto stored = Find(cellID);
    return stored ? PlaceJson::ReadCell(cellID, stored->Json).Places : std::vector<CPlace>();
}

std::optional<ServerCells::Cell> ServerCells::Find(std::uint64_t cellID) const
{
    for (const auto from : {TileStore::Origin::Real, TileStore::Origin::PartlyGenerated, TileStore::Origin::Generated})
        if (auto stored = m_Server.State.Find<StoredCell>({Origins[static_cast<int>(from)], cellID}))
            return Cell{from, std::move(stored->Json)};
    return std::nullopt;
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
        const char* const origin = Origins[static_cast<int>(made.From)];
        if (m_Server.State.Count<StoredCell>(origin) >= MaxCells)
            m_Server.State.Erase<StoredCell>(origin);
        for (const auto& [id, places] : made.Cells)
            m_Server.State.Put({origin, id}, StoredCell{PlaceJson::WriteCell(places)});
    }
}
