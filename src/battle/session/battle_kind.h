// The kinds of battle, and the one table that gives each its HUD, controls, report and way out.
#pragma once

#include <string>
#include <string_view>

enum class BattleKind
{
    Practice, // Against the AI, without rewards.
    Mission,  // A campaign stage or a mission on the map.
    PVP,      // Against another player's deck, played by the AI.
    Training,
    Live,
    Watched,
    Replay
};

// Auto and speed are remembered for the next battle of the same kind. Campaign battles use the plain key.
std::string SettingOf(std::string_view key, BattleKind kind);

struct BattleKindRules
{
    enum class TurnSource
    {
        Local,
        Server,
        Record
    };
    enum class ReportTo
    {
        Nobody,
        MissionResolve,
        PVPResult,
        BattleServer // It settles the match by itself; the result is in WLBattleData.
    };
    enum class LeaveMode
    {
        AskAndForfeit,
        Immediate,
        Refused
    };

    static const BattleKindRules& Of(BattleKind kind);

    TurnSource Turns;
    std::string_view HUD; // A template in resource/battle.
    bool IsPlayed;        // Skills, targets, cards, the auto switch and emotes. Otherwise the view can be switched.
    bool CanSpeedUp;
    bool CanCheer;
    ReportTo Report;
    LeaveMode Leaving;
};
