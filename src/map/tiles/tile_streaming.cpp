#include "map/tiles/tile_streaming.h"

#include "app/content_source.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/game_config.h"
#include "engine/core/background_job.h"
#include "engine/core/clock.h"
#include "engine/core/scene_object.h"

REGISTER_COMPONENT(KSDynamicMapsService, "DynamicMaps");

namespace {

constexpr double RefreshInterval = 0.5, UnloadUnseenDelay = 5, TileRetryDelay = 10; // Seconds.
constexpr double GeneratedRetryDelay = 60;
constexpr float UnloadMargin = 200; // Hysteresis in metres, so that pacing back and forth doesn't reload a tile.

} // namespace

void KSDynamicMapsService::StartAt(LatLng position)
{
    constexpr double Reach = 50'000; // Metres. Farther away, coordinates are too coarse and the scale is wrong.
    if (m_IsStarted && Geo::Distance(position, ToLatLng({})) < Reach)
        return;
    SetOrigin(position);
    if (std::exchange(m_IsStarted, true))
        OnOriginMoved();
    m_Renderer->MixedZoom = KSGameConfigDataCenter::GConfig().EnableMixedZoom();
    RefreshView();
    OnMapLoadStarted();
}

void KSDynamicMapsService::SetOrigin(LatLng position)
{
    m_Frame = Geo::LocalFrame(position);
    for (const auto& [id, tile] : std::exchange(m_Tiles, {})) // Their meshes have the scale of the old latitude.
        m_Renderer->Remove(id);
}

Vec3 KSDynamicMapsService::ToScene(LatLng position) const
{
    const glm::dvec2 metres = m_Frame.ToLocal(position);
    return Vec3(metres.x, 0, metres.y);
}

Vec3 KSDynamicMapsService::RecenterWorld(SceneObject& camera)
{
    const Vec3 offset = camera.WorldPosition() * Vec3(-1, 0, -1);
    SetOrigin(ToLatLng(camera.WorldPosition()));
    camera.WorldPosition(camera.WorldPosition() + offset);
    return offset;
}

bool KSDynamicMapsService::Loading() const
{
    const auto isBusy = [](const auto& entry) { return entry.second.Download || entry.second.Meshing.valid(); };
    return !m_IsStarted || std::ranges::any_of(m_Tiles, isBusy) || m_Renderer->IsRevealing();
}

std::optional<std::string> KSDynamicMapsService::GeneratedAt(LatLng position) const
{
    const auto tile = m_Tiles.find(Geo::TileID::At(position, Geo::TileZoom));
    return tile != m_Tiles.end() ? tile->second.Generated : std::nullopt;
}

void KSDynamicMapsService::OnUpdate()
{
    if (!m_IsStarted)
        return;
    if (Time::Real() >= m_NextRefresh)
        RefreshView();
    if (Time::Real() >= m_NextUnload)
        UnloadUnseen();
    for (auto& [id, tile] : m_Tiles)
        Advance(id, tile);
}

void KSDynamicMapsService::RefreshView()
{
    m_NextRefresh = Time::Real() + RefreshInterval;
    constexpr std::size_t MaxTiles = 16; // Tiles are small near the poles.
    auto wanted = Geo::TilesAround(ToLatLng(m_Focus->WorldPosition()), MaxDistance, Geo::TileZoom);
    wanted.resize(std::min(wanted.size(), MaxTiles));
    for (const Geo::TileID id : wanted) {
        const auto [entry, isNew] = m_Tiles.try_emplace(id);
        Tile& tile = entry->second;
        if (!isNew && !(tile.RetryAt && Time::Real() >= *tile.RetryAt))
            continue;
        tile.RetryAt.reset();
        tile.Download = Http::Send({.Url = KSAssetBundleSettings::SourceURL() + "tiles/" + id.Path(), .TimeOut = 60});
    }
}

void KSDynamicMapsService::UnloadUnseen()
{
    m_NextUnload = Time::Real() + UnloadUnseenDelay;
    const LatLng focus = ToLatLng(m_Focus->WorldPosition());
    std::erase_if(m_Tiles, [&](const auto& entry) {
        // Dropping a running job would wait for its thread.
        const bool unload = !entry.second.Meshing.valid() && entry.first.DistanceTo(focus) > MaxDistance + UnloadMargin;
        if (unload)
            m_Renderer->Remove(entry.first);
        return unload;
    });
}

// The log never names a tile: that would reveal the player's location.
void KSDynamicMapsService::Advance(Geo::TileID id, Tile& tile)
{
    if (tile.Download && tile.Download->Done()) {
        const HttpExchange download = *std::exchange(tile.Download, std::nullopt);
        if (!download.Succeeded()) {
            Log::Warning(
                Format("A map tile didn't arrive (status {0}) and will be asked for again", download.Status()));
            tile.RetryAt = Time::Real() + TileRetryDelay;
            return;
        }
        const bool wasGenerated = !tile.Generated.value_or("").empty();
        tile.Generated = download.Header("Generated");
        const bool isGenerated = !tile.Generated->empty();
        if (isGenerated)
            tile.RetryAt = Time::Real() + GeneratedRetryDelay;
        if (isGenerated && wasGenerated)
            return; // Still the same streets.
        if (wasGenerated)
            OnTileReplaced(id);
        const auto size = static_cast<float>(m_Frame.TileSize(id.Zoom));
        tile.Meshing = RunInBackground([bytes = download.Text(), size, scale = m_ExtrudedAreaScale] {
            const auto decoded = Geo::VectorTile::Decode(bytes);
            return decoded ? std::optional(BuildTileMeshes(*decoded, size, scale)) : std::nullopt;
        });
    } else if (IsReady(tile.Meshing)) {
        if (auto chunks = tile.Meshing.get())
            m_Renderer->Add(id, ToScene(id.Position({0, 0})), std::move(*chunks));
        else
            Log::Error("A map tile is damaged and stays empty");
    }
}
