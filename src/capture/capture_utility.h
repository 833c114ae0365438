// How tutorial steps read and change a running fight. Only the Is… queries and GetAttackWeaknessType() may be called
// without one.
#pragma once

#include "capture/actors/alien_behaviour.h"
#include "capture/actors/weak_spot.h"

namespace CaptureUtility {

constexpr int WeaknessTypeNone = -100;

bool IsCaptureCameraAvailable();
bool IsCaptureTargetAvailable();
bool IsTargetInScreen();

int GetAttackWeaknessType(); // The best KSWeakness::EType under the crosshair.
// Whether a shot would have hit such a spot at any time since the last frame, which may take longer than the
// crosshair's way across. The crosshair goes back there.
bool CatchCrosshairOn(KSWeakness::EType type);
KSSimpleBehaviour::EStatus GetCurrentStatus();
int GetAgentFiredCount();

void ChangeAlienCrossHair(float move);
void ChangeAlienDamage(int damage);
void ChangeAlienActionSpeed(float seconds);
void ChangeAgentDamage(int damage);
void SetHandleAlienWeakness(bool handle);
void SetHandleAlienCrossHair(bool handle);
void SetWeaponAttackable();
void FillUpWeaponAmmo();
void PrintCaptureInfo();

} // namespace CaptureUtility
