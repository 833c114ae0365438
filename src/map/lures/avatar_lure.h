// The effects of a lure on the avatar: its opening, and the ring shown while it is active.
#pragma once

#include "engine/audio/sound.h"
#include "kit/coroutines.h"

class KSAvatarLure final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("LureDummy", &KSAvatarLure::m_LureDummy);
        type.Field("MapLureDummy", &KSAvatarLure::m_MapLureDummy);
        type.Field("OpenLureClip", &KSAvatarLure::m_OpenLureClip);
    }

    Routine CoUseLure();   // Completes when the opening animation ends.
    void ShowActiveLure(); // Shown until the lure expires.

private:
    Routine CoWaitSecondDisable();

    Ref<SceneObject> m_LureDummy, m_MapLureDummy; // Parents of the two effects.
    Asset<Sound> m_OpenLureClip;
    Ref<SceneObject> m_Opening, m_Ring;
    KSObjectCoroutine m_CheckState{*this};
};
