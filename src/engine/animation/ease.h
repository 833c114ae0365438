// How a movement speeds up and slows down between its start and its end.
#pragma once

#include "engine/core/codec.h"

enum class Ease
{
    Smooth, // Gentle at both ends. Between key frames it flows through them without a stop.
    Linear,
    Hold, // Stays at the start and jumps at the end.
    // clang-format off
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack, // Beyond its goal, and back to it.
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce
    // clang-format on
};

EnumNames Names(Ease);

// The way that is done after this fraction of the time: from 0 at 0 to 1 at 1.
float Eased(Ease ease, float fraction);

// The fraction of its way where a movement stands after so many rounds: each begins anew or, with ping-pong, every
// second one goes back.
float FractionOf(double rounds, bool pingPong);
