// Culling: the main camera draws the town only while the lobby shows its page.
#pragma once

#include "engine/ui/rect_transform.h"

// Attached beside the lobby's PagedRect.
class KSTownCullingByPagedRect final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Town", &KSTownCullingByPagedRect::m_Town); }

    static void SetMainCameraCullingMask(bool isTown); // Persists until it is set again.
    static void SetMainCameraCullingMask() { SetMainCameraCullingMask(s_IsTown); }

    void OnCreate() override;

private:
    static inline bool s_IsTown = true;

    Ref<RectTransform> m_Town; // The page.
};
