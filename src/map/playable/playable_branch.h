// A branch: the map object of a place with missions. Its window belongs to a feature above, see map_links.h.
#pragma once

#include "map/playable/playable.h"

class KSPlayableBranch final : public KSPlayable
{
public:
    static void Describe(auto& type)
    {
        KSPlayable::Describe(type);
        type.Field("Animator", &KSPlayableBranch::m_Animator);
        type.Field("Lock", &KSPlayableBranch::m_FTUELock);
        type.Field("Unlock", &KSPlayableBranch::m_FTUEUnlock);
        type.Field("InReach", &KSPlayableBranch::m_UnlockVFX2);
    }

    void FTUEUnlock();         // The tutorial has opened the branches.
    static bool CheckUnlock(); // Shows the lock window while they are locked.

    void OnEnable() override;

private:
    void Refresh(const AgentZones& before) override;
    bool IsValid() override;
    void EVTPointerUp() override { ZoomIn(); }
    void OnCompleteByZoomIn() override;

    Ref<Animator> m_Animator; // Has the bool parameter "InRange".
    Ref<SceneObject> m_FTUELock, m_FTUEUnlock, m_UnlockVFX2;
};
