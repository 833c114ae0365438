// Opens a chest: a coroutine that sequences tweens. The contents fly to the counter.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

class ChestShow final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Chest", &ChestShow::m_Chest);
        type.Field("Light", &ChestShow::m_Light);
        type.Field("Spark", &ChestShow::m_Spark);
        type.Field("Counter", &ChestShow::m_Counter);
        type.Field("Count", &ChestShow::m_Count);
        type.Field("Voice", &ChestShow::m_Voice);
        type.Field("Opener", &ChestShow::m_Opener);
        type.Field("Owned", &ChestShow::m_Owned);
        type.Method("Open", &ChestShow::Open);
    }

    void Open();

    void OnEnable() override;

private:
    Routine CoOpen();
    Routine CoFlySpark(Ref<SceneObject> spark, Vec3 out);
    void ShowOwned(float count);

    Ref<SceneObject> m_Chest, m_Light;
    Ref<SceneObject> m_Spark;   // The inactive prototype that is cloned.
    Ref<SceneObject> m_Counter; // The sparks' destination.
    Ref<Label> m_Count;
    Ref<AudioSource> m_Voice;
    Ref<Button> m_Opener; // Disabled while the chest opens.
    float m_Owned = 0;
    std::vector<Ref<SceneObject>> m_Flying;
};
