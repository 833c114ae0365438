// Easing functions.
#pragma once

#include "engine/core/reflection/codec.h"

enum class Ease
{
    Smooth, // Smoothstep; between keyframes, a spline through them.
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
    InBack, OutBack, InOutBack, // Overshoots and comes back.
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce
    // clang-format on
};

EnumNames Names(Ease);

// Maps linear progress from 0 to 1 to eased progress.
float Eased(Ease ease, float fraction);

// The progress from 0 to 1 after that many loops; with ping-pong every second loop runs backwards.
float FractionOf(double rounds, bool pingPong);
