/*
 * Turns a call to Fire into projectiles, recoil, effects and spent ammunition. Mount has to come
 * first, since it finds the muzzle and the element, and Assign then sets the firing interval and
 * loads the gun. One timer, advanced in OnUpdate, covers both the interval and the reload, and
 * IsReady holds fire until it has run far enough.
 */
#include "capture/actors/weapon.h"

#include "app/content/cast.h"
#include "capture/actors/alien.h"
#include "capture/actors/projectile.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "capture/testers/my_debugger.h"
#include "datacenters/action_points.h"
#include "datacenters/data_center.h"
#include "kit/chance.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(KSWeapon, "CaptureWeapon");

void KSWeapon::Mount(KSPreInstantiateEffect& cache)
{
    const auto models = m_WeaponModel->GetInChildren<UnitModel>(true);
    m_Muzzle = models.empty() ? Object() : models.front()->Point(UnitModel::ProjectPoint);
    if (!models.empty())
        m_Element = models.front()->Element;
    constexpr int InFlight = 3;
    // The element has to be settled by now, because it selects both effects.
    for (const Asset<Template>& spawned : {m_Projectile, Cast::MuzzleEffect(m_Element), Cast::HitEffect(m_Element)})
        cache.Add({spawned, InFlight});
}

void KSWeapon::Assign()
{
    // The rate becomes an interval: 4 shots per second give 0.25 seconds. Without the limit the
    // interval is 0.01 seconds, less than a frame at 60 frames per second.
    m_ActualROF = m_LimitsRate ? 1 / MYDebugger::Save().RateOfFire : 0.01f;
    m_FiredCount = 0;
    Reload();
}

void KSWeapon::Reload()
{
    const CoreObjects::Account& account = DataCenter::Account();
    const int total = KSCaptureWorld::Instance->Avatar().AmmonTotal;
    m_CurrentCapacity = std::max(total, account.MaximumActionPoint());
    // With a total of 30 and a maximum of 20 action points, capacity and ammunition are both 30.
    // With a total of 10, the capacity is 20 and the ammunition is the account's points at this
    // moment.
    m_CurrentAmmo = total > account.MaximumActionPoint() ? total : ActionPoints::At(account, Time::UtcSeconds());
    // Starting below zero adds the reload to the interval: 2 seconds of reload and 0.25 between
    // shots block firing for 2.25 seconds.
    m_FireTimer = -m_ReloadTime;
}

void KSWeapon::FillUpAmmo()
{
    m_CurrentAmmo += m_CurrentCapacity;
    EventShoot(m_CurrentAmmo, m_CurrentCapacity);
}

bool KSWeapon::IsReady() const
{
    const Ref<KSAlien>& target = KSCaptureWorld::Instance->Target();
    // The null test must stay ahead of the calls on the target. Fire relies on it too, as it uses
    // the target unchecked once this returns true.
    return m_FireTimer >= m_ActualROF && target && target->Running() && target->IsAlive() &&
           KSSimpleBehaviour::CanFire(target->SimpleBehaviour().Status());
}

void KSWeapon::Fire()
{
    constexpr int KeepInSightText = 1000230;
    if (!IsReady())
        return;
    const KSCaptureWorld& world = *KSCaptureWorld::Instance;
    if (world.IsInView(world.Target()->Crosshair().Object().WorldPosition()))
        Launch();
    else
        UIMessage::Instance->PopHint(WLLocalization::Get(KeepInSightText), 2);
}

void KSWeapon::Launch()
{
    // Reset before the ammunition check, so a try with an empty gun also has to wait out the
    // interval.
    m_FireTimer = 0;
    if (m_CurrentAmmo <= 0)
        return;
    ++m_FiredCount;

    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    const Vec3 muzzle = m_Muzzle->WorldPosition();
    const Quat direction = m_Muzzle->WorldRotation();
    for (int shot = 0; shot < m_ShotPerRound && m_Projectile; ++shot) {
        SceneObject& projectile = world.Stage().Spawn(m_Projectile, muzzle, direction);
        projectile.Get<KSProjectilFix>()->Assign(world.Target()->Crosshair().Object(), world.Avatar().Damage,
                                                 world.Avatar().UnitData->HitSkill(), m_Element);
        world.IgnoreCollision(*projectile.Get<Collider>());
    }
    if (!m_Projectile)
        Log::Info("Projectile to be instantiated is null.  Make sure to set the Projectile field in the inspector.");
    Recoil();
    world.Stage().PlayEffect(Cast::MuzzleEffect(m_Element), muzzle, direction, m_MuzzleScale);

    if (!CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_INFINITY_AGENT_AMMO)) {
        // A round costs one unit however many projectiles it spawns.
        --m_CurrentAmmo;
        ++m_Ammo;
    }
    EventShoot(m_CurrentAmmo, m_CurrentCapacity);
    AudioManager::PlaySound(m_FireSound);
}

void KSWeapon::Recoil()
{
    SceneObject& model = *m_WeaponModel;
    const float kick = Chance::Between(m_RecoilKickBack.x, m_RecoilKickBack.y);
    // Pushes the model back along its own forward axis. The kicks of quick shots add up until
    // OnUpdate has eased them away.
    model.Position(model.Position() - model.Rotation() * Vec3(0, 0, kick));
    model.Rotation(model.Rotation() * FromEuler({-Chance::Between(m_RecoilRotation.x, m_RecoilRotation.y), 0, 0}));
}

void KSWeapon::OnUpdate()
{
    m_FireTimer += Time::Delta();
    if (m_ReloadAutomatically && m_CurrentAmmo < 1)
        Reload();
    // The exponential makes recovery independent of the frame rate: at a rate of 10, a frame of
    // 0.02 seconds removes about 18% of the offset, the same as two frames of 0.01.
    const float recovered = 1 - std::exp(-m_RecoilRecoveryRate * Time::Delta());
    m_WeaponModel->Position(m_WeaponModel->Position() * (1 - recovered));
    m_WeaponModel->Rotation(glm::slerp(m_WeaponModel->Rotation(), Quat(1, 0, 0, 0), recovered));
}
