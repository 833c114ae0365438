// The frame around an alien on the map: a tap zooms onto the alien, and the capture's window opens.
#pragma once

#include "engine/ui/rect_transform.h"

class MapAlien;

namespace Guides {

class UIAlienGesture final : public Component
{
public:
    static void Describe(auto& type) { type.Method("OnClick", &UIAlienGesture::OnClick); }

    void Show(SceneObject& alien); // It follows the alien.
    void Hide() { Object().Active(false); }
    void OnClick() { m_IsClicked = true; }
    static Routine WaitClicked(Ref<UIAlienGesture> marker); // Or until the alien is gone.

    void OnLateUpdate() override;

private:
    void OnZoomIn();

    Ref<SceneObject> m_TargetObject;
    bool m_IsClicked = false;
};

} // namespace Guides
