#include "datacenters/cards/held_card.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/items.h"

#include <algorithm>
#include <map>

HeldCard::HeldCard(const CoreObjects::Account& account, std::int64_t card)
    : m_Account(&account), m_Card(card > 0 ? CoreObjects::Card::Resolve(card) : nullptr)
{
}

CoreObjects::CardEntity* HeldCard::entityData() const
{
    for (const CoreID& id : m_Account->CardBackpack()) {
        if (auto* const entity = ResolveID<CoreObjects::CardEntity>(id); entity && entity->Template() == ID())
            return entity;
    }
    return nullptr;
}

bool HeldCard::isLimit() const { return KSLimitDataCenter::IsLimit(m_Card->ID()); }

int HeldCard::level() const
{
    const CoreObjects::CardEntity* const entity = entityData();
    return !entity ? 1 : isLimit() ? m_Account->Level() : entity->Lv();
}

int HeldCard::Copies() const
{
    const CoreObjects::CardEntity* const entity = entityData();
    return entity ? entity->Count() : 0;
}

const CoreObjects::CardEvolution* HeldCard::Evolution() const
{
    const CoreObjects::CardEntity* const entity = entityData();
    return entity && !isLimit() && entity->Lv() < m_Card->MaxLV() ? m_Card->EvolutionFrom(entity->Lv()) : nullptr;
}

bool HeldCard::CanEvolute() const
{
    const CoreObjects::CardEvolution* const step = Evolution();
    return step && Copies() >= step->Number();
}

bool HeldCard::IsSPActivated() const
{
    const CoreObjects::CardEntity* const entity = entityData();
    return entity && entity->IsSPActivated();
}

std::vector<CoreObjects::Card::Material> HeldCard::AbilityMaterials() const
{
    auto materials = m_Card->Materials();
    std::erase_if(materials, [](const auto& material) { return material.Item.ID == 0; });
    return materials;
}

std::optional<int> HeldCard::AbilityCost() const
{
    const CoreObjects::GameConfig& config = KSGameConfigDataCenter::GConfig();
    if (m_Card->Rarity() < 1)
        return std::nullopt;
    if (isLimit())
        return config.SpecialAbilityCostZodiac();
    const std::string list = config.SpecialAbilityCostBase();
    const auto costs = Strings::Split(list, ',');
    // A rarity beyond the list costs as much as the last one.
    const std::size_t index = std::min<std::size_t>(m_Card->Rarity(), costs.size());
    return index == 0 ? 0 : Numbers::ParseInt32(costs[index - 1]).value_or(0);
}

bool HeldCard::CanEvoCard() const
{
    if (!obtained() || !HasAbility() || IsSPActivated())
        return false;
    std::map<std::int64_t, std::int64_t> needed; // A material may be listed twice.
    return std::ranges::all_of(AbilityMaterials(), [&](const auto& material) {
        return KSItemDataCenter::CountHeld(*m_Account, material.Item.ID) >=
               (needed[material.Item.ID] += material.Number);
    });
}

bool IsSpareFragment(const CoreObjects::Account& account, const CoreObjects::Item& item)
{
    const CoreID target = CoreID::FromCombined(item.SynthesisTarget());
    const HeldCard card(account, target.Category == CoreObjects::Card::Category ? target.ID : 0);
    return card && card.isLimit() && card.obtained();
}
