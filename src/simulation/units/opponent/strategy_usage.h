// A usage is one action of a strategy: select, play, turn or hide a card, or send an emote. Once chosen it selects its
// card, hesitates for a moment as a player would, and then acts.
#pragma once

#include "simulation/units/opponent/strategy_book.h"

// By the column Type of a strategy's slot. An unknown type plays a card.
const UsageKind& FindUsageKind(int type);

class WLStrategyUsage
{
public:
    WLStrategyUsage(const UsageData& data, const OpponentContext& opponent);

    // Whether it could act now. A scored usage whose row has the priority -1 takes its best score as that.
    bool CheckUsage();
    int Priority() const { return m_Priority; }
    int Weight() const { return m_Data->Weight; }

    void FirstDo(); // when it is chosen
    bool Update();  // in each frame after that; true when it has acted

private:
    bool CollectCards();
    void SelectTargetCard();
    void CalculateScore();
    void Select();

    const UsageData* m_Data;
    const OpponentContext* m_Opponent;
    int m_Priority;
    int m_WaitFrames = 0;

    // Cards are named by their slots.
    std::vector<int> m_TargetCards;
    std::optional<int> m_TargetCard;
    std::optional<int> m_SentSelection; // A selection takes a turn to be confirmed.
    std::optional<FVector3> m_ScoredPos;
};
