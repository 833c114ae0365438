#include "guide/window/alien_marker.h"

#include "engine/ui/canvas.h"
#include "guide/window/screen_bounds.h"
#include "map/playable/map_tappable.h"

namespace Guides {

REGISTER_COMPONENT(UIAlienGesture, "GuideAlienMarker");

void UIAlienGesture::Show(SceneObject& alien)
{
    m_TargetObject = alien;
    m_IsClicked = false;
    Object().Active(true);
    OnLateUpdate();
}

void UIAlienGesture::OnLateUpdate()
{
    const Camera* const camera = SceneCamera();
    const auto bounds = camera && m_TargetObject ? BoundsOnScreen(*camera, *m_TargetObject) : std::nullopt;
    if (!bounds)
        return;
    RectTransform& rect = *RectTransform::Of(Object());
    Object().WorldPosition(Vec3(bounds->Center(), 0));
    rect.SizeDelta(bounds->Size / Canvas::PixelsPerUnit());
}

Routine UIAlienGesture::WaitClicked(Ref<UIAlienGesture> marker)
{
    co_await Until([=] { return !marker || marker->m_IsClicked || !marker->m_TargetObject; });
    if (!marker)
        co_return;
    marker->Hide();
    if (marker->m_IsClicked && marker->m_TargetObject)
        marker->OnZoomIn();
}

// As a tap on the alien itself does: out of reach, it only shows a hint.
void UIAlienGesture::OnZoomIn()
{
    PointerEvent tap;
    if (MapTappable* const alien = m_TargetObject->Get<MapTappable>())
        alien->Click(tap);
}

} // namespace Guides
