/*
 * Adds up weighted terms for battle time, closeness of the score, damage to the side's weakest
 * core and legendary cards.
 */
#include "simulation/brilliant_score.h"

#include "simulation/battle_simulation.h"

double BrilliantScore(const BattleSimulation& battle, int side, const CoreObjects::GameConfig& config)
{
    const int lead = battle.Goal(side) - battle.Goal(side ^ 1);
    if (lead <= 0)
        return 0;
    // A lead of 1 gives 5 - 0.01 = 4.99, a lead of 2 gives 3.79 and 3 gives 0.59; from 4 on the
    // term is negative, at -4.61.
    const float fromClosest = static_cast<float>(lead) - 0.9f;
    double score = config.BrilliantTimeCoeff() * battle.AccGameTime().ToDouble() +
                   config.BrilliantScoreDiffCoeff() * (5 - fromClosest * fromClosest);

    const UnitList& cores = battle.Units.OfType(side, KSGlobalEnum::UNIT_TYPE::CORE);
    const auto weakest = std::ranges::min_element(cores, {}, [](const KSWardlineAI* core) { return core->HP.Current; });
    if (weakest != cores.end() && (*weakest)->HP.Maxmal > 0)
        score +=
            config.BrilliantHpDiffCoeff() * (1 - static_cast<double>((*weakest)->HP.Current) / (*weakest)->HP.Maxmal);

    // The decks of both sides count, but the bonus is added once, however many legendary cards
    // there are.
    for (int index = 0; index < battle.PlayerCount(); ++index) {
        for (const DeckCard& card : battle.Cards.GetPlayerCards(WLBattlePlayerID::FromIndex(index)).DeckCards) {
            if (card.Data->Rarity == static_cast<int>(KSGlobalEnum::CARD_RARITY::LENGENDARY))
                return score + config.BrilliantLegendCardCoeff();
        }
    }
    return score;
}
