#include "base/format.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "tests/engine/ui/canvas_fixture.h"

namespace {

// "left bottom width height" on the canvas, of each object by name.
std::string Places(const SceneObject& object)
{
    std::string places;
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        const SceneObject& child = object.Child(i);
        const Rect area = RectTransform::Of(child)->Area();
        const Vec2 low = Vec2(child.ToWorld() * Vec4(area.Min, 0, 1)) * 2.0f;
        places += Format("{0} {1:0.#} {2:0.#} {3:0.#} {4:0.#}; ", child.Name(), low.x, low.y, area.Size.x, area.Size.y);
        places += Places(child);
    }
    return places;
}

struct LayoutCase
{
    const char* What;
    const char* Content;
    const char* Expected;
};

constexpr LayoutCase s_Cases[] = {
    {"anchors and pivots", R"(
  - { name: A, Rect: { size: [100, 200] } }
  - { name: B, Rect: { anchor: top left, size: [100, 200], position: [10, -20] } }
  - { name: C, Rect: { anchor: stretch, margin: [10, 20, 30, 40] } }
  - { name: D, Rect: { anchor: stretch bottom, size: [0, 50] } }
  - { name: E, Rect: { anchor: stretch right, size: [50, 0] } }
  - { name: F, Rect: { anchorMin: [0.5, 0], anchorMax: [1, 0.5], size: [-20, 0] } })",
     "A 400 700 100 200; B 10 1380 100 200; C 10 40 860 1540; D 0 0 900 50; E 850 0 50 1600; F 460 0 430 800; "},
    {"a child in a turned and scaled parent", R"(
  - name: A
    scale: [2, 2, 1]
    Rect: { size: [100, 100], pivot: [0, 0] }
    children:
      - { name: B, Rect: { anchor: top right, size: [10, 10] } })",
     "A 450 800 100 100; B 630 980 10 10; "},
    {"an object without a rectangle between others", R"(
  - name: A
    children:
      - { name: B, Rect: { anchor: top left, size: [10, 10] } })",
     "A 0 0 900 1600; B 0 1590 10 10; "},
    {"a column whose texts wrap fits itself", R"(
  - name: A
    Rect: { anchor: top left, size: [100, 0] }
    Column: { Padding: [10, 5, 10, 5], Spacing: 4 }
    FitToContent: {}
    children:
      - { name: B, Letters: { Count: 5 } }
      - { name: C, Letters: { Count: 20 } }
      - { name: D, Rect: { size: [30, 30] } })",
     "A 0 1472 100 128; B 10 1575 50 20; C 10 1511 80 60; D 10 1477 30 30; "},
    {"a row shares its room", R"(
  - name: A
    Rect: { anchor: bottom left, size: [300, 100] }
    Row: { Spacing: 10, Align: center, Height: Stretched }
    children:
      - { name: B, Rect: { size: [50, 50] } }
      - { name: C, Letters: { Count: 100 }, LayoutItem: { Flexible: [1, 0] } }
      - { name: D, Rect: { size: [50, 50] }, LayoutItem: { Min: [70, 0] } }
      - { name: E, Rect: { anchor: top right, size: [8, 8] }, LayoutItem: { Ignore: true } })",
     "A 0 0 300 100; B 0 0 50 100; C 60 0 160 100; D 230 0 70 100; E 292 92 8 8; "},
    {"stretched children are equally wide", R"(
  - name: A
    Rect: { anchor: bottom left, size: [320, 100] }
    Row: { Spacing: 10, Width: Stretched, Align: bottom left }
    children:
      - { name: B, Letters: { Count: 1 } }
      - { name: C, Letters: { Count: 6 } }
      - { name: D, Rect: { size: [200, 50] } })",
     "A 0 0 320 100; B 0 0 50 20; C 60 0 50 40; D 120 0 200 50; "},
    {"a grid with as many columns as fit", R"(
  - name: A
    Rect: { anchor: bottom left, size: [250, 300] }
    Grid: { Cell: [100, 50], Spacing: [10, 20], Align: top }
    children: [{ name: B, Rect: {} }, { name: C, Rect: {} }, { name: D, Rect: {} }])",
     "A 0 0 250 300; B 20 250 100 50; C 130 250 100 50; D 75 180 100 50; "},
};

} // namespace

class CanvasLayoutTest : public UITest, public testing::WithParamInterface<LayoutCase>
{
};

TEST_P(CanvasLayoutTest, PlacesChildren)
{
    SceneObject& canvas = Make(std::string("name: Canvas\nCanvas: {}\nchildren:") + GetParam().Content);
    Frame();
    EXPECT_EQ(Places(canvas), GetParam().Expected);
    // A copy lies where its original does.
    SceneObject& copy = Instantiate(canvas);
    Frame();
    EXPECT_EQ(Places(copy), GetParam().Expected);
}

INSTANTIATE_TEST_SUITE_P(Layouts, CanvasLayoutTest, testing::ValuesIn(s_Cases), [](const auto& info) {
    std::string name = info.param.What;
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

TEST_F(UITest, WhatFollowsAHiddenChildMovesUp)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { anchor: stretch }
    Column: {}
    children:
      - { name: First, Rect: { size: [100, 50] } }
      - { name: Second, Rect: { size: [100, 50] } })");
    Frame();
    const SceneObject& second = *canvas.Find("List/Second");
    const float before = second.Position().y;
    canvas.Find("List/First")->Active(false);
    Frame();
    EXPECT_EQ(second.Position().y, before + 50);
}
