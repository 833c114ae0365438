// The states that a unit can be in, and the events that its global state reacts to.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

enum class StateID : std::uint8_t
{
    POP,    // where every unit starts
    GLOBAL, // runs in every frame besides the current state
    BIRTH,
    SEARCH_MOVE, // in the command set: the gauge fills
    MOVE,
    READY,
    WAITING_ATTACK, // in the command set: queued, or choosing
    PERFORM_ATTACK,
    PERFORM_ATTACK_N2F, // in the command set: the special skill
    PERFORM_CAST,
    RIDE,
    RIDE_WAITING_ATTACK,
    RIDE_PERFORM_ATTACK,
    JUMP,
    CAMERA,
    PUSH_BACK,
    FROZEN,
    DEATH,
    WIN
};
constexpr std::size_t StateCount = static_cast<std::size_t>(StateID::WIN) + 1;

enum class CondType
{
    INITIAL = 0,
    HIT = 1, // with the serial of the attacker's Unit; unless it is critical, once more with 0
    DEATH = 2,
    CAST = 3, // with the serial of the Skill
    PUSHBACK = 4,
    FROZEN = 5,
    RIDE = 6,
    DRIFT = 7,
    CRITICAL = 8
};

std::string_view StateName(StateID state);
std::optional<StateID> ParseStateID(std::string_view name);
std::optional<CondType> ParseCondType(std::string_view name);
