#include "programs/bench/compare.h"

#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/list_view.h"
#include "engine/ui/image.h"

namespace {

constexpr int Controls = 2'000;

// This many controls change size and colour every frame.
Side ChangeControls(std::string name, int changing)
{
    return {std::move(name), [changing](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                SceneObject& canvas = world.Create("Canvas");
                canvas.Add<Canvas>();
                std::vector<Image*> images;
                images.reserve(Controls);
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

// Scrolls back and forth over the middle 80 items.
Side ScrollList(std::string name, int count)
{
    return {std::move(name), [count](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                Screen::Size({900, 1600});
                constexpr const char* Yaml = R"(
Canvas: {}
children:
  - name: List
    Rect: { anchor: stretch }
    ScrollView: { Content: Items }
    ListView: { Cells: [Row] }
    children:
      - name: Items
        Rect: {}
        children: [{ name: Row, Rect: { anchor: stretch top, size: [0, 100] }, Image: {} }]
)";
                ListView& list = *Instantiate(*Template::Decode(Yaml, "list")).Child(0).Get<ListView>();
                list.Fill(count, [](SceneObject& cell, int index) {
                    cell.Get<Image>()->Tint({static_cast<float>(index % 2), 1, 1, 1});
                });
                int step = 0;
                for (auto _ : state) {
                    list.ScrollTo(count / 2 - 50 + std::abs(step++ % 160 - 80));
                    world.Frame();
                }
            }};
}

const Compare scrolling("A frame of scrolling a list", ScrollList("10,000 items", 10'000),
                        ScrollList("100 items", 100));

} // namespace
