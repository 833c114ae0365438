// Lifts an object out of its place for a while, such as onto a layer above a dimmed screen, and puts it back. A
// stand-in keeps its place, so that a layout around it doesn't close up; the object stays where that one is on the
// screen.
//
//   lifted.Add<TransformRestorable>().StoreAndSetParent(front);
//   ...
//   lifted.Get<TransformRestorable>()->RestoreAndDestroy();
#pragma once

#include "engine/core/math.h"
#include "engine/core/scene_object.h"

class TransformRestorable final : public Component
{
public:
    // Keeps its place and size on the screen, and activates it. The stand-in is invisible, or a copy of the object.
    void StoreAndSetParent(SceneObject& parent, bool leaveCopy = false);
    // The object itself; if it only keeps the place of a lifted one, that one.
    static SceneObject& Original(SceneObject& object);
    // Destroys this component, not the object; unless its old parent is gone, and it with it.
    void RestoreAndDestroy();

    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    struct Place // Of a UI object.
    {
        std::string AnchorPreset;
        Vec2 AnchorMin{0}, AnchorMax{0}, Pivot{0}, Position{0}, Size{0};
    };

    Ref<SceneObject> m_Substitution;
    Vec3 m_RestorePosition{0};
    Quat m_RestoreRotation{1, 0, 0, 0};
    Place m_RestorePlace;
    bool m_WasActive = true;
    bool m_WasOn = false; // For a toggle.
};
