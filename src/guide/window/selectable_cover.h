// A lock or veil over a control, which can't be used while it is there.
#pragma once

#include "engine/animation/clip_player.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/controls/control.h"

namespace Guides {

class UIGuideSelectableCover final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Assign", &UIGuideSelectableCover::m_AssignClip);
        type.Field("Remove", &UIGuideSelectableCover::m_RemoveClip);
        type.Field("AssignSound", &UIGuideSelectableCover::m_AssignSound);
        type.Field("RemoveSound", &UIGuideSelectableCover::m_RemoveSound);
    }

    // These do nothing when there is no control on or below the object, or no cover. They end with their animation.
    static Routine AssignCover(Ref<SceneObject> target, Asset<Template> cover, bool animate);
    static Routine RemoveCover(Ref<SceneObject> target, bool animate);
    static void RemoveAtOnce(const SceneObject& target);

private:
    static UIGuideSelectableCover* Of(const SceneObject& target);
    void TakeOff();

    Asset<Clip> m_AssignClip, m_RemoveClip;
    Asset<Sound> m_AssignSound, m_RemoveSound;
    Ref<Control> m_TargetSelectable;
};

} // namespace Guides
