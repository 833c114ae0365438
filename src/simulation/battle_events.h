// The events that the simulation emits for the view. Nothing reads them back: a battle runs the same with and without a
// consumer. Persistent state (positions, HP, gauges, buffs, hands, crystals) is read from the battle; events are
// one-off occurrences.
#pragma once

#include "net/protocol/battle_player_id.h"
#include "simulation/fvector3.h"

#include <string_view>

class KSWardlineAI;

// The kinds of floating combat text.
enum class ETextType
{
    None = -1, // HP drained by a limited lifetime shows only on the bar.
    Damage = 0,
    Recover = 1,
    Dot = 2,
    Debuff = 3,
    Critical = 4,
    Shield = 5
};

struct BattleEvent
{
    enum class Kind
    {
        // Unit events.
        UnitCreated,
        StateEntered,  // Value: the StateID. Name: the clip to play; empty if there is none or the unit is frozen
        PlayClip,      // Name: a hit clip to play once, before the state's clip resumes
        PlayEffect,    // Name: an effect of its state table; Value: 1 if it lasts until StopEffect
        StopEffect,    // Name
        Damaged,       // Value: HP lost, by Other if any. Text
        Hit,           // flash and beat; forced damage has none. Other: the attacker, if any. Value: 1 if critical
        Healed,        // Value: HP gained. Text. Serial: the id of a text to show with it, or 0
        UnitDied,      // it starts to fade
        UnitHidden,    // its bars are removed
        UnitDestroyed, // its model is removed
        ForcedMove,    // it runs to Position; Value: 1 at the start, 0 at the end

        // The turns of the command set.
        TurnStarted,        // Unit is the CommandWait now
        CommandTaken,       // Value: the SKILL_TRIGGER. Other: the target. Serial: the Skill
        Jump,               // to Other, or back without one, between the marks of the JUMP state's clip
        ActionHit,          // Value: the hit's index, from 1
        SkillCameraStarted, // Serial: the Skill. See KSWLAIManager::UnitsHiddenBy()
        SkillCameraEnded,
        TurnEnded, // also when it is interrupted: the camera and the unit return then, too

        // Player events.
        CardPlayed,     // Value: the slot. Serial: the Card. Position: the centre of the cell
        CardSelected,   // Value: the slot
        CardTurned,     // Value: the slot
        CardAmbushed,   // Value: the hand slot that it left. Serial: the Card
        ShowDeployHint, // Value: the slot. Position
        HideDeployHint, // Value: the slot
        Emote,          // Value: index and class
        AutoChanged,    // Value: 1 on

        Goal,    // Value: the side that scored. Unit: the one that died
        Decided, // Value: the side that has won
        Finished,

        // Skill and projectile events. Unit: the caster; null for a card of the Player.
        SkillCast,          // Serial: the Skill. Position: where it is aimed
        ProjectileLaunched, // Serial: the Projectile. Value: its ID. Other: its target, if any. Position
        ProjectileArrived,  // the same. It is shown as long as it is in SkillRuntime::Projectiles()
        CostGained,         // Player: whose crystals changed. Value: by how many. Position

        // Buff events of a Unit. Serial: the Buff. Other: its caster. Text: the kind of its floating text.
        BuffStarted,
        BuffReset,
        BuffAccumulated,
        BuffEnded,
        BuffRefused,    // Serial: the id of the hint that says why
        ShieldAbsorbed, // Value: the damage. Serial: the id of a text to show with it
    };

    Kind Type;
    const KSWardlineAI* Unit = nullptr; // Units' addresses are stable for the battle's lifetime.
    const KSWardlineAI* Other = nullptr;
    WLBattlePlayerID Player{};
    std::int64_t Serial = 0;
    int Value = 0;
    ETextType Text = ETextType::Damage;
    FVector3 Position{};
    std::string_view Name{}; // points into the BattleTables
};
