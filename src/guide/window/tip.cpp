#include "guide/window/tip.h"

#include "engine/core/assets/templates.h"
#include "engine/ui/layout/alignment.h"
#include "guide/window/screen_bounds.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"

namespace Guides {

REGISTER_COMPONENT(UIGuideTip, "GuideTip");
REGISTER_COMPONENT(UITipArrow, "GuideArrow");

constexpr float TipSeconds = 0.25f;

void UIGuideTip::Show(Vec3 worldPosition, int stringID)
{
    Object().WorldPosition(worldPosition);
    Object().Scale(Vec3(0));
    SetText(m_Text, WLLocalization::Get(stringID));
    Object().Active(true);
    AudioManager::PlaySound(m_TipAudioClip);
    Tween(*this).Scale(1, TipSeconds, Ease::OutBack).Unscaled();
}

void UIGuideTip::Hide()
{
    if (Object().ActiveInTree())
        Tween(*this).Scale(Vec3(0, 0, 1), TipSeconds, Ease::OutCubic).Unscaled().OnEnd([tip = Ref(*this)] {
            SetActive(tip, false);
        });
}

Vec2 UITipArrow::GetAnchor(DirectionType direction)
{
    return PointOf(static_cast<Alignment>(direction)); // In the same order.
}

float UITipArrow::GetRotation(DirectionType direction)
{
    constexpr float rotations[] = {45, 0, -45, 90, 0, -90, 135, 180, -135};
    return rotations[static_cast<int>(direction)];
}

Ref<UITipArrow> UITipArrow::CreateTipArrow(SceneObject& target, SceneObject& root, Vec2 scale, DirectionType direction)
{
    const bool isControl = RectTransform::Of(target) != nullptr;
    const Camera* const camera = isControl ? nullptr : SceneCamera();
    const auto bounds = camera ? BoundsOnScreen(*camera, target) : std::nullopt;
    if (!isControl && !bounds)
        return nullptr;
    SceneObject& object = Instantiate(*NeedAsset<Template>("guide/arrow"), isControl ? &target : &root);
    UITipArrow& arrow = *object.Get<UITipArrow>();
    if (isControl) {
        arrow.m_ArrowRect->AnchorMin(GetAnchor(direction));
        arrow.m_ArrowRect->AnchorMax(GetAnchor(direction));
        arrow.m_ArrowRect->Object().Euler({0, 0, GetRotation(direction)});
        arrow.m_ImageRect->Scale(Vec3(scale, 1) / target.Scale());
    } else {
        object.WorldPosition(Vec3(bounds->Center().x, bounds->Max().y, 0));
    }
    return arrow;
}

} // namespace Guides
