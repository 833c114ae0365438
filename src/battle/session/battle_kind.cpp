/*
 * Holds no state: one function derives the name under which a setting is kept, the other looks up
 * a kind's row in a constant table.
 */
#include "battle/session/battle_kind.h"

#include "base/format.h"

#include <cstddef>

std::string SettingOf(std::string_view key, BattleKind kind)
{
    // Live has the value 4, so "auto" becomes "auto:4". Reordering the enumerators would swap the
    // remembered settings between kinds.
    return kind == BattleKind::Mission ? std::string(key) : Format("{0}:{1}", key, static_cast<int>(kind));
}

// The kind's value is the row index, so the rows must follow the order of the enumerators, and a
// new kind needs its row at the same position.
const BattleKindRules& BattleKindRules::Of(BattleKind kind)
{
    using enum TurnSource;
    using enum ReportTo;
    using enum LeaveMode;
    // clang-format off
    static constexpr BattleKindRules rules[] = {
        //             turns   HUD                  played speed  cheer  report          way out
        /* Practice */ {Local,  "BATTLE_HUD",        true,  true,  false, Nobody,         AskAndForfeit},
        /* Mission  */ {Local,  "BATTLE_HUD",        true,  true,  false, MissionResolve, AskAndForfeit},
        /* PVP      */ {Local,  "BATTLE_HUD",        true,  true,  false, PVPResult,      AskAndForfeit},
        /* Training */ {Local,  "BATTLE_HUD",        true,  true,  false, Nobody,         AskAndForfeit},
        /* Live     */ {Server, "BATTLE_HUD",        true,  false, false, BattleServer,   Refused},
        /* Watched  */ {Server, "BATTLE_HUD_WATCH",  false, false, true,  Nobody,         Immediate},
        /* Replay   */ {Record, "BATTLE_HUD_REVIEW", false, true,  false, Nobody,         Immediate},
    };
    // clang-format on
    return rules[static_cast<std::size_t>(kind)];
}
