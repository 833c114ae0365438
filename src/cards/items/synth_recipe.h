// The synthesis planner: which lower materials the player has to combine, tier by tier, to get all that a card's
// special ability needs.
#pragma once

#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "net/protocol/messages/cards.h"

class SynthRecipe
{
public:
    struct Item
    {
        std::int64_t AssetID = 0;
        int PreHave = 0;        // Held when the plan was made.
        int PostHave = 0;       // Left after the steps and the ability.
        int RecipeRequired = 0; // Consumed by steps.
        int RecipeAdded = 0;    // Produced by steps.
    };
    using Operation = SynthEvent::SynthOperator; // Its indexes are those of Items().

    // False when it can't be done: a base material is short, the items form a cycle, or a number overflows.
    bool Assign(const CoreObjects::Card& card);

    const std::vector<Item>& Items() const { return m_Items; }
    const std::vector<Operation>& Operations() const { return m_OpList; } // One for each ingredient.
    int Cost() const { return m_RecipeCost; }

    std::vector<Item> GetChain(const Operation& step) const; // From its ingredient upwards.
    bool Validate() const;                                   // Whether the inventory still matches the plan.
    SynthEvent ToEvent() const;

private:
    bool AddRequirement(std::int64_t serial, std::int64_t count, std::vector<std::int64_t> products);
    int IndexOf(std::int64_t serial); // Adds the item if it is new.
    void AddStep(Operation step);

    std::vector<Item> m_Items;
    std::vector<Operation> m_OpList;
    int m_RecipeCost = 0;
};
