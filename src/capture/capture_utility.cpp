#include "capture/capture_utility.h"

#include "base/format.h"
#include "base/log.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/capture_world.h"
#include "engine/core/clock.h"
#include "engine/core/vectors.h"
#include "engine/physics/physics.h"

#include <algorithm>
#include <limits>

namespace CaptureUtility {

static KSAlien& Target() { return *KSCaptureWorld::Instance->Target(); }
static KSWeapon& Gun() { return *KSCaptureWorld::Instance->Gun(); }
static Vec3 Aim() { return Target().Crosshair().Object().WorldPosition(); }

bool IsCaptureCameraAvailable() { return KSCaptureWorld::Instance && KSCaptureWorld::Instance->Gun(); }
bool IsCaptureTargetAvailable() { return KSCaptureWorld::Instance && KSCaptureWorld::Instance->Target(); }
bool IsTargetInScreen() { return IsCaptureTargetAvailable() && KSCaptureWorld::Instance->IsInView(Aim()); }

int GetAttackWeaknessType()
{
    if (!IsCaptureTargetAvailable())
        return WeaknessTypeNone;
    const Vec3 eye = KSCaptureWorld::Instance->ActiveCamera().Object().WorldPosition();
    std::optional<KSWeakness::EType> best;
    for (const KSWeakness* marker : Target().Object().GetInChildren<KSWeakness>()) {
        const Volume volume = marker->Object().Get<Collider>()->WorldVolume();
        if (volume.Sweep(eye, Normalized(Aim() - eye), std::numeric_limits<float>::max()))
            best = std::min(best.value_or(marker->WeaknessType), marker->WeaknessType);
    }
    return best ? static_cast<int>(*best) : WeaknessTypeNone;
}

bool CatchCrosshairOn(KSWeakness::EType type)
{
    constexpr int StepsFromEdge = 2;
    if (!IsCaptureTargetAvailable() || !Gun().IsReady())
        return false;
    KSCrosshair& crosshair = Target().Crosshair();
    float ago = Time::Delta() + StepsFromEdge * Physics::StepTime;
    crosshair.GoBack(ago);
    for (int stepsOnIt = 0;;) {
        stepsOnIt = GetAttackWeaknessType() == static_cast<int>(type) ? stepsOnIt + 1 : 0;
        if (stepsOnIt > StepsFromEdge || ago <= 0)
            return stepsOnIt > StepsFromEdge;
        const float step = std::min(ago, Physics::StepTime);
        crosshair.GoBack(-step);
        ago -= step;
    }
}

KSSimpleBehaviour::EStatus GetCurrentStatus() { return Target().SimpleBehaviour().Status(); }
int GetAgentFiredCount() { return Gun().FiredCount(); }

void ChangeAlienCrossHair(float move) { Target().Crosshair().Move(move); }
void ChangeAlienDamage(int damage) { Target().Damage = damage; }
void ChangeAlienActionSpeed(float seconds) { Target().SimpleBehaviour().ActionPoint(seconds); }
void ChangeAgentDamage(int damage) { KSCaptureWorld::Instance->Avatar().Damage = damage; }
void SetHandleAlienWeakness(bool handle) { Target().HandleWeakness = handle; }
void SetHandleAlienCrossHair(bool handle) { Target().HandleCrossHair = handle; }
void SetWeaponAttackable() { Gun().SetAttackableForcibly(); }
void FillUpWeaponAmmo() { Gun().FillUpAmmo(); }

void PrintCaptureInfo()
{
    Log::Error(Format("Alien cross hair = {0}, Damage = {1}, action Speed = {2}", Target().Crosshair().Move(),
                      Target().Damage, Target().SimpleBehaviour().ActionPoint()));
    Log::Error(Format("Agent Damage = {0}", KSCaptureWorld::Instance->Avatar().Damage));
}

} // namespace CaptureUtility
