/*
 * Turns a card into an alien that can fight, and settles the hits on it. Assign has to find a unit
 * with a model before EnterCaptureBattle can start the behaviour, whose status changes then show
 * and hide the aim. Projectiles that touch weak spots are gathered by RegisterHit; FixedStep picks
 * one and calls its LateExplode, which ends in Hit. Hit changes the health and raises EVTHit,
 * which sets the behaviour's attack bar back. In the other direction, the model's OnStrike leads
 * to ThrowProjectil.
 */
#include "capture/actors/alien.h"

#include "app/content/cast.h"
#include "app/tools/card_values.h"
#include "app/tools/unit_display.h"
#include "capture/actors/capture_damage.h"
#include "capture/actors/projectile.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "capture/testers/my_debugger.h"
#include "datacenters/game_config.h"
#include "engine/animation/animator.h"
#include "engine/core/vectors.h"
#include "engine/graphics/renderer.h"
#include "kit/chance.h"
#include "kit/content_names.h"
#include "kit/event_bus.h"
#include "kit/layers.h"
#include "kit/tools/scene_tools.h"
#include "map/map_access.h"
#include "map/reports/place_reports.h"

REGISTER_COMPONENT(KSAlien, "CaptureTarget");
REGISTER_COMPONENT(KSWeakness, "Weakness");

void KSAlien::Call::Trigger() const
{
    if (Chance::Below(100) < Percent)
        AudioManager::PlaySound(Clip);
}

void KSAlien::OnCreate() { HPMax(MYDebugger::Save().AlienHPMax); }

void KSAlien::Assign(const CoreObjects::Card& card, int level, LatLng position)
{
    using namespace KSGlobalDefine;
    const auto* const unit = CoreObjects::Unit::Resolve(Numbers::ParseInt32(card.MapCall()).value_or(0));
    const Asset<Template> model = unit ? Cast::Model(unit->SerialNumber()) : nullptr;
    // Nothing has been changed up to here, so a card without a unit or model leaves the alien as
    // it was, and EnterCaptureBattle won't start it.
    if (!model)
        return;
    m_CardData = &card;
    m_UnitData = unit;
    m_Latlng = position;

    const KSGameTools::CardValues values = KSGameTools::GetHPMax(card, level);
    const int guidedHP = CaptureGuide::Value<int>(SAVEKEY_CAPTURE_GUIDE_ALIEN_HP).value_or(0);
    // Only a guided value above 0 replaces the card's health.
    HPMax(guidedHP > 0 ? guidedHP : values.HP);
    const std::int64_t extra = CaptureGuide::Value<int>(SAVEKEY_CAPTURE_GUIDE_ALIEN_EXTRA_DAMAGE).value_or(0);
    // The sum is made in 64 bits, so a large bonus can't overflow before the clamp. A negative
    // bonus can lower the damage to 0, but not below.
    Damage = static_cast<int>(std::clamp<std::int64_t>(values.Damage + extra, 0, std::numeric_limits<int>::max()));

    m_Model = Instantiate(*model, &Object()).Get<UnitModel>();
    const Vec3 scale = KSGameTools::UnitScale(unit->SerialNumber(), UNITSCALE_CAPTURE);
    m_Model->Object().Scale(scale);
    m_Model->OnStrike.Add(*this, [this] { ThrowProjectil(); });
    // The flinches get a layer of their own, apart from the clips that the behaviour plays and
    // times.
    for (const std::string_view flinch :
         {ANIMATION_HIT, ANIMATION_HIT2, ANIMATION_HIT3, ANIMATION_SPHIT, ANIMATION_SPHIT2, ANIMATION_SPHIT3})
        m_Model->Object().Get<Animator>()->SetLayer(flinch, 1);

    // In front of the body, which would hide them otherwise.
    const float chest = KSCoreTools::GetRelativePosition(m_Model->Point(UnitModel::HitPoint), Object()).y;
    // Kept as the rest position, from which LiftWeakSpots measures. The radius is that of the
    // unscaled model: 0.5 at a scale of 2 puts the anchor 1 further forward.
    m_AnchorRest = m_WeaknessAnchor->Position() + Vec3(0, chest, m_Model->Radius * scale.z);
    LiftWeakSpots(0);
}

void KSAlien::EnterCaptureBattle()
{
    using namespace KSGlobalDefine;
    Object().Position({0, 0, 0});
    Object().Scale({1, 1, 1});
    KSCoreTools::SetLayer(Object(), LAYER_CAPTURE_BATTLE);
    KSMapsExt::PlayableLocationsService().ReportInteractedPlace(EPlayableLocationsType::Alien, m_Latlng);
    // What stands above is repeated on each call, what follows happens once: a second Start would
    // subscribe to EVTHit again and set the bar back twice per hit. Without a model the flag stays
    // unset, so a later call can still start the fight.
    if (!m_Model || std::exchange(m_HasEntered, true))
        return;

    const double sway = KSGameData.GetData<double>(CaptureGuide::CrosshairKey);
    m_Crosshair->Move(static_cast<float>(sway > 0 ? sway : KSGameConfigDataCenter::GConfig().Crosshair()));
    // Hidden by hand, because the behaviour begins in BIRTH and its first yell therefore raises no
    // status change.
    ShowAim(false);
    KSSimpleBehaviour& behaviour = SimpleBehaviour();
    const double guided = CaptureGuide::Value<double>(SAVEKEY_CAPTURE_GUIDE_ALIEN_ACTION_SPEED).value_or(-1);
    // A guided 0 counts and keeps the alien from attacking; -1 stands for no guided value.
    behaviour.ActionPoint(static_cast<float>(guided >= 0 ? guided : m_UnitData->HitSpeed()));
    behaviour.Tough = CaptureGuide::Value<bool>(SAVEKEY_CAPTURE_GUIDE_ALIEN_TOUGH).value_or(false);
    behaviour.EVTStatusChanged.Add(*this, [this](auto status) { ShowAim(KSSimpleBehaviour::CanFire(status)); });
    behaviour.Start(*this, *m_Model->Object().Get<Animator>());
}

void KSAlien::ShowAim(bool visible)
{
    if (HandleWeakness)
        SetActive(m_WeakSpots, visible);
    if (HandleCrossHair)
        SetActive(m_Crosshair, visible);
}

void KSAlien::LiftWeakSpots(float height)
{
    // Measured from the rest position and not from the current one, so calls don't add up. A
    // height of 0.8 at a scale of 2 lifts the spots by 1.6.
    m_WeaknessAnchor->Position(m_AnchorRest + Vec3(0, height * m_Model->Object().Scale().y, 0));
}

// Taking hits

void KSAlien::RegisterHit(KSWeakness::EType type, KSProjectilFix& projectile) { m_PendingHits[type] = projectile; }

void KSAlien::FixedStep(float)
{
    // Emptied before the hit is settled, so each step starts afresh. The map is sorted by type,
    // and its first entry is the best spot; a second projectile on the same type has replaced the
    // first.
    const auto strikes = std::exchange(m_PendingHits, {});
    if (const auto best = strikes.begin(); best != strikes.end() && best->second)
        best->second->LateExplode(best->first);
}

void KSAlien::Hit(int change, KSWeakness::EType type)
{
    // LateExplode has already shown the deflection. PlayHitClip relies on this return too, as it
    // has no clip for this type.
    if (type == KSWeakness::EType::Deflected)
        return;
    change = CaptureDamage::AtWeakSpot(change, type);
    KSCaptureUI& hud = KSCaptureWorld::UI();
    hud.PopHitFx(type, change);
    // An undead alien keeps 1 HP, so IsAlive stays true and the behaviour goes on.
    const int minimum = CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_ALIEN_UNDEAD) ? 1 : 0;
    m_HPCurrent = std::clamp(m_HPCurrent + change, minimum, m_HPMax);
    hud.AlienHealthBar->UpdateBar(m_HPCurrent, m_HPMax, true);
    PlayHitClip(type);
    HitColor();
    EVTHit(change);
    // Counts the whole change, even beyond the health that was left: a hit of -100 at 60 HP adds
    // -100.
    m_TotalDamgeDone += change;
    KSEventManager::SendEvent(EGameEvent::CAPTURE_ALIEN_LIFE_CHANGED);
}

void KSAlien::PlayHitClip(KSWeakness::EType type)
{
    using namespace KSGlobalDefine;
    constexpr std::string_view ReadyHitClips[] = {ANIMATION_HIT3, ANIMATION_HIT2, ANIMATION_HIT};
    constexpr std::string_view Otherwise[] = {ANIMATION_SPHIT3, ANIMATION_SPHIT2, ANIMATION_SPHIT};
    const KSSimpleBehaviour::EStatus status = SimpleBehaviour().Status();
    // The second set serves JUMP and IDLE, as the other statuses don't get past CanFire below.
    const auto& clips = status == KSSimpleBehaviour::EStatus::READY ? ReadyHitClips : Otherwise;
    if (KSSimpleBehaviour::CanFire(status))
        m_Model->Object().Get<Animator>()->Play(clips[static_cast<int>(type)], 0);
}

// From white to red, then fading.
void KSAlien::HitColor()
{
    const auto redden = [this](float lerp) {
        m_HitLerp = lerp;
        SetOnRenderers(m_Model->Object(), "_ChangeColor", Mix(Color{1, 1, 1, 1}, Color{1, 0, 0, 1}, lerp));
    };
    // Fading also writes m_HitLerp, so that a hit during the fade reddens from the current
    // strength instead of jumping back to white.
    const auto fade = [this](float lerp) { SetOnRenderers(m_Model->Object(), "_Hit", m_HitLerp = lerp); };
    m_HitFlash.Stop();
    redden(m_HitLerp);
    SetOnRenderers(m_Model->Object(), "_Hit", 1.0f);
    // The time shrinks with the way that is left: from 0.25, a duration of 0.08 takes 0.06
    // seconds.
    m_HitFlash = Tween(*this).Value(m_HitLerp, 1.0f, (1 - m_HitLerp) * m_HitForwardDuration, redden, m_HitForwardEase);
    m_HitFlash.OnEnd(
        [this, fade] { m_HitFlash = Tween(*this).Value(1.0f, 0.0f, m_HitBackwardDuration, fade, m_HitBackwardEase); });
}

// Attacking

void KSAlien::ThrowProjectil()
{
    if (!m_Projectil)
        return;
    const KSCaptureWorld& world = *KSCaptureWorld::Instance;
    // The projectile takes its course from the camera's position at this moment and doesn't follow
    // it later.
    SceneObject& object = world.Stage().Spawn(m_Projectil, m_Model->Point(UnitModel::ProjectPoint).WorldPosition());
    object.Get<KSProjectilFix>()->Assign(world.ActiveCamera().Object(), Damage, m_UnitData->HitSkill(),
                                         m_Model->Element);
    // A touch of the alien's own weak spots would otherwise be registered as a hit on itself.
    for (Collider* weakSpot : m_WeakSpots->GetInChildren<Collider>(true))
        object.Get<Collider>()->Ignore(*weakSpot);
}
