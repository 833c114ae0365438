/*
 * Converts states and events between their enum values and the names used in data. Each name list
 * is indexed by the enum's value, so one array serves both directions: a state indexes it to get
 * its name, and a parsed name's position is cast back to the enum.
 */
#include "simulation/units/logic/state_id.h"

#include <algorithm>
#include <array>

namespace {

// Must keep the order of StateID. "READY" stands at index 5, the value of StateID::READY; a name
// out of place would silently parse as another state.
constexpr std::array<std::string_view, StateCount> StateNames = {"POP",
                                                                 "GLOBAL",
                                                                 "BIRTH",
                                                                 "SEARCH_MOVE",
                                                                 "MOVE",
                                                                 "READY",
                                                                 "WAITING_ATTACK",
                                                                 "PERFORM_ATTACK",
                                                                 "PERFORM_ATTACK_N2F",
                                                                 "PERFORM_CAST",
                                                                 "RIDE",
                                                                 "RIDE_WAITING_ATTACK",
                                                                 "RIDE_PERFORM_ATTACK",
                                                                 "JUMP",
                                                                 "CAMERA",
                                                                 "PUSH_BACK",
                                                                 "FROZEN",
                                                                 "DEATH",
                                                                 "WIN"};

// Follows CondType in the same way. The spelling differs from the states: the event is "PUSHBACK",
// the state "PUSH_BACK".
constexpr std::array<std::string_view, 9> CondNames = {"INITIAL", "HIT",  "DEATH", "CAST",    "PUSHBACK",
                                                       "FROZEN",  "RIDE", "DRIFT", "CRITICAL"};

template <class Enum> std::optional<Enum> FindName(const auto& names, std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    // An unknown name, or one in another case, gives an empty optional and not a default value.
    return found == names.end() ? std::nullopt : std::optional(static_cast<Enum>(found - names.begin()));
}

} // namespace

// The index is unchecked, so the value must be a real StateID.
std::string_view StateName(StateID state) { return StateNames[static_cast<std::size_t>(state)]; }

std::optional<StateID> ParseStateID(std::string_view name) { return FindName<StateID>(StateNames, name); }

std::optional<CondType> ParseCondType(std::string_view name) { return FindName<CondType>(CondNames, name); }
