// The touch state, polled each frame, for camera controls: drag, pinch, twist and the wheel. The mouse counts as a
// finger while its button is down.
#pragma once

#include "engine/core/input.h"

#include <cmath>
#include <optional>

struct Touch
{
    int Pointer = 0;
    Vec2 Position{0, 0};        // In pixels of the screen, from its upper left corner.
    Vec2 Delta{0, 0};           // In this frame.
    bool Began = false;         // In this frame.
    bool Ended = false;         // In this frame; in the next it is gone.
    bool OverInterface = false; // It went down on a UI object.

    bool Moved() const { return Delta != Vec2(0); }
    bool extMoveRange(float range = 0.3f) const { return std::abs(Delta.x) > range || std::abs(Delta.y) > range; }
};

// What the first two fingers do.
struct Pinch
{
    Vec2 Center;    // In pixels.
    float Distance; // In pixels.
    float Scale;    // The ratio of the distance to the last frame's: above 1 when they spread.
    float Twist;    // Degrees clockwise since the last frame.
};

class Touches final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input;

    static const Touches& Current() { return World::Current().Get<Touches>(); }

    const std::vector<Touch>& All() const { return m_Touches; } // In the order in which they went down.
    std::optional<Pinch> GetPinch() const;                      // Nullopt with fewer than two fingers.
    float Wheel() const { return m_Wheel; } // Notches forward in this frame, unless UI was under the mouse.

    void Frame() override;

private:
    std::vector<Touch> m_Touches;
    float m_Wheel = 0;
};
