/*
 * Pops a text balloon in and out with scale tweens, and creates arrows from one template. The
 * arrow code has two branches: a target without a RectTransform gets its arrow below the root, at
 * the top middle of its bounds on the screen. A target with one becomes the arrow's parent, and
 * the direction picks the anchor and the rotation.
 */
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
    // The tween below grows from this zero, and OutBack overshoots 1 before it settles.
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
    // Indexed by DirectionType, three to a row: UpLeft is 0 and gives 45, DownMiddle is 7 and
    // gives 180. A change in the enum's order has to be made here too.
    constexpr float rotations[] = {45, 0, -45, 90, 0, -90, 135, 180, -135};
    return rotations[static_cast<int>(direction)];
}

Ref<UITipArrow> UITipArrow::CreateTipArrow(SceneObject& target, SceneObject& root, Vec2 scale, DirectionType direction)
{
    const auto arrow = NeedAsset<Template>("guide/arrow");
    if (!RectTransform::Of(target)) { // Something of the scene: the arrow stands above it.
        const Camera* const camera = SceneCamera();
        const auto bounds = camera ? BoundsOnScreen(*camera, target) : std::nullopt;
        if (!bounds)
            return nullptr;
        SceneObject& object = Instantiate(*arrow, &root);
        object.WorldPosition(Vec3(bounds->Center().x, bounds->Max().y, 0));
        return object.Get<UITipArrow>();
    }
    UITipArrow& tip = *Instantiate(*arrow, &target).Get<UITipArrow>();
    tip.m_ArrowRect->AnchorMin(GetAnchor(direction));
    tip.m_ArrowRect->AnchorMax(GetAnchor(direction));
    tip.m_ArrowRect->Object().Euler({0, 0, GetRotation(direction)});
    // The division cancels the scale inherited from the target: a scale of 1 on a target scaled by
    // 2 gives 0.5.
    tip.m_ImageRect->Scale(Vec3(scale, 1) / target.Scale());
    return tip;
}

} // namespace Guides
