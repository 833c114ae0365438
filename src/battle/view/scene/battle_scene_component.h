// The root of an arena: its light, air, scenery and music. All arenas share the template battle/arena.
#pragma once

#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/drawing.h"

class BattleSimulation;

class BattleSceneComponent final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Backdrop", &BattleSceneComponent::m_Backdrop);
        type.Field("Scenery", &BattleSceneComponent::m_Scenery);
        type.Field("Foreground", &BattleSceneComponent::m_Foreground);
        type.Field("Props", &BattleSceneComponent::m_Props);
        type.Field("Stage", &BattleSceneComponent::m_Stage);
        type.Field("Field", &BattleSceneComponent::m_Field);
        type.Field("FieldScenery", &BattleSceneComponent::m_FieldScenery);
        type.Field("RiverBlock", &BattleSceneComponent::m_RiverBlock);
        type.Field("Music", &BattleSceneComponent::BattleBGM);
    }

    Asset<Sound> BattleBGM;

    // The camera takes the arena's fog.
    void SetUp(const BattleSimulation& battle, bool usesWholeField, Camera& camera);
    // For whoever looks from that side: the sun stands behind, the scenery ahead.
    void TurnTo(int side);

    void OnCreate() override;

private:
    Ref<SceneObject> m_Backdrop;
    Ref<SceneObject> m_Scenery, m_Foreground; // Their children are places, which get the props in turn.
    std::vector<Asset<Template>> m_Props;
    Ref<SceneObject> m_Stage, m_Field; // One is shown: the ring for teams that take turns, or the whole field.
    Ref<SceneObject> m_FieldScenery;   // Where the scenery moves to make room for the field.
    Ref<SceneObject> m_RiverBlock;     // Copied onto each cell of the centre line that can't be walked on.
};
