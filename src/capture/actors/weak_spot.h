// A weak-spot marker in front of the alien, on an object with a collider tagged "MWeakness". The markers are nested, so
// a shot strikes several: KSAlien picks the best.
#pragma once

#include "engine/core/component.h"

class KSWeakness final : public Component
{
public:
    enum class EType // The best first.
    {
        Critical,
        Good,
        Bad,
        Deflected
    };
    friend EnumNames Names(EType) { return {"Critical", "Good", "Bad", "Deflected"}; }

    static void Describe(auto& type) { type.Field("Type", &KSWeakness::WeaknessType); }

    EType WeaknessType = EType::Bad;
};
