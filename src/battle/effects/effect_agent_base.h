// An effect agent is authored on an object and responds to one kind of event, such as the start of a buff: with a
// sound, an effect or a material change. The acting object is a UnitView, a ProjectileView or any other component.
#pragma once

#include "engine/core/scene_object.h"

#include <optional>

class KSIPlayEffectAgent : public Component
{
public:
    enum class LAUNCH_TYPE
    {
        FIRST_DO,
        FINAL_DO,
        BUFF_RESET,
        BUFF_ACCUMULATE,
        DO_LOGIC1,
        DO_LOGIC2,
        DO_LOGIC3
    };
    enum class COND_TYPE
    {
        DIRECT,
        DOUBLE_EXTRA_TIME,
        EXTRA_TIME
    };
    // AT_ places an effect once, FOLLOW_ parents it to a moving point.
    enum class POSITION_TYPE
    {
        AT_AI_TRANSFORM,
        FOLLOW_AI_TRANSFORM,
        AT_AI_POSITION,
        AT_AI_POSITION_XY,
        AT_HIT_POSITION,
        AT_PROJECT_POSITION,
        AT_TARGET_POSITION,
        AT_TARGET_HIT_POSITION,
        AT_TARGET_PROJECT_POSITION,
        AT_SKILL_TARGET_POSITION,
        AT_FUSION_CORE_CENTER,
        FOLLOW_HIT_POSITION,
        FOLLOW_PROJECT_POSITION,
        AT_HEAD_POSITION,
        FOLLOW_HEAD_POSITION,
        AT_SUMMON_POSITION_1,
        AT_SUMMON_POSITION_2,
        AT_SUMMON_POSITION_3,
        AT_TARGET_SUMMON_POSITION_1,
        AT_TARGET_SUMMON_POSITION_2,
        AT_TARGET_SUMMON_POSITION_3,
        FOLLOW_SUMMON_POSITION_1,
        FOLLOW_SUMMON_POSITION_2,
        FOLLOW_SUMMON_POSITION_3,
        AT_ALLY_RANGE_POSITION,
        AT_ENEMY_RANGE_POSITION
    };

    static void Describe(auto& type)
    {
        type.Field("Launch", &KSIPlayEffectAgent::m_LaunchType);
        type.Field("Condition", &KSIPlayEffectAgent::m_CondType);
    }

    // The agents on the object itself, in their order.
    static std::vector<KSIPlayEffectAgent*> On(const SceneObject& holder);
    // Without an acting object each agent acts for itself.
    static void PlayAll(const SceneObject& holder, LAUNCH_TYPE type = LAUNCH_TYPE::FIRST_DO,
                        Component* acting = nullptr, Vec3 position = {});
    static void StopAll(const SceneObject& holder, Component* acting);

    bool Check(LAUNCH_TYPE type) const;
    virtual void CheckAndPlay(LAUNCH_TYPE type, Component* acting, Vec3 position = {});
    virtual void Play(Component* acting, Vec3 position) = 0;
    virtual void Stop(Component*) {}

protected:
    LAUNCH_TYPE m_LaunchType = LAUNCH_TYPE::FIRST_DO;

private:
    COND_TYPE m_CondType = COND_TYPE::DIRECT;
};

EnumNames Names(KSIPlayEffectAgent::LAUNCH_TYPE);
EnumNames Names(KSIPlayEffectAgent::COND_TYPE);
EnumNames Names(KSIPlayEffectAgent::POSITION_TYPE);
