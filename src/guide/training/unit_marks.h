// Beats of a training about the units of its battle.
#pragma once

#include "guide/training/training_module.h"

namespace Guides {

// Puts frames around units while the game pauses, and says something about them until a tap.
class TrainingUnitMarker final : public TrainingModule
{
public:
    enum class RemoveMethod
    {
        OnDead,
        OnStepFinished,
        None
    };
    friend EnumNames Names(RemoveMethod) { return {"OnDead", "OnStepFinished", "None"}; }

    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("Mark", &TrainingUnitMarker::m_3DMarkPrefab);
        type.Field("MarkRoot", &TrainingUnitMarker::m_MarkRoot);
        type.Field("RemoveMethod", &TrainingUnitMarker::m_RemoveMethod);
    }

    // A frame of the size that the object has on the screen now. Null when nothing of it can be seen.
    static SceneObject* CreateMark(SceneObject& parent, const Template& mark, const SceneObject& target);

    Routine Run() override;

private:
    std::vector<Ref<SceneObject>> Realize(const std::vector<Ref<SceneObject>>& targets);
    static Routine DestroyOnDead(Ref<SceneObject> mark, Ref<SceneObject> unit);

    Asset<Template> m_3DMarkPrefab;
    Ref<SceneObject> m_MarkRoot;
    RemoveMethod m_RemoveMethod = RemoveMethod::OnDead;
};

} // namespace Guides
