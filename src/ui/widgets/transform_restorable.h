// Temporarily reparents an object, such as to an overlay layer, and restores it.
#pragma once

#include "engine/core/scene_object.h"

class TransformRestorable final : public Component
{
public:
    void StoreAndSetParent(SceneObject& parent); // Keeps its world position.
    void RestoreAndDestroy();                    // Destroys this component, not the object.

private:
    Ref<SceneObject> m_RestoreParent;
    std::size_t m_RestoreSiblingIndex = 0;
    Vec3 m_RestorePosition{0}, m_RestoreScale{1};
    Quat m_RestoreRotation{1, 0, 0, 0};
    Vec2 m_AnchoredPosition{0}, m_SizeDelta{0}; // For a UI object.
};
