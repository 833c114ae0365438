#include "programs/bench/compare.h"

#include "engine/core/assets/templates.h"
#include "engine/core/background_job.h"
#include "engine/core/world.h"
#include "engine/render/display.h"
#include "map/tiles/tile_renderer.h"

#include <chrono>

namespace {

constexpr Geo::TileID DenseTile{14, 8529, 5974};

std::string DenseTileBytes()
{
    Content::MountShipped();
    return Content::Read("tiles/" + DenseTile.Path()).value();
}

std::vector<TileChunk> MeshesOf(const std::string& bytes)
{
    return BuildTileMeshes(Geo::VectorTile::Decode(bytes).value(), static_cast<float>(DenseTile.Size()), 4);
}

const Compare s_TileToMeshes("A dense tile",
                             {"decoding alone",
                              [](benchmark::State& state) {
                                  const std::string bytes = DenseTileBytes();
                                  for (auto _ : state)
                                      benchmark::DoNotOptimize(Geo::VectorTile::Decode(bytes));
                              }},
                             {"from bytes to meshes", [](benchmark::State& state) {
                                  const std::string bytes = DenseTileBytes();
                                  for (auto _ : state)
                                      benchmark::DoNotOptimize(MeshesOf(bytes));
                              }});

// The game's own tile renderer, drawn offscreen with the harbour in view.
class HarbourView
{
public:
    HarbourView()
    {
        const SceneObject& scene = *m_Map->Root().Find("Scene");
        m_Tiles = Instantiate(*scene.Find("Tiles")).Get<TileRenderer>();
        SceneObject& eye = m_World.Create("Camera");
        eye.Position({1100, 130, -1050});
        eye.Euler({18, 60, 0});
        Camera& camera = eye.Add<Camera>();
        camera.Near = 12, camera.Far = 1700;
    }

    // Returns its duration in seconds.
    double Frame()
    {
        const auto start = std::chrono::steady_clock::now();
        if (IsReady(m_Job))
            m_Tiles->Add(DenseTile, Vec3(0), m_Job.get());
        m_World.Frame();
        m_Display.Capture(); // Waits for the GPU.
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

    // Returns the longest frame.
    double LoadTile()
    {
        m_Tiles->Remove(DenseTile);
        m_Job = RunInBackground([this] { return MeshesOf(m_Bytes); });
        double longest = 0;
        while (m_Job.valid() || m_Tiles->IsRevealing())
            longest = std::max(longest, Frame());
        return longest;
    }

private:
    const std::string m_Bytes = DenseTileBytes();
    Display m_Display{{.Title = "bench", .Offscreen = true}};
    ManualClock m_Clock;
    World m_World{m_Clock};
    Asset<Template> m_Map = NeedAsset<Template>("Map");
    Ref<TileRenderer> m_Tiles;
    std::future<std::vector<TileChunk>> m_Job;
};

template <double (HarbourView::*Step)()> void TimeHarbour(benchmark::State& state)
{
    HarbourView view;
    view.LoadTile(); // The shaders are compiled on first use.
    for (auto _ : state)
        state.SetIterationTime((view.*Step)());
}

const Compare s_TileArrival("The main thread with a dense tile",
                            {"a quiet frame", TimeHarbour<&HarbourView::Frame>, true},
                            {"the longest frame while it arrives", TimeHarbour<&HarbourView::LoadTile>, true});

} // namespace
