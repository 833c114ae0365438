// The context shared by the parts of the AI opponent, and their unit selection.
#pragma once

#include "simulation/cards/card_controller.h"
#include "simulation/units/scopes/unit_search.h"

struct OpponentContext
{
    const BattleSimulation& Battle;
    CardController& Controller;
    KSRandom& Random; // its own, so that the AI doesn't advance the battle's sequence

    WLBattlePlayerID PlayerID() const { return Controller.PlayerID(); }
    int OwnerSide() const { return PlayerID().Side; }
    int EnemySide() const { return OwnerSide() ^ 1; }

    const UnitList& Cores(int side) const { return Battle.Units.OfType(side, KSGlobalEnum::UNIT_TYPE::CORE); }

    // Which of the field's three areas is closed to it now.
    int DefenceArea() const { return std::min(Battle.Goal(OwnerSide()), 2); }
    // Whether the unit is where the AI may play a card of that rule.
    bool CheckTargetInDelopyRule(const KSWardlineAI& unit, KSGlobalEnum::CARD_DEPLOY_RULE rule) const;

    // Call it before a sort, so that ties don't always go the same way.
    void RandomizeTies(UnitList& units) const;
    const KSWardlineAI* NearestCore(int side, FVector3 point) const; // null when the side has none
};

// A players code of the strategy tables.
struct TargetPlayers
{
    explicit TargetPlayers(int code) : IsEnemy(code != 0 && code != 3), WholeSide(code != 0 && code != 1) {}

    // The AI's own player, or the first one of the other side.
    WLBattlePlayerID First(const OpponentContext& opponent) const;
    // With its partner, if the whole side is meant.
    PlayerList All(const OpponentContext& opponent) const;

    bool IsEnemy;
    bool WholeSide;
};

// The columns that say which units a condition or a position rule looks at.
struct UnitCollection
{
    enum Kind
    {
        ByUnit = 0, // Value: the Unit; 0: any
        ByBuff = 1, // Value: the Buff
        Cores = 2   // Value: 0 all, 1 the phantoms
    };

    TargetPlayers Players;
    int Type = ByUnit;
    int Value = 0;
    KSGlobalEnum::CARD_DEPLOY_RULE Area = KSGlobalEnum::CARD_DEPLOY_RULE::FULL_FEILD; // not for cores

    UnitList DoCollection(const OpponentContext& opponent) const;
};
