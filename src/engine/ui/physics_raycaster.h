// Taps, holds and drags on 3D objects. With a PhysicsRaycaster on the camera, the handlers of pointer.h work on any
// object that has a collider on or below it, unless UI covers it.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class PhysicsRaycaster final : public Component
{
public:
    static void Describe(auto& type) { type.Field("EventMask", &PhysicsRaycaster::EventMask); }

    std::uint32_t EventMask = 0xffffffff; // The layers that receive pointer events, of those that the camera sees.
};

// Lets a template bind calls to a 3D object, as it does to a button.
class TapTarget final : public Component, public OnClick, public OnHold
{
public:
    static void Describe(auto& type)
    {
        type.Field("OnTap", &TapTarget::OnTap);
        type.Field("OnLongPress", &TapTarget::OnLongPress);
    }

    Event<> OnTap, OnLongPress;

    void Click(PointerEvent&) override { OnTap(); }
    void Hold(PointerEvent&) override { OnLongPress(); }
};
