// Drag and drop: a copy of the card follows the finger and stays in the slot that accepts it.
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
    Ref<SceneObject> m_Over; // The overlay that the copy is parented to, in front of everything.
    Ref<SceneObject> m_Copy;
};

class CardSlot final : public Component, public OnDrop
{
public:
    static void Describe(auto& type) { type.Field("Card", &CardSlot::m_Card); }

    void Take(const SceneObject& card); // Shows a copy that fills the slot, replacing the previous one.

    void OnFirstFrame() override;
    void Drop(PointerEvent& event) override;

private:
    Ref<SceneObject> m_Card; // The slot's initial card.
    Ref<SceneObject> m_Copy;
};
