// How tutorial steps read and change a running fight. Only the Is… queries and GetAttackWeaknessType() may be called
// without one.
#pragma once

#include "capture/actors/alien_behaviour.h"

namespace CaptureUtility {

constexpr int WeaknessTypeNone = -100;

bool IsCaptureCameraAvailable();
bool IsCaptureTargetAvailable();
bool IsTargetInScreen();

int GetAttackWeaknessType(); // The best KSWeakness::EType under the crosshair.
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
