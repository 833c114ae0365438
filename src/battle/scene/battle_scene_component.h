// The root of an arena: its light, atmosphere, scenery and music. All arenas share the template battle/arena.
#pragma once

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/drawing.h"

class BattleSimulation;

class BattleSceneComponent final : public Component
{
public:
    // A part of the arena that moves into its place in the opening.
    struct OpeningAnimation
    {
        static void Describe(auto& type)
        {
            type.Field("Animator", &OpeningAnimation::Player);
            type.Field("Clip", &OpeningAnimation::Motion);
        }
        Ref<Animator> Player;
        Asset<Clip> Motion;
    };

    static void Describe(auto& type)
    {
        type.Field("Backdrop", &BattleSceneComponent::m_Backdrop);
        type.Field("Scenery", &BattleSceneComponent::m_Scenery);
        type.Field("Foreground", &BattleSceneComponent::m_Foreground);
        type.Field("Props", &BattleSceneComponent::m_Props);
        type.Field("Stage", &BattleSceneComponent::m_Stage);
        type.Field("Field", &BattleSceneComponent::m_Field);
        type.Field("FieldScenery", &BattleSceneComponent::m_FieldScenery);
        type.Field("FieldSides", &BattleSceneComponent::m_FieldSides);
        type.Field("FieldGround", &BattleSceneComponent::m_FieldGround);
        type.Field("RiverBlock", &BattleSceneComponent::m_RiverBlock);
        type.Field("Bridge", &BattleSceneComponent::m_Bridge);
        type.Field("Music", &BattleSceneComponent::BattleBGM);
        type.Field("FinalMinuteMusic", &BattleSceneComponent::BattleFinal60BGM);
        type.Field("ExtraTimeMusic", &BattleSceneComponent::BattleExtraBGM);
        type.Field("Island", &BattleSceneComponent::m_IslandAnimation);
        type.Field("Bridges", &BattleSceneComponent::m_BridgesAnimation);
        type.Field("ExtraBridge", &BattleSceneComponent::m_ExBridgeAnimation);
    }

    Asset<Sound> BattleBGM, BattleFinal60BGM, BattleExtraBGM;

    // The camera takes the arena's fog.
    void SetUp(const BattleSimulation& battle, bool usesWholeField, Camera& camera);
    // Orients the arena for a viewer on that side: the sun behind, the scenery ahead.
    void TurnTo(int side);

    // The island and the bridges of that stage centre: from their start, or straight to their end.
    void PlayOpening(int centerID) { StartOpening(centerID, 0); }
    void SkipOpening(int centerID) { StartOpening(centerID, 1); }
    bool IsOpening() const;

    void OnCreate() override;

private:
    void StartOpening(int centerID, float from);

    OpeningAnimation m_IslandAnimation, m_ExBridgeAnimation;
    std::vector<OpeningAnimation> m_BridgesAnimation; // By stage centre, from 1.
    std::vector<Ref<Animator>> m_Opening;             // Those that were started.

    Ref<SceneObject> m_Backdrop;
    Ref<SceneObject> m_Scenery, m_Foreground, m_FieldSides; // Their children are anchors, which get the props in turn.
    std::vector<Asset<Template>> m_Props;
    Ref<SceneObject> m_Stage, m_Field; // One is shown: the ring for teams that take turns, or the whole field.
    Ref<SceneObject> m_FieldScenery;   // Where the scenery moves to make room for the field.
    Ref<SceneObject> m_FieldGround;    // Fits the grid, with a rim of one cell.
    Ref<SceneObject> m_RiverBlock;     // Copied onto each cell of the centre line that can't be walked on,
    Ref<SceneObject> m_Bridge;         // and this one onto the others.
};
