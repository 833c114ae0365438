// The 3D battle: the arena, the camera, and a view for each unit and projectile of the simulation. It never changes the
// simulation.
#pragma once

#include "battle/effects/battle_effect.h"
#include "battle/scene/battle_camera.h"
#include "battle/scene/battle_scene_component.h"
#include "battle/scene/unit_view.h"
#include "kit/coroutines.h"
#include "net/protocol/messages/battle.h"
#include "simulation/battle_events.h"

#include <map>

class ProjectileView;
class WLBattle;

class BattleScene final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Camera", &BattleScene::m_CameraMgr);
        type.Field("Effects", &BattleScene::m_Effects);
        type.Field("Units", &BattleScene::m_AIRoot);
        type.Field("Projectiles", &BattleScene::m_ProjectileRoot);
        type.Field("Overlays", &BattleScene::m_SceneRoot);
        type.Field("Unit", &BattleScene::m_UnitTemplate);
        type.Field("AttackerMarker", &BattleScene::m_AttackerMarker);
        type.Field("TargetMarker", &BattleScene::m_TargetMarker);
        type.Field("HomeCheer", &BattleScene::m_HomeCheerEffect);
        type.Field("RoadCheer", &BattleScene::m_RoadCheerEffect);
    }

    // For the HUD

    Camera& battleCamera() const { return m_CameraMgr->GetCamera(); }
    KSCameraManager& CameraMgr() const { return *m_CameraMgr; }
    KSBattleEffect& Effects() const { return *m_Effects; }
    // The parent of the field overlays: grids, ranges, previews.
    SceneObject& SceneRoot() const { return *m_SceneRoot; }

    // In pixels from the upper left corner of the screen, and back onto the ground.
    Vec2 ScreenPointOf(Vec3 worldPosition) const;
    std::optional<Vec3> GroundPointAt(Vec2 screenPoint) const;

    // Null before the unit is shown, and after it is removed.
    UnitView* ViewOf(const KSWardlineAI* unit) const;
    std::vector<UnitView*> UnitViews() const;
    // Raised when a unit gets a view. Followers should keep a Ref, and remove themselves when it becomes null.
    Event<UnitView*> OnUnitShown;
    // The unit whose buffs are to be shown, after a long press; null: hide them.
    Event<UnitView*> OnBuffTooltip;

    void ShowBuffTooltip(UnitView* unit);
    void HideBuffTooltipLater();

    void NextView(); // Also ends a skill's shot.
    void Cheer(WLClient::AudienceAction action);

    // For the module

    bool Load(WLBattle& battle); // False when the arena is missing.
    const BattleSceneComponent& bscom() const { return *m_Arena; }
    // The camera flies in while the arena unfolds. Battles skip this, for a quick start.
    Routine PlayOpening();
    void SkipOpening();
    void CreateCoreUnit(int side); // The side's team arrives, alone on the stage.
    void ShowCoreUnit();           // Both teams in their places, seen from the viewing side.
    void Show(const BattleEvent& event);
    void DoGameTurn();             // After each frame of the simulation.
    void Interpolate(float blend); // Interpolates between the last two frames.
    void Rebuild();                // Rebuilds the views from the simulation's state, after skipped frames.
    void ShowWinners(int side);

private:
    UnitView* CreateView(const KSWardlineAI& unit);
    void CreateMissingViews();
    void ShowAllUnits();
    void RemoveViews();
    void FollowProjectiles();
    void ShowMarkers();
    void MoveCamera(const BattleEvent& event);
    Routine CoHideBuffTooltip();

    Ref<KSCameraManager> m_CameraMgr;
    Ref<KSBattleEffect> m_Effects;
    Ref<SceneObject> m_AIRoot, m_ProjectileRoot, m_SceneRoot;
    Asset<Template> m_UnitTemplate;
    Ref<SceneObject> m_AttackerMarker, m_TargetMarker;
    Ref<SceneObject> m_HomeCheerEffect, m_RoadCheerEffect; // Each holds effect agents.
    std::array<double, 2> m_NextCheer{};                   // For either side, when its effect may play again.

    Ref<WLBattle> m_Battle;
    Ref<BattleSceneComponent> m_Arena;
    std::map<int, Ref<UnitView>> m_Units;             // by SID
    std::map<int, Ref<ProjectileView>> m_Projectiles; // by ID
    std::vector<CrowdMember*> m_Crowd;                // Refilled in each frame.
    KSObjectCoroutine m_HideBuffTooltip{*this};
};
