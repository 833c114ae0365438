// A card as one player holds it, and the rules of levelling it up and activating its special ability. The screens and
// the server share them.
#pragma once

#include "coreobjects/records/cards.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/player/account.h"

#include <optional>

// A live view: it reads the records on every call and caches nothing.
class HeldCard
{
public:
    HeldCard() = default;
    HeldCard(const CoreObjects::Account& account, std::int64_t card);

    // False when there is no such card; nothing else may be called then.
    explicit operator bool() const { return m_Card != nullptr; }
    bool operator==(const HeldCard&) const = default;

    const CoreObjects::Card& cardData() const { return *m_Card; }
    std::int64_t ID() const { return m_Card->SerialNumber(); }
    CoreObjects::CardEntity* entityData() const; // Null if the player doesn't own it.
    bool obtained() const { return entityData() != nullptr; }
    bool isLimit() const;

    int level() const; // 1 when not owned; a limited card has the player's level.
    int Copies() const;

    // The next level-up step; null for a card that isn't owned, is limited or is at max level.
    const CoreObjects::CardEvolution* Evolution() const;
    bool CanEvolute() const; // There are enough copies to level up; ignores the gold.

    bool HasAbility() const { return m_Card->SpecialAbilityID() != 0; }
    bool IsSPActivated() const;
    std::vector<CoreObjects::Card::Material> AbilityMaterials() const;
    std::optional<int> AbilityCost() const; // In gold; nullopt for a card without a rarity.
    bool CanEvoCard() const;                // It is owned, its ability isn't active yet, and all materials are held.

private:
    const CoreObjects::Account* m_Account = nullptr;
    const CoreObjects::Card* m_Card = nullptr;
};

// Whether the item crafts a limited card that the player owns already. Only such items can be sold.
bool IsSpareFragment(const CoreObjects::Account& account, const CoreObjects::Item& item);
