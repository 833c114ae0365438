// Zooms a tapped card to the front, and back to its place.
#pragma once

#include "engine/core/scene_object.h"

class CardTable final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Front", &CardTable::m_Front);
        type.Method("Open", &CardTable::Open);
        type.Method("Close", &CardTable::Close);
    }

    void Open(Ref<SceneObject> card);
    void Close();

private:
    Routine CoClose();

    Ref<SceneObject> m_Front; // Overlays everything while a card is open.
    Ref<SceneObject> m_Copy;
};
