// The town's button for the assigned missions. It also fetches new ones when they are due, announces them, and marks
// finished ones.
#pragma once

#include "engine/animation/animator.h"
#include "kit/coroutines.h"

#include <queue>

class UIMissionButton final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("AddTip", &UIMissionButton::m_AddTip);
        type.Field("FinishedTip", &UIMissionButton::m_FinishedTip);
        type.Field("RedDot", &UIMissionButton::m_NewMissionNotification);
        type.Method("Open", &UIMissionButton::OnClick_MissionButton);
    }

    static inline Ref<UIMissionButton> Instance;

    static bool IsAnyMissionFinished();
    void CompletedMission(std::string hint) { m_CompleteMission.push(std::move(hint)); } // Shown one by one.
    void OnClick_MissionButton();

    void OnCreate() override { Instance = this; }
    void OnEnable() override { StartTask(CoStart()); }
    void OnDisable() override { m_AddState.Reset(); }

private:
    Routine CoStart();
    Routine CoCheckMission();
    Routine CoRefresh();
    Routine CoWaitAddMission();
    void OnEVTAddMission();
    void PlayMissionFinished_SFX();

    Ref<Animator> m_AddTip;
    Ref<SceneObject> m_FinishedTip; // Its AudioTrigger, if any, plays once for each lobby.
    Ref<SceneObject> m_NewMissionNotification;
    std::queue<std::string> m_CompleteMission;
    bool m_HasStarted = false;
    KSObjectCoroutine m_AddState{*this};
};
