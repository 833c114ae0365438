// Drag and drop: a card follows the finger as a copy of itself and stays where a slot takes it.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class CardDrag final : public Component, public OnDrag
{
public:
    static void Describe(auto& type) { type.Field("Over", &CardDrag::m_Over); }

    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

private:
    Ref<SceneObject> m_Over; // The copy lies on it, in front of everything.
    Ref<SceneObject> m_Copy;
};

class CardSlot final : public Component, public OnDrop
{
public:
    static void Describe(auto& type) { type.Field("Card", &CardSlot::m_Card); }

    void Take(const SceneObject& card); // Shows a copy that fills the slot, in place of the one before.

    void OnFirstFrame() override;
    void Drop(PointerEvent& event) override;

private:
    Ref<SceneObject> m_Card; // Lies in it from the beginning.
    Ref<SceneObject> m_Copy;
};
