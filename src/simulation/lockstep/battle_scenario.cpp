/*
 * Builds a battle from a table row, player by player up to the first empty deck, and fills its
 * open places at random. One generator makes all the draws, so the same row, tables and seed give
 * the same setup only while the order of the draws stays the same.
 */
#include "simulation/lockstep/battle_scenario.h"

#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"

#include <stdexcept>

namespace Scenarios {

namespace {

using CoreObjects::ScriptedCard;

// Collects the collectible unit cards that the deck doesn't hold yet, limited to the rarity of
// `equal` unless that is null, and picks one. Only earlier entries count as held: a card listed
// later in the row can still be drawn. Throws if nothing is left.
std::int64_t DrawCard(const BattleTables& tables, const std::vector<ScriptedCard>& deck, const CardData* equal,
                      KSRandom& random)
{
    std::vector<std::int64_t> candidates;
    for (const auto& [serial, card] : tables.Cards()) {
        if (card.IsCollectible && card.Unit && (!equal || card.Rarity == equal->Rarity) &&
            !std::ranges::count(deck, serial, &ScriptedCard::Card))
            candidates.push_back(serial);
    }
    if (candidates.empty())
        throw std::runtime_error("there are too few cards to draw from");
    return random.NextItem(candidates);
}

} // namespace

const CoreObjects::BattleScenario* Find(std::string_view name)
{
    for (const auto* const scenario : SheetRows<CoreObjects::BattleScenario>()) {
        if (scenario->Name() == name)
            return scenario;
    }
    return nullptr;
}

BattleSetup MakeSetup(const CoreObjects::BattleScenario& scenario, const BattleTables& tables, int seed, Rules rules)
{
    BattleSetup setup;
    setup.Seed = seed;
    // The first draws of neighbouring seeds are alike, so the seeds of a series are hashed first.
    StateHash scattered;
    scattered.Add(seed);
    // The shift leaves 31 bits, so the seed fits an int and is never negative.
    KSRandom random(static_cast<int>(scattered.Value() >> 33));
    const bool isAI = rules == Rules::AI;

    for (int index = 0; !scenario.Deck(index + 1).empty(); ++index) {
        BattleSetup::Player player{static_cast<KSGlobalEnum::RACE_TYPE>(scenario.Race(index + 1)), {}, isAI, !isAI};
        const std::string deck = scenario.Deck(index + 1);
        for (const std::string_view entry : Strings::Split(deck, ' ')) {
            const std::size_t place = player.Deck.size();
            // Every second player is matched to the one before, place by place: the third card
            // drawn for player 1 has the rarity of player 0's third card. Places beyond the other
            // deck are drawn freely.
            const bool hasEqual =
                scenario.EqualRarities() && index % 2 == 1 && place < setup.Players.back().Deck.size();
            const CardData* const equal = hasEqual ? tables.FindCard(setup.Players.back().Deck[place].Card) : nullptr;
            // Braces evaluate from left to right, which fixes the order of the draws: card, level,
            // ability. A listed card skips the first.
            player.Deck.push_back(
                {entry == "?" ? DrawCard(tables, player.Deck, equal, random) : NumberLists::Serial(entry),
                 random.Range(scenario.MinLevel(), scenario.MaxLevel() + 1), random.NextProb(scenario.AbilityProb())});
        }
        setup.Players.push_back(std::move(player));
        // The same limit as for a deal: a deck of four gets no core, a deck of five does.
        if (setup.Players.back().Deck.size() > PlayerBattleCards::MAX_MAIN_CARD && index < 2)
            setup.StartWithCore(index, scenario.Guards(index + 1), scenario.MinLevel());
    }
    return setup;
}

void AddOpponents(BattleRunner& runner, int maxAILevel)
{
    for (int index = 0; index < runner.Battle().PlayerCount(); ++index) {
        if (const auto player = WLBattlePlayerID::FromIndex(index); runner.Controller(player).Cards().IsDealt())
            runner.AddOpponent(player, 0, maxAILevel);
    }
}

} // namespace Scenarios
