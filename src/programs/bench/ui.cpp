#include "programs/bench/compare.h"

#include "engine/core/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace {

constexpr int Controls = 2'000;

// So many controls get another size and colour in every frame.
Side ChangeControls(std::string name, int changing)
{
    return {std::move(name), [changing](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                SceneObject& canvas = world.Create("Canvas");
                canvas.Add<Canvas>();
                std::vector<Image*> images;
                for (int i = 0; i < Controls; ++i)
                    images.push_back(&world.Create("Control", &canvas).Add<Image>());
                float size = 0;
                for (auto _ : state) {
                    size = size == 50 ? 60 : 50;
                    for (int i = 0; i < changing; ++i) {
                        Image& image = *images[i * (Controls / changing)];
                        image.Tint({size / 100, 1, 1, 1});
                        image.Transform().SizeDelta({size, size});
                    }
                    world.Frame();
                }
            }};
}

const Compare controls("A frame with 2,000 controls", ChangeControls("20 change", 20),
                       ChangeControls("all change", Controls));

} // namespace
