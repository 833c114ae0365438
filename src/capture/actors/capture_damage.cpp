/*
 * Works out damage from the type matchup, seen from the weapon, and then from the weak spot.
 * Fractions are cut off at each step.
 */
#include "capture/actors/capture_damage.h"

#include "capture/capture_guide.h"
#include "datacenters/cards/type_advantage.h"
#include "datacenters/game_config.h"

namespace CaptureDamage {

using KSGameConfigDataCenter::GConfig;

using enum KSGlobalEnum::ETypeAdvantageResult;

static auto Matchup(const CoreObjects::Card& weapon, const CoreObjects::Card& alien)
{
    return KSGameTools::GetTypeAdvantage(weapon.SubType(), alien.SubType());
}

static int WithAdvantage(int damage) { return static_cast<int>(GConfig().TypeAdvantagePlus() * damage); }

int ToAlien(const CoreObjects::Card& weapon, const CoreObjects::Card& alien, int damage, int alienHPMax)
{
    // The advantage takes the place of the health bonus and isn't added to it.
    if (Matchup(weapon, alien) == Advantage)
        return WithAdvantage(damage);
    if (CaptureGuide::Value<bool>(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_DISABLE_CAPTURE_HP_COEFFICIENT).value_or(false))
        return damage;
    constexpr float Percent = 0.01f; // Slightly less than a hundredth: a whole bonus is rounded down as well.
    // With a coefficient of 5, an alien of 1050 HP adds 52.5, so 100 becomes 152.
    return static_cast<int>(damage + GConfig().CaptureHPCoefficient() * Percent * alienHPMax);
}

int ToAgent(const CoreObjects::Card& weapon, const CoreObjects::Card& alien, int damage)
{
    // The weapon's disadvantage is the alien's advantage, hence the same factor.
    return Matchup(weapon, alien) == Disadvantage ? WithAdvantage(damage) : damage;
}

int AtWeakSpot(int amount, KSWeakness::EType type)
{
    using enum KSWeakness::EType;
    // Division rounds towards zero for either sign: -105 on Good gives -52, and -9 on a weaker
    // spot gives 0.
    return type == Critical ? amount : type == Good ? amount / 2 : type == Deflected ? 0 : amount / 10;
}

} // namespace CaptureDamage
