// The AI opponent plays one player's hand by the strategies that the cards of its deck name. It is outside the
// simulation: it only reads the battle, draws from a generator of its own, and sends the action words that a player
// would.
#pragma once

#include "simulation/units/opponent/opponent_context.h"
#include "simulation/units/opponent/strategy_usage.h"

#include <span>

class WLNPCAI
{
public:
    // Idle frames between two evaluations of its strategies.
    static constexpr int StrategyCheckingInterval = 32;

    // It uses the strategies whose AILevel lies between the two levels. `deckStrategy` names further ones.
    WLNPCAI(const BattleSimulation& battle, CardController& controller, int minLevel, int maxLevel, int seed,
            std::span<const std::int32_t> deckStrategy = {});
    WLNPCAI(const WLNPCAI&) = delete;

    // The deck of an AI player, without the cards that don't exist. Each has its own level or, with `competitionRules`,
    // the fixed one of its rarity.
    static std::vector<CoreObjects::ScriptedCard> BuildBattleDataCards(KSGlobalEnum::RACE_TYPE race,
                                                                       std::span<const CoreObjects::ScriptedCard> cards,
                                                                       bool competitionRules = false);

    // Once per frame.
    void Work();

    // For designers: logs which skill each spell of its deck is scored by.
    void OutputDebugLog() const;

private:
    struct WLStrategy
    {
        struct Condition
        {
            FInt32 CDLeft;
            bool ConditionFlag = false; // the result of its last check
        };

        const StrategyData* Data;
        std::vector<Condition> Conditions;
        std::vector<WLStrategyUsage> Usages;

        bool CheckStrategy(const OpponentContext& opponent);
        void Update();
        void Reset();
    };

    struct Choice
    {
        WLStrategy* Strategy;
        WLStrategyUsage* Usage;
    };

    void AddStrategy(std::int32_t serial, int minLevel, int maxLevel);
    std::optional<Choice> DoCheckStrategy();

    KSRandom m_Random;
    OpponentContext m_Context;
    std::vector<WLStrategy> m_Strategies; // the highest MaxPriority first
    std::vector<Choice> m_ChooseList;
    std::optional<Choice> m_Running;
    int m_IdleFrames = 0;
};
