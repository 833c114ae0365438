#include "battle/scene/unit_view.h"

#include "battle/battle_module.h"
#include "battle/components/fixed_animation.h"
#include "battle/components/team_looks.h"
#include "battle/effects/battle_effect.h"
#include "battle/effects/combat_effects.h"
#include "battle/scene/battle_scene.h"
#include "battle/scene/view_space.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "engine/animation/tween.h"
#include "engine/core/vectors.h"
#include "engine/graphics/renderer.h"
#include "kit/content_names.h"
#include "kit/localization.h"
#include "kit/tools/scene_tools.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UnitView, "UnitView");

namespace {

// Each simulation frame makes the same part of the turn that remains.
float TurnFraction(float seconds)
{
    const double perFrame = std::clamp(KSGameConfigDataCenter::GConfig().CommonTurnSpeed() / 32, 0.0, 1.0);
    return static_cast<float>(1 - std::pow(1 - perFrame, seconds * 32));
}

} // namespace

void UnitView::Initial(WLBattle& battle, const KSWardlineAI& unit, const Template& model)
{
    m_Battle = battle;
    m_Unit = &unit;
    if (unit.LocateIdx >= 0)
        Object().Name(Format(IsOfViewingSide() ? "Player{0}" : "Enemy{0}", unit.LocateIdx + 1));
    if (!TakesTurns())
        m_Body->Scale(Vec3(m_RealTimeScale));
    CreateModel(model);
    for (TeamLook* const look : Object().GetInChildren<TeamLook>(true))
        look->ApplyTeam(IsOfViewingSide(), unit.Data.Phantom, battle.Session().Kind == BattleKind::Replay);

    m_Radius = m_Model->Radius * m_Body->Scale().x;
    m_Base->Scale({m_Radius, 1, m_Radius});
    m_Previous = m_Current = ToVec3(unit.Position);
    m_Crowd = {.Place = m_Current, .Radius = m_Radius, .IsFixed = unit.Data.UnitType != KSGlobalEnum::UNIT_TYPE::ARMY};
    m_Yaw = YawOf(ToVec3(unit.Facing));
    Object().Position(m_Current);
    Object().Euler({0, m_Yaw, 0});
}

// A weapon has no clips: the player's agent holds it.
void UnitView::CreateModel(const Template& model)
{
    m_Element = model.Root().Get<UnitModel>()->Element;
    const Animator* const own = model.Root().Get<Animator>();
    m_HoldsWeapon = !own || !own->States().Find(KSGlobalDefine::ANIMATION_READY);

    SceneObject* const agent = m_HoldsWeapon ? CreateAgent() : nullptr;
    SceneObject& figure = agent ? *agent : Instantiate(model, m_Body.Get());
    m_Model = figure.Get<UnitModel>();
    m_Animation = figure.Get<Animator>();
    if (agent)
        Instantiate(model, &Point(UnitModel::GunPoint));
    for (const UnitCameraClips* const clips : figure.GetInChildren<UnitCameraClips>())
        m_Battle->Scene().CameraMgr().AddClips(m_Unit->Data.Serial, *clips);
    for (Renderer* const renderer : figure.GetInChildren<Renderer>(true))
        m_RendererList.emplace_back(*renderer);

    // Flinches are layered over any other clip.
    for (const std::string_view flinch : {"HIT", "HIT2", "HIT3", "SpHIT", "SpHIT2", "SpHIT3"}) {
        if (m_Animation && m_Animation->States().Find(flinch))
            m_Animation->SetLayer(flinch, 1);
    }
    Play(KSGlobalDefine::ANIMATION_READY);
}

SceneObject* UnitView::CreateAgent()
{
    const BattleSession::Player& owner = m_Battle->Session().Players[m_Unit->PlayerID.Index()];
    KSOutfitLoader& loader = m_Body->Add<KSOutfitLoader>();
    loader.Refresh(owner.Worn);
    if (loader.AvatarAnimaiton())
        return &loader.AvatarAnimaiton()->Object();
    const Asset<Template> standard = m_Battle->Assets().GetPrefab(KSGameTools::GetUnitIDByGender(owner.Gender));
    return standard ? &Instantiate(*standard, m_Body.Get()) : nullptr;
}

bool UnitView::IsOfViewingSide() const { return m_Unit->Side() == m_Battle->Session().MainSide(); }

void UnitView::Play(std::string_view clip)
{
    if (!m_Animation || clip.empty())
        return;
    const std::string armed = m_HoldsWeapon ? "Gun_" + std::string(clip) : std::string();
    const AnimatorState* state = m_Animation->States().Find(armed);
    if (!state && !(state = m_Animation->States().Find(clip)))
        return;
    const bool goesOn = state->Source && state->Source->Loops() && m_Animation->State() == state->Name;
    if (!goesOn)
        m_Animation->Play(state->Name);
}

// Spawning and removal

void UnitView::Arrive(float delay) { StartTask(CoArrive(delay)); }

Routine UnitView::CoArrive(float delay)
{
    if (delay > 0) {
        m_Body->Active(false);
        co_await Seconds(delay);
        m_Body->Active(m_IsVisible);
    }
    Play(KSGlobalDefine::ANIMATION_BIRTH);
    m_Battle->Scene().Effects().PlayAt("effects/birth", Position());
    const std::string birth = m_Animation ? m_Animation->State() : std::string();
    while (m_Animation && m_Animation->State() == birth && m_Animation->Playing())
        co_await NextFrame();
    if (m_Animation && m_Animation->State() == birth)
        Play(KSGlobalDefine::ANIMATION_READY);
}

void UnitView::ShowCurrentState()
{
    if (const StateID state = m_Unit->State(); state != StateID::BIRTH && state != StateID::POP)
        Play(m_Unit->Data.State(state).Clip.Name);
    CombatEffects::ShowPersistentBuffs(m_Battle->Scene(), *this);
    Sample();
}

void UnitView::Celebrate(Vec3 place)
{
    m_FollowsSimulation = false;
    m_IsGone = true;
    Object().Position(place);
    Object().Euler({0, YawOfSide(m_Unit->Side()), 0});
    Play(KSGlobalDefine::ANIMATION_WIN);
}

Routine UnitView::CoDie()
{
    Play(KSGlobalDefine::ANIMATION_DEATH);
    Tween(m_Base).Scale(0, 0.4f);
    co_await Seconds(1.1);
    m_Battle->Scene().Effects().PlayAt("effects/death", Position());
    Tween(*this).Value(
        0.0f, 1.0f, 0.7f,
        [this](float amount) {
            for (const Ref<Renderer>& renderer : m_RendererList)
                renderer->Dissolve = amount;
        },
        Ease::Linear);
}

void UnitView::Remove()
{
    m_IsGone = true;
    Object().Active(false);
    Destroy(&Object());
}

void UnitView::SetVisibleByScale(bool visible)
{
    m_IsVisibleByScale = visible;
    Object().Scale(Vec3(visible ? 1 : 0.001f)); // A scale of 0 can't be inverted.
}

void UnitView::SetVisible(bool visible)
{
    if (std::exchange(m_IsVisible, visible) == visible)
        return;
    m_Body->Active(visible);
    m_Base->Active(visible);
    if (visible)
        Play(m_Unit->Data.State(m_Unit->State()).Clip.Name);
}

void UnitView::SetFrozen(bool frozen)
{
    if (std::exchange(m_IsFrozen, frozen) == frozen)
        return;
    for (Animator* const part : Model().GetInChildren<Animator>(true))
        part->Speed(frozen ? 0 : 1);
    for (FixedAnimation* const part : Model().GetInChildren<FixedAnimation>(true))
        frozen ? part->Stop() : part->Play();
}

// Following the simulation

void UnitView::Show(const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    const BattleScene& scene = m_Battle->Scene();
    switch (event.Type) {
    case StateEntered:
        return EnterState(static_cast<StateID>(event.Value), event.Name);
    case PlayClip:
        return Play(event.Name);
    case Hit:
        return TakeHit(scene.ViewOf(event.Other), event.Value != 0);
    case TurnStarted:
        m_Hint = 0.7f;
        return;
    case Jump:
        return StartLeap(scene.ViewOf(event.Other));
    case TurnEnded:
        if (!m_Unit->IsDead && (!m_Leap || m_Leap->To != Vec3(0)))
            m_Leap = Leap{m_Offset, Vec3(0), 0, 0.2f};
        return;
    case UnitDied:
        SetFrozen(false);
        SetVisible(true);
        return StartTask(CoDie());
    case UnitHidden:
        m_IsGone = true;
        if (!m_Unit->IsDead) // It was taken off the field.
            Tween(Object()).Scale(0.001f, 0.25f);
        return;
    default:
        return;
    }
}

void UnitView::EnterState(StateID state, std::string_view clip)
{
    // Arrive() and CoDie() play these.
    if (state != StateID::POP && state != StateID::BIRTH && state != StateID::DEATH)
        Play(clip);
}

void UnitView::StartLeap(const UnitView* target)
{
    constexpr float Gap = 0.35f;
    const UnitClip& clip = m_Unit->Data.State(StateID::JUMP).Clip;
    const bool hasMarks = clip.Marks.size() >= 2;
    m_Leap = Leap{m_Offset, Vec3(0), hasMarks ? clip.Marks[0].ToFloat() : 0,
                  (hasMarks ? clip.Marks[1] : clip.Length).ToFloat()};
    if (target && target != this) {
        const Vec3 way = target->Position() - m_Crowd.Place;
        m_Leap->To = way - Normalized(way) * std::min(glm::length(way), m_Radius + target->Radius() + Gap);
    }
}

void UnitView::TakeHit(const UnitView* attacker, bool isCritical)
{
    m_Flash = 1;
    const bool isSpecial =
        attacker && attacker->TakesTurns() && attacker->Unit().State() == StateID::PERFORM_ATTACK_N2F;
    m_HitStop = isCritical || isSpecial ? 0.12f : 0.05f;
    if (attacker && attacker != this)
        m_Recoil = Normalized(Position() - attacker->Position()) * (isCritical ? 0.7f : 0.35f);
}

void UnitView::Sample()
{
    m_Previous = std::exchange(m_Current, ToVec3(m_Unit->Position));
    if (!m_Unit->IsDeadOrWillDestroy()) {
        SetVisible(!m_Unit->Buffs.HidesModel());
        SetFrozen(m_Unit->IsFrozen());
    }
}

void UnitView::Interpolate(float blend) { m_Crowd.Place = glm::mix(m_Previous, m_Current, blend); }

Vec3 UnitView::DesiredDirection() const
{
    if (!TakesTurns())
        return ToVec3(m_Unit->Facing);
    const bool hasTurn = m_Unit->Battle.Units.CommandWait() == m_Unit;
    const UnitView* const target = hasTurn ? m_Battle->Scene().ViewOf(m_Unit->Target()) : nullptr;
    return target && target != this ? target->Position() - Position()
                                    : ToVec3(FVector3::Forward.ForSide(m_Unit->Side()));
}

void UnitView::OnUpdate()
{
    if (!m_Unit || !m_FollowsSimulation)
        return;
    const float seconds = Time::Delta();
    if (m_Leap) {
        m_Leap->Time += seconds;
        const float progress = (m_Leap->Time - m_Leap->TakeOff) / std::max(0.01f, m_Leap->Land - m_Leap->TakeOff);
        m_Offset = glm::mix(m_Leap->From, m_Leap->To, std::clamp(progress, 0.0f, 1.0f));
        if (progress >= 1)
            m_Leap.reset();
    }
    m_Recoil *= 1 - Approach(9, seconds);
    Object().Position(m_Crowd.Place + m_Crowd.Offset + m_Offset + m_Recoil);

    if (const Vec3 direction = DesiredDirection(); !m_Unit->IsDead && !m_IsFrozen && direction != Vec3(0)) {
        m_Yaw += std::remainder(YawOf(direction) - m_Yaw, 360.0f) * TurnFraction(seconds);
        Object().Euler({0, m_Yaw, 0});
    }

    if (m_HitStop > 0 && m_Animation && !m_IsFrozen) {
        m_HitStop -= seconds;
        m_Animation->Speed(m_HitStop > 0 ? 0 : 1);
    }
    UpdateFlash(seconds);
}

void UnitView::OnLateUpdate()
{
    const UnitView* const vehicle = m_Unit ? m_Battle->Scene().ViewOf(m_Unit->Bonds.Vehicle()) : nullptr;
    if (!vehicle || !m_FollowsSimulation)
        return;
    const std::vector<SceneObject*> seats = KSCoreTools::GetChildsByEquals(vehicle->Model(), "MountPoint");
    const auto seat = static_cast<std::size_t>(m_Unit->Bonds.MountPoint());
    if (seat < seats.size()) {
        Object().Position(seats[seat]->WorldPosition());
        Object().Rotation(seats[seat]->WorldRotation());
    }
}

void UnitView::UpdateFlash(float seconds)
{
    constexpr float Faded = 0.01f;
    if (m_IsHintEnabled && m_Hint == 0)
        m_Hint = 1;
    if (m_Flash == 0 && m_Hint == 0)
        return;
    const bool isHit = m_Flash >= m_Hint * 0.6f;
    const float shown = isHit ? m_Flash : m_Hint * 0.6f;
    for (float* const level : {&m_Flash, &m_Hint}) {
        *level *= 1 - Approach(10, seconds);
        if (*level <= Faded)
            *level = 0;
    }
    for (const Ref<Renderer>& renderer : m_RendererList) {
        renderer->Hit = m_Flash == 0 && m_Hint == 0 ? 0 : shown;
        renderer->HitColor = isHit ? m_HitColor : m_HintColor;
    }
}

// Touches

void UnitView::PointerDown(PointerEvent&)
{
    WLBattle& battle = *m_Battle;
    if (!battle.TakesInput() || m_Unit->Data.UnitType == KSGlobalEnum::UNIT_TYPE::EMPTY)
        return;
    const KSWardlineAI* const acting = battle.Battle().Units.CommandWait();
    if (acting && acting->PlayerID == battle.Session().MainID && acting->HiTarget()) {
        UIMessage::Instance->PopHint(WLLocalization::Get(1820001), 2);
    } else if (!IsOfViewingSide()) {
        if (battle.Battle().Player(battle.Session().MainID).FocusTarget != m_Unit) // It needs no second word.
            battle.Send(KSLSAction::CreateFocusTarget(battle.Session().MainID, m_Unit->SID));
        m_Hint = 1; // In a match the marker follows only when the word is confirmed.
    }
}

void UnitView::Hold(PointerEvent&)
{
    m_IsHeld = m_Battle->gameState() == WLBattle::State::NORMAL;
    if (m_IsHeld)
        m_Battle->Scene().ShowBuffTooltip(this);
}

void UnitView::PointerUp(PointerEvent&)
{
    if (std::exchange(m_IsHeld, false))
        m_Battle->Scene().HideBuffTooltipLater();
}
