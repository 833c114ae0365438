// The speech balloon that explains something on the screen, and the arrows that point at it.
#pragma once

#include "engine/animation/tween.h"
#include "engine/audio/sound.h"
#include "engine/ui/text/label.h"

namespace Guides {

class UIGuideTip final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Text", &UIGuideTip::m_Text);
        type.Field("Sound", &UIGuideTip::m_TipAudioClip);
    }

    void Show(Vec3 worldPosition, int stringID); // Pops up.
    void Hide();                                 // Shrinks away.

private:
    Ref<Label> m_Text;
    Asset<Sound> m_TipAudioClip;
};

class UITipArrow final : public Component
{
public:
    enum class DirectionType // The side of the target that it stands at.
    {
        UpLeft,
        UpMiddle,
        UpRight,
        LeftMiddle,
        Middle,
        RightMiddle,
        DownLeft,
        DownMiddle,
        DownRight
    };
    friend EnumNames Names(DirectionType)
    {
        return {"UpLeft",      "UpMiddle", "UpRight",    "LeftMiddle", "Middle",
                "RightMiddle", "DownLeft", "DownMiddle", "DownRight"};
    }

    static void Describe(auto& type)
    {
        type.Field("Arrow", &UITipArrow::m_ArrowRect);
        type.Field("Image", &UITipArrow::m_ImageRect);
    }

    // On a control it hangs on it. An object of the world gets one on the canvas of `root`, where the camera of the
    // battle or capture shows it; and none without such a camera.
    static Ref<UITipArrow> CreateTipArrow(SceneObject& target, SceneObject& root, Vec2 scale, DirectionType direction);

    static Vec2 GetAnchor(DirectionType direction);    // Of the target's rectangle.
    static float GetRotation(DirectionType direction); // In degrees, counter-clockwise.

private:
    Ref<RectTransform> m_ArrowRect;
    Ref<SceneObject> m_ImageRect;
};

} // namespace Guides
