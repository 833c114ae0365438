// Dispatches touch and mouse input to the handlers of pointer.h.
#pragma once

#include "engine/core/input.h"
#include "engine/ui/pointer.h"

#include <map>

class Tappable;

class Pointers final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input;

    // False: while one finger is down, others have no effect.
    bool MultiTouch() const { return m_MultiTouch; }
    void MultiTouch(bool on) { m_MultiTouch = on; }

    // Whether the device tells a firm press from a light one. Off by default: many report the size of the touch
    // instead.
    bool HasPressure() const { return m_HasPressure; }
    void HasPressure(bool has) { m_HasPressure = has; }
    float Pressure(int pointer) const; // From 0 to 1; 1 without such a pointer.

    // For a button that stays in its place but means something new after a press, such as the next purchase: the rest
    // of a double-click isn't meant for that.
    void ReplacePressed();
    // Whether a press there would come too soon after the last one to be meant for something new.
    bool FollowsLastPress(Vec2 position) const;

    Event<const Tappable&> OnControlTapped; // Raised for any tapped control, usable or not, before it reacts.

    void Frame() override;

private:
    struct Finger
    {
        PointerEvent Event;
        bool Down = false;
        bool Dragging = false;
        Ref<SceneObject> Over;    // Received PointerEnter.
        Ref<SceneObject> Holding; // Received PointerDown.
        Ref<SceneObject> Tapped;  // Gets the click, unless a drag begins.
        Ref<SceneObject> Resting; // Gets the hold, unless the pointer moves away first.
        double DownAt = 0;
        bool Repeats = false; // Went down soon after the last press, at the same place.
    };
    struct LastPress
    {
        Ref<SceneObject> Target;
        // What a single press before this one was for; one on nothing may lie between them. If this one has closed what
        // that had opened, such as a card's new level, the next may mean it again.
        Ref<SceneObject> Opener;
        Vec2 Position{0, 0};
        double At = -1;
        double MeantAt = -1; // Others may have followed that didn't count.
        // Accepted presses that followed each other, since one that cost something. At most as many slow ones are
        // refused then.
        int InRow = 0;
        bool OnNothing = false;  // Otherwise the target may be gone.
        bool TapsOn = false;     // On nothing, where something that was tapped is gone.
        bool IsReplaced = false; // The target means something new by now.
    };
    struct Succession // Of two presses: closer ones belong together.
    {
        double Seconds;
        float Units; // Of the canvas: a finger doesn't hit the same point twice.
    };
    static constexpr Succession DoubleClick{0.4, 48}, TappingOn{0.7, 250};
    static constexpr double Insistence = 2; // In seconds. Whoever taps on something for so long means it.

    bool FollowsLastPress(Vec2 position, const Succession& closely) const;
    bool IsLastTargetGone() const;
    bool AcceptPress(Finger& finger);
    void Press(Finger& finger);
    void Move(Finger& finger);
    void Release(Finger& finger);
    void HoldIfDue(Finger& finger);
    void Hover(Finger& finger, SceneObject* hit);
    void BeginDrag(Finger& finger);
    void NotifyDragged(Finger& finger, void (OnDrag::*call)(PointerEvent&));
    bool OthersDown(int pointer) const;

    std::map<int, Finger> m_Fingers;
    LastPress m_LastPress; // Of any finger: each touch is a new one.
    Ref<SceneObject> m_Selected;
    bool m_MultiTouch = true, m_HasPressure = false;
};
