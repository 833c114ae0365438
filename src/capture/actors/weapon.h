// The agent's gun: rate of fire, ammunition and recoil. The template is capture/gun; the weapon card's model goes into
// it.
#pragma once

#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/core/event.h"
#include "ui/unit_model.h"

class KSPreInstantiateEffect;

class KSWeapon final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Model", &KSWeapon::m_WeaponModel);
        type.Field("Projectile", &KSWeapon::m_Projectile);
        type.Field("FireSound", &KSWeapon::m_FireSound);
        type.Field("LimitsRate", &KSWeapon::m_LimitsRate);
        type.Field("ShotsPerRound", &KSWeapon::m_ShotPerRound);
        type.Field("ReloadTime", &KSWeapon::m_ReloadTime);
        type.Field("ReloadAutomatically", &KSWeapon::m_ReloadAutomatically);
        type.Field("MuzzleScale", &KSWeapon::m_MuzzleScale);
        type.Field("KickBack", &KSWeapon::m_RecoilKickBack);
        type.Field("KickAngle", &KSWeapon::m_RecoilRotation);
        type.Field("RecoveryRate", &KSWeapon::m_RecoilRecoveryRate);
    }

    SceneObject& Model() const { return *m_WeaponModel; } // The parent of the card's model; it takes the recoil.
    void Mount(KSPreInstantiateEffect& cache);            // Call once the card's model is loaded.

    void Assign(); // Readies it for the encounter's target.
    void Reload(); // The ammunition is the player's action points.

    void Fire(); // Does nothing while the rate of fire or the alien's status forbids it.
    bool IsReady() const;
    void SetAttackableForcibly() { m_FireTimer = m_ActualROF; }
    void FillUpAmmo();

    int CurrentCapacity() const { return m_CurrentCapacity; }
    int CurrentAmmo() const { return m_CurrentAmmo; }
    int Ammo() const { return m_Ammo; } // Spent in this encounter.
    int FiredCount() const { return m_FiredCount; }

    Event<int, int> EventShoot; // Ammunition left and capacity, after each shot and refill.

    void OnUpdate() override;

private:
    void Launch();
    void Recoil();

    Ref<SceneObject> m_WeaponModel;
    Asset<Template> m_Projectile;
    Asset<Sound> m_FireSound;
    bool m_LimitsRate = true; // Whether it is limited to the tuning's rate of fire.
    int m_ShotPerRound = 1;
    float m_ReloadTime = 2;
    bool m_ReloadAutomatically = false;
    float m_MuzzleScale = 1;
    Vec2 m_RecoilKickBack{0.1f, 0.3f}, m_RecoilRotation{0.1f, 0.25f}; // Min and max; metres, degrees.
    float m_RecoilRecoveryRate = 10;

    Ref<SceneObject> m_Muzzle;
    Element m_Element = Element::Plasma;
    float m_ActualROF = 0; // Seconds between shots.
    float m_FireTimer = 0; // Since the last one; negative while it reloads.
    int m_CurrentCapacity = 0, m_CurrentAmmo = 0, m_Ammo = 0, m_FiredCount = 0;
};
