// The enumerations by which tables and battles classify cards and units.
#pragma once

#include <type_traits>

namespace KSGlobalEnum {

// A player's race.
enum class RACE_TYPE
{
    HUMAN = 0,
    DEVIL = 1,
    FUSION = 2,
    MAX = 3
};

// The race of a card or unit, numbered differently. ORC goes with every race.
enum class CARD_RACE
{
    ORC = 0,
    HUMAN = 1,
    DEVIL = 2,
    FUSION = 3,
    MAX = 4
};

enum class CARD_RARITY
{
    NONE = 0,
    COMMON = 1,
    RARE = 2,
    EPIC = 3,
    LENGENDARY = 4,
    CONSTELLATION_LEGENDARY = 5
};

enum class CARD_TYPE
{
    CORE = 0,
    BUILDING = 1,
    ARMY = 2,
    RACE_SKILL = 3,
    COMMON_SKILL = 4,
    MAX = 5
};

// Where a card may be played.
enum class CARD_DEPLOY_RULE
{
    FULL_FEILD = 0,
    NORMAL = 1,
    DEVIL_ARMY = 2,
    CARD = 3,
    MAX = 4
};

enum class SPECIAL_ABILITY_TYPE
{
    PASSIVE = 0,
    INITIATIVE = 1,
    SPECIAL_INITIATIVE = 2
};

enum class UNIT_TYPE
{
    CORE = 0,
    BUILDING = 1,
    ARMY = 2,
    EMPTY = 99,
    MAX = 100
};

enum class UNIT_MOVE_TYPE
{
    GROUND = 0,
    FLY = 1,
    UNDER_GROUND = 2,
    MAX = 3
};

// What a unit or skill hits.
enum class UNIT_ATTACK
{
    GROUND = 0,
    FLY_GROUND = 1,
    MAX = 2
};

// What a unit targets.
enum class UNIT_TARGET
{
    ALL = 0,
    CORE = 1,
    CORE_MAIN = 2,
    CORE_BUILD = 3,
    MAX = 4
};

// A unit's role, by which the AI chooses its cards.
enum class UNIT_CHARACTERISTIC
{
    SP_UNIT = 0,
    SINGLE_ATTACKER = 1,
    SINGLE_TANK = 2,
    MULTI_UNIT = 3,
    AREA_ATTACKER = 4,
    MAX = 5
};

// How heavy a unit is when units push each other.
enum class COLLIDE_LAYER
{
    NONE = 0,
    FEATHER = 1,
    LIGHT = 2,
    MIDDLE = 3,
    HEAVY = 4,
    VERY_HEAVY = 5,
    SPUER_HEAVY = 6,
    MAX = 7
};

// The type advantage of one kind of alien over another.
enum class ETypeAdvantageResult
{
    Disadvantage = -1,
    None = 0,
    Advantage = 1
};

constexpr bool IsCardForRace(RACE_TYPE race, CARD_RACE cardRace)
{
    return cardRace == CARD_RACE::ORC ||
           (race < RACE_TYPE::MAX && static_cast<int>(cardRace) == static_cast<int>(race) + 1);
}

// Records store these as plain ints: unit->FlyUnit() == KSGlobalEnum::UNIT_MOVE_TYPE::FLY.
template <class Enum>
requires std::is_enum_v<Enum>
constexpr bool operator==(int number, Enum member) { return number == static_cast<int>(member); }

} // namespace KSGlobalEnum
