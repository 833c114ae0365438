// Action words as a confused or malicious client might send them.
#pragma once

#include "simulation/battle_simulation.h"

// Random 32 bits are rarely valid, so most of these are near-valid.
inline KSLSAction RandomWord(const BattleSimulation& battle, KSRandom& random)
{
    using enum KSLSAction::Type;
    // Each call below contains at most one draw. C++ leaves the order of evaluating arguments
    // open, so two draws in one call could change the sequence between compilers.
    const auto player = WLBattlePlayerID::FromIndex(random.Next(battle.PlayerCount()));
    const int slot = random.Next(6);
    // Goes up to 19 and 31, a little past a field of 18 x 30 cells, so some positions are outside.
    const int x = random.Next(20), y = random.Next(32);
    const DeckCard* const card = battle.Cards.GetPlayerCards(player).GetCardWithIndex(slot);
    const KSWardlineAI* const waiting = battle.Units.CommandWait();
    switch (random.Next(8)) {
    case 0:
        return KSLSAction::CreateFocusTarget(player, random.Next(battle.Units.Count()));
    case 1:
        return KSLSAction::CreateAuto(player, random.Next(2));
    case 2:
    case 3:
        // With nobody waiting, the word names unit 0, which may not be in its turn.
        return KSLSAction::CreateCommand(player, waiting ? waiting->SID : 0, random.Next(2) ? 6 : 13);
    case 4:
        if (card)
            return KSLSAction::CreateAt(player,
                                        slot == 4          ? RaceCast
                                        : card->Data->Unit ? CardDeploy
                                                           : CardCast,
                                        x, y, card->Position, slot);
        // An empty slot gives a raw random word instead.
        [[fallthrough]];
    default:
        return {static_cast<std::uint32_t>(random.Range(INT32_MIN, INT32_MAX))};
    }
}
