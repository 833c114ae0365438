// The UI test fixture: a world with a screen of 450 x 800 pixels, so that a canvas measures 900 x 1600 units.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/core/input.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"

#include <gtest/gtest.h>

// A fake wrapping text whose letters are 10 wide and 20 high. It counts its rebuilds.
class Letters final : public Graphic
{
public:
    static void Describe(auto& type)
    {
        Graphic::Describe(type);
        type.Field("Count", &Letters::m_Count);
    }
    void Count(int count)
    {
        m_Count = count;
        PreferredSizeChanged();
    }
    Vec2 PreferredSize(float width) const override;
    void Build(GraphicMesh& mesh) override;

    static inline int s_Builds = 0;

private:
    int m_Count = 1;
};

class UITest : public testing::Test
{
protected:
    UITest() { Screen::Size({450, 800}); }

    SceneObject& Make(const std::string& yaml, SceneObject* parent = nullptr)
    {
        return Instantiate(*Template::Decode(yaml, "test"), parent);
    }
    void Frame(double seconds = 0.02)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }
    void Frames(double seconds)
    {
        for (double time = 0; time < seconds; time += 0.02)
            Frame();
    }

    // In canvas units from the lower left corner of the screen.
    void Point(PointerInput::Phase what, Vec2 at, int pointer = 0)
    {
        m_World.Get<Input>().Add(PointerInput{what, Vec2(at.x, 1600 - at.y) / 2.0f, {0, 0}, pointer});
        Frame();
    }
    void Press(Vec2 at, int pointer = 0) { Point(PointerInput::Phase::Down, at, pointer); }
    void Move(Vec2 at, int pointer = 0) { Point(PointerInput::Phase::Move, at, pointer); }
    void Release(Vec2 at, int pointer = 0) { Point(PointerInput::Phase::Up, at, pointer); }
    void Tap(Vec2 at)
    {
        Press(at);
        Release(at);
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
};
