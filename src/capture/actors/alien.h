// The alien as the target of an encounter: its health, weak spots and crosshair, the hits it takes and what it throws.
// The template is capture/alien. On the map an alien is a MapAlien.
#pragma once

#include "capture/actors/alien_behaviour.h"
#include "capture/actors/crosshair.h"
#include "capture/actors/weak_spot.h"
#include "coreobjects/records/battle/units.h"
#include "coreobjects/records/cards.h"
#include "engine/animation/tween.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/physics/collider.h"
#include "geo/lat_lng.h"
#include "ui/unit_model.h"

#include <map>

class KSProjectilFix;

class KSAlien final : public Component, public OnFixedStep
{
public:
    // A sound that plays only sometimes.
    struct Call
    {
        static void Describe(auto& type)
        {
            type.Field("Sound", &Call::Clip);
            type.Field("Chance", &Call::Percent);
        }
        void Trigger() const;

        Asset<Sound> Clip;
        int Percent = 100;
    };

    static void Describe(auto& type)
    {
        type.Field("Projectile", &KSAlien::m_Projectil);
        type.Field("WeaknessAnchor", &KSAlien::m_WeaknessAnchor);
        type.Field("WeakSpots", &KSAlien::m_WeakSpots);
        type.Field("Crosshair", &KSAlien::m_Crosshair);
        type.Field("JumpSound", &KSAlien::JumpSound);
        type.Field("YellSound", &KSAlien::YellSound);
        type.Field("HitForwardDuration", &KSAlien::m_HitForwardDuration);
        type.Field("HitForwardEase", &KSAlien::m_HitForwardEase);
        type.Field("HitBackwardDuration", &KSAlien::m_HitBackwardDuration);
        type.Field("HitBackwardEase", &KSAlien::m_HitBackwardEase);
    }

    // Instantiates the card's model. Does nothing for a card without a unit.
    void Assign(const CoreObjects::Card& card, int level, LatLng position);
    // Starts the behaviour. Called again when AR mode ends.
    void EnterCaptureBattle();

    const CoreObjects::Card& CardData() const { return *m_CardData; }
    const CoreObjects::Unit& UnitData() const { return *m_UnitData; }
    KSCrosshair& Crosshair() const { return *m_Crosshair; }
    KSSimpleBehaviour& SimpleBehaviour() const { return *Object().Get<KSSimpleBehaviour>(); }

    int HPMax() const { return m_HPMax; }
    void HPMax(int maximum) { m_HPMax = m_HPCurrent = std::max(maximum, 1); } // Also refills its HP.
    int HPCurrent() const { return m_HPCurrent; }
    bool IsAlive() const { return m_HPCurrent > 0; }
    int TotalDamgeDone() const { return m_TotalDamgeDone; } // Sum of the changes, so negative.

    // A projectile has touched a weak spot. Of all that do in one physics step, the one on the best spot hits.
    void RegisterHit(KSWeakness::EType type, KSProjectilFix& projectile);
    void Hit(int change, KSWeakness::EType type); // Negative for damage.

    void LiftWeakSpots(float height); // They move with the body when it jumps.

    int Damage = 0;
    bool HandleWeakness = true, HandleCrossHair = true; // False: status changes don't affect their visibility.
    Call JumpSound, YellSound;
    Event<int> EVTHit; // The change of health.

    void OnCreate() override;
    void FixedStep(float seconds) override;

private:
    void ShowAim(bool visible);
    void PlayHitClip(KSWeakness::EType type);
    void HitColor();
    void ThrowProjectil();

    Asset<Template> m_Projectil;
    Ref<SceneObject> m_WeaknessAnchor, m_WeakSpots;
    Ref<KSCrosshair> m_Crosshair;
    float m_HitForwardDuration = 0.08f, m_HitBackwardDuration = 0.25f;
    Ease m_HitForwardEase = Ease::OutQuad, m_HitBackwardEase = Ease::InQuad;

    const CoreObjects::Card* m_CardData = nullptr;
    const CoreObjects::Unit* m_UnitData = nullptr;
    LatLng m_Latlng;
    Ref<UnitModel> m_Model;
    Vec3 m_AnchorRest{0, 0, 0};
    int m_HPMax = 1, m_HPCurrent = 1, m_TotalDamgeDone = 0;
    std::map<KSWeakness::EType, Ref<KSProjectilFix>> m_PendingHits;
    Tweening m_HitFlash;
    float m_HitLerp = 0;
    bool m_HasEntered = false;
};
