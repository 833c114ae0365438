// The tables StrategySetting, StrategyCondition and StrategyPosition, compiled once for any number of battles.
#pragma once

#include "simulation/fvector3.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

struct DeckCard;
struct OpponentContext;
struct UsageKind;

struct WLStrategyCond
{
    std::function<bool(const OpponentContext&)> CheckCondition = {}; // empty: it never holds

    // Its cooldown in seconds: at the start, and after each use of its strategy.
    FInt32 FirstCD = {};
    FInt32 RestoreCD = {};
};

// Where a card is to be played; nullopt: nowhere. `scored` is the best position that a scored usage found.
using WLStrategyPos =
    std::function<std::optional<FVector3>(const OpponentContext&, const DeckCard&, std::optional<FVector3> scored)>;

// One action of a strategy.
struct UsageData
{
    const UsageKind* Kind = nullptr;
    int CardID = 0; // a card code, a Card's serial, or an emote
    int Priority = 0;
    int Weight = 0;
    WLStrategyPos Position;
};

struct StrategyData
{
    int AILevel = 0;
    int SelfRace = 0; // 0: any; otherwise RACE_TYPE + 1
    int EnemyRace = 0;
    int MaxPriority = 0;
    std::vector<WLStrategyCond> Conditions;
    std::vector<UsageData> Usages; // the highest priority first
};

class StrategyBook
{
public:
    // Compiles the rows of the current record store. An invalid row adds a line to `faults` and is skipped.
    explicit StrategyBook(std::vector<std::string>& faults);

    const StrategyData* FindStrategy(std::int64_t serial) const; // null when there is no such row

private:
    std::map<std::int64_t, StrategyData> m_Strategies;
};
