#include "cards/items/synth_recipe.h"

#include "base/format.h"
#include "base/log.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"

#include <limits>

// False, with the total unchanged, if the sum overflows.
static bool AddWithinRange(int& total, std::int64_t amount)
{
    if (amount < 0 || amount > std::numeric_limits<int>::max() - total)
        return false;
    total += static_cast<int>(amount);
    return true;
}

bool SynthRecipe::Assign(const CoreObjects::Card& card)
{
    *this = {};
    return std::ranges::all_of(card.Materials(), [this](const auto& material) {
        return AddRequirement(material.Item.ID, material.Number, {});
    });
}

int SynthRecipe::IndexOf(std::int64_t serial)
{
    const auto index = std::ranges::find(m_Items, serial, &Item::AssetID) - m_Items.begin();
    if (index == std::ssize(m_Items)) {
        const int held = KSItemDataCenter::CountHeld(DataCenter::Account(), serial);
        m_Items.push_back({serial, held, held});
    }
    return static_cast<int>(index);
}

// `products` are the items that depend on this one, from the card's own material down.
bool SynthRecipe::AddRequirement(std::int64_t serial, std::int64_t count, std::vector<std::int64_t> products)
{
    if (serial == 0 || std::ranges::count(products, serial) > 0)
        return false;
    const int index = IndexOf(serial);
    if (!products.empty() && !AddWithinRange(m_Items[index].RecipeRequired, count))
        return false;
    const std::int64_t missing = count - m_Items[index].PostHave;
    m_Items[index].PostHave = static_cast<int>(std::max<std::int64_t>(-missing, 0));
    if (missing <= 0)
        return true;

    const KSItemDataCenter::CItemConfig* const config = KSItemDataCenter::GetConfig(serial);
    if (!config)
        Log::Error(Format("Item:{0} could not found in database", serial));
    const CoreObjects::Item* const source = config ? config->SynthesizeFromObject : nullptr;
    if (!source || source->SynthesisCount() <= 0)
        return false;
    products.push_back(serial);
    if (!AddRequirement(source->SerialNumber(), missing * source->SynthesisCount(), std::move(products)) ||
        !AddWithinRange(m_RecipeCost, missing * source->SynthesisCost()) ||
        !AddWithinRange(m_Items[index].RecipeAdded, missing))
        return false;
    AddStep({IndexOf(source->SerialNumber()), index, static_cast<int>(missing)});
    return true;
}

void SynthRecipe::AddStep(Operation step)
{
    const auto same = std::ranges::find(m_OpList, step.IndexOfSource, &Operation::IndexOfSource);
    if (same == m_OpList.end())
        m_OpList.push_back(step);
    else
        same->NumTarget += step.NumTarget;
}

std::vector<SynthRecipe::Item> SynthRecipe::GetChain(const Operation& step) const
{
    std::vector<Item> chain;
    auto item = m_Items.begin() + step.IndexOfSource;
    while (item != m_Items.end() && std::ranges::count(chain, item->AssetID, &Item::AssetID) == 0) {
        chain.push_back(*item);
        const auto* const record = CoreObjects::Item::Resolve(item->AssetID);
        const CoreID target = record ? CoreID::FromCombined(record->SynthesisTarget()) : CoreID();
        if (target.Category != CoreObjects::Item::Category)
            break;
        item = std::ranges::find(m_Items, target.ID, &Item::AssetID);
    }
    return chain;
}

bool SynthRecipe::Validate() const
{
    return std::ranges::all_of(m_Items, [](const Item& item) {
        return KSItemDataCenter::CountHeld(DataCenter::Account(), item.AssetID) == item.PreHave;
    });
}

SynthEvent SynthRecipe::ToEvent() const
{
    SynthEvent event{{}, m_OpList};
    for (const Item& item : m_Items) {
        const CoreObjects::ItemEntity* const held = KSItemDataCenter::GetHoldItem(DataCenter::Account(), item.AssetID);
        event.EntityIDs.push_back(held ? held->ID() : CoreID());
    }
    return event;
}
