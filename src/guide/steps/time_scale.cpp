/*
 * Changes the scale of the game's time and gives the guide machine a function that restores the
 * previous one.
 */
#include "guide/steps/time_scale.h"

#include "engine/core/clock.h"
#include "guide/machine/guide_machine.h"

void Guides::SetGuideTimeScale(float scale)
{
    // This must come before the change, since it reads the scale to return to.
    UIGuideMachine::Instance->Changed("TimeScale", [before = Time::Scale()] { Time::Scale(before); });
    Time::Scale(scale);
}
