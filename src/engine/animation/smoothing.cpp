#include "engine/animation/smoothing.h"

#include <algorithm>

// Critically damped, from Game Programming Gems 4; the polynomial approximates an exponential.
float SmoothDamp(float value, float goal, float& speed, float smoothTime, float seconds)
{
    const float omega = 2 / std::max(smoothTime, 0.0001f);
    const float x = omega * seconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = value - goal;
    const float step = (speed + omega * change) * seconds;
    const float next = goal + (change + step) * decay;
    if ((goal - value) * (next - goal) > 0) { // Prevents overshoot.
        speed = 0;
        return goal;
    }
    speed = (speed - omega * step) * decay;
    return next;
}
