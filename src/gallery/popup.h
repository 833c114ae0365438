// A window that springs up in front of the others, and goes again.
#pragma once

#include "engine/core/scene_object.h"

class Popup final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Window", &Popup::m_Window);
        type.Method("Open", &Popup::Open);
        type.Method("Close", &Popup::Close);
    }

    void Open();
    void Close();

private:
    Routine CoClose();

    Ref<SceneObject> m_Window; // Springs, while the shade around it only fades.
};
