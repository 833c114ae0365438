// One unit on the screen: its model, which follows the simulation, reacts to its events and handles taps.
#pragma once

#include "battle/scene/crowd_spacing.h"
#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/pointer.h"
#include "simulation/units/unit.h"
#include "ui/unit_model.h"

#include <optional>

class Renderer;
class WLBattle;

class UnitView final : public Component, public OnPointerDown, public OnPointerUp, public OnPointerExit, public OnHold
{
public:
    static void Describe(auto& type)
    {
        type.Field("Body", &UnitView::m_Body);
        type.Field("Base", &UnitView::m_Base);
        type.Field("RealTimeScale", &UnitView::m_RealTimeScale);
        type.Field("HitColor", &UnitView::m_HitColor);
        type.Field("HintColor", &UnitView::m_HintColor);
    }

    void Initial(WLBattle& battle, const KSWardlineAI& unit, const Template& model);

    const KSWardlineAI& Unit() const { return *m_Unit; }
    bool IsOfViewingSide() const;
    bool TakesTurns() const { return m_Unit->Data.TakesTurns(); }
    // Whether its bars belong on the screen: not while it is invisible, hidden by a camera, or dead.
    bool IsShown() const { return m_IsVisibleByScale && m_IsVisible && !m_IsGone; }

    // In the world. They follow the model, also when it jumps.
    Vec3 Position() const { return Object().Position(); }
    SceneObject& Point(std::string_view name) const { return m_Model->Point(name); } // See UnitModel.
    Vec3 GetModelProjectPoint() const { return Point(UnitModel::ProjectPoint).WorldPosition(); }
    Vec3 GetModelHitPoint() const { return Point(UnitModel::HitPoint).WorldPosition(); }
    Vec3 GetModelHeadPoint() const { return Point(UnitModel::HeadPoint).WorldPosition(); }
    float Radius() const { return m_Radius; }

    SceneObject& Model() const { return m_Model->Object(); }
    float ModelScale() const { return m_Body->Scale().x; }
    Element AttackElement() const { return m_Element; }

    // Pulses while a dragged card would reach it.
    void SetHintEnabled(bool enable) { m_IsHintEnabled = enable; }
    void SetVisibleByScale(bool visible);

    // For the scene
    void Arrive(float delay);
    void ShowCurrentState();
    void Show(const BattleEvent& event);
    void Sample();
    void Interpolate(float blend);
    CrowdMember& InCrowd() { return m_Crowd; }
    void Celebrate(Vec3 place);
    void Remove();

    void OnUpdate() override;
    void OnLateUpdate() override; // A passenger follows its vehicle.
    void PointerDown(PointerEvent&) override;
    void PointerUp(PointerEvent&) override;
    void PointerExit(PointerEvent& event) override { PointerUp(event); }
    void Hold(PointerEvent&) override;

private:
    // A melee attacker leaps to its target and back, while its position in the simulation is unchanged.
    struct Leap
    {
        Vec3 From, To; // offsets
        float TakeOff, Land;
        float Time = 0;
    };

    void CreateModel(const Template& model);
    SceneObject* CreateAgent();
    void Play(std::string_view clip);
    void EnterState(StateID state, std::string_view clip);
    void StartLeap(const UnitView* target);
    void TakeHit(const UnitView* attacker, bool isCritical);
    void SetVisible(bool visible);
    void SetFrozen(bool frozen);
    Vec3 DesiredDirection() const;
    void UpdateFlash(float seconds);
    Routine CoArrive(float delay);
    Routine CoDie();

    Ref<SceneObject> m_Body;   // Holds the model; recoils when it is hit.
    Ref<SceneObject> m_Base;   // The shadow, the team's ring and the collider.
    float m_RealTimeScale = 1; // Of the body, on the crowded field.
    Color m_HitColor, m_HintColor;

    Ref<WLBattle> m_Battle;
    const KSWardlineAI* m_Unit = nullptr;
    Ref<UnitModel> m_Model;
    Ref<Animator> m_Animation;
    std::vector<Ref<Renderer>> m_RendererList;
    Element m_Element = Element::Blow;
    float m_Radius = 0;
    bool m_HoldsWeapon = false;

    Vec3 m_Previous{0}, m_Current{0}; // Its position in the last two simulation frames.
    CrowdMember m_Crowd;              // Its position is interpolated between the two.
    Vec3 m_Offset{0};
    std::optional<Leap> m_Leap;
    float m_Yaw = 0;
    bool m_FollowsSimulation = true;

    Vec3 m_Recoil{0};
    float m_Flash = 0, m_Hint = 0, m_HitStop = 0; // Each decays to 0.
    bool m_IsHintEnabled = false;
    bool m_IsVisible = true, m_IsVisibleByScale = true, m_IsGone = false, m_IsFrozen = false;
    bool m_IsHeld = false;
};
