// Lends an object to another parent, such as a layer in front of everything, and puts it back as it was.
#pragma once

#include "engine/core/scene_object.h"

class TransformRestorable final : public Component
{
public:
    void StoreAndSetParent(SceneObject& parent); // It stays where it is in the world.
    void RestoreAndDestroy();                    // Destroys this component, not the object.

private:
    Ref<SceneObject> m_RestoreParent;
    std::size_t m_RestoreSiblingIndex = 0;
    Vec3 m_RestorePosition{0}, m_RestoreScale{1};
    Quat m_RestoreRotation{1, 0, 0, 0};
    Vec2 m_AnchoredPosition{0}, m_SizeDelta{0}; // Of a UI object.
};
