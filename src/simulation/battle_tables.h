// The battle data of the data sheet, compiled and validated once. It is immutable and references no record, so any
// number of battles on any threads can share it.
#pragma once

#include "coreobjects/records/game_config.h"
#include "simulation/byte2.h"
#include "simulation/units/opponent/strategy_book.h"
#include "simulation/units/skills/skill_book.h"
#include "simulation/units/unit_data.h"

#include <map>

struct CardData
{
    std::int64_t Serial = 0;
    KSGlobalEnum::CARD_TYPE Type{};
    KSGlobalEnum::CARD_DEPLOY_RULE DeployRule{};
    KSGlobalEnum::CARD_RACE Race{};
    bool IsCollectible = false;
    int Rarity = 0;
    int MaxLV = 0;
    int Cost = 0;
    int Count = 0;
    FInt32 DeployTime;
    int AISpecialRule = 0;
    std::vector<std::int32_t> CardStrategy;

    const UnitData* Unit = nullptr;   // what it deploys, or
    const SkillData* Skill = nullptr; // what it casts
    std::vector<const SkillData*> SpecialSkills;
    const SkillData* SpecialAbility = nullptr;
    std::int64_t SPCard = 0;

    // For a race card.
    FInt32 FirstCooldown;
    FInt32 Cooldown;
    int MaxCharges = 0;
    int StartCharges = 0;
};

// A BattleField row. Everything is by absolute side, whoever watches.
struct FieldData
{
    // Slots beyond the list are placed in further rows behind it.
    FVector3 Locate(int side, int slot) const;
    FVector3 LocateWin(int side, int slot) const;
    FVector3 Range(int side) const { return RangeAnchor.ForSide(side); }
    FVector3 MagicStart(int side) const { return MagicAnchor.ForSide(side); }

    int Width = 0;
    int Height = 0;
    std::vector<FVector3> River;
    std::array<std::vector<Byte2>, 3> DefenceAreas; // from side 1's point of view
    std::vector<FVector3> LocateAnchors, WinAnchors;
    FVector3 RangeAnchor, MagicAnchor;
    std::array<FVector3, 4> DevilStartPos, FusionLeftTowerPos, FusionRightTowerPos; // by player index
};

struct BattleConfig
{
    struct Crystals
    {
        int Limit = 0;
        int Start = 0;
        FInt32 GenerateTime;
    };
    Crystals Crystals1v1, Crystals2v2;

    double TypeAdvantagePlus = 1;
    FInt32 CriticalCoefficient;
    FInt32 RebuildPathTime;
    FInt32 CanntMoveDistanceSqr;
    int MaxReachRangeTurn = 0;
    FInt32 CollisionUnitPush, CollisionCenterPush, CollisionBoundPush;
    double SpellsValue = 0;
    double DevilGuardsDeployRadius = 0;
};

class BattleTables
{
public:
    static constexpr std::int64_t GuardianCardID = 100440100; // the spell that the server can cast

    // Reads the current record store.
    explicit BattleTables(const CoreObjects::GameConfig& config);
    BattleTables(const BattleTables&) = delete;

    // One line per error, with table and row. An invalid unit is skipped, and so are its cards.
    const std::vector<std::string>& Faults() const { return m_Faults; }

    // Null when there is no such row.
    const UnitData* FindUnit(std::int64_t serial) const;
    const CardData* FindCard(std::int64_t serial) const;
    const FieldData* FindField(std::int64_t stageCenterID) const;
    const CardData* FindRaceCard(KSGlobalEnum::RACE_TYPE race) const;

    const std::map<std::int64_t, CardData>& Cards() const { return m_Cards; }

private:
    std::vector<std::string> m_Faults;
    std::map<std::int64_t, UnitData> m_Units;
    std::map<std::int64_t, CardData> m_Cards;
    std::map<std::int64_t, FieldData> m_Fields;

public:
    const BattleConfig Config;
    const SkillBook Skills;
    const StrategyBook Strategies;
};
