#include "shop/rewards/reward.h"

#include "app/content/cast.h"
#include "app/tools/chest_texts.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/global_enum.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/animation/tween.h"
#include "engine/ui/layout/grid.h"
#include "lobby/goods/goods_look.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIReward, "RewardCell");

namespace {

using RewardKind = UIReward::ChestType;

struct RewardList
{
    std::int64_t Chest;
    std::vector<UIReward::Data> Rewards = {};

    void Add(RewardKind kind, const CoreID& id, std::int64_t amount, const CoreID& entity = {})
    {
        if (amount > 0)
            Rewards.push_back({Chest, kind, id, entity, amount});
    }

    template <class Lines> void AddRows(RewardKind kind, const std::string& category, const Lines& lines)
    {
        for (const WLClient::Reward& line : lines)
            Add(kind, {category, line.ID}, line.Count);
    }

    template <class Entity>
    void AddHeld(RewardKind kind, const std::string& category, const std::vector<WLClient::Reward>& lines)
    {
        for (const WLClient::Reward& line : lines)
            if (const Entity* const held = Entity::Resolve(line.ID))
                Add(kind, {category, held->Template()}, line.Count, held->ID());
    }
};

} // namespace

bool UIReward::Data::IsCurrency() const
{
    return ResourceType == ChestType::RESOURCE || ResourceType == ChestType::STONE || ResourceType == ChestType::AP;
}

bool UIReward::Data::IsZodiacChip() const
{
    return ResourceType == ChestType::SCRAP && ChestID > 0 && KSGameTools::IsZodiacChip(ChestID);
}

int UIReward::Data::Rarity() const
{
    using enum KSGlobalEnum::CARD_RARITY;
    return IsZodiacChip() ? static_cast<int>(CONSTELLATION_LEGENDARY) : GoodsLook::Of(ID).Rarity;
}

std::string UIReward::Data::Amount() const
{
    return IsCurrency() ? "+" + KSGameTools::NumberText(Num) : KSGameTools::AmountText(Num);
}

std::vector<UIReward::Data> UIReward::ListOf(const WLClient::SOpenChestResult& result)
{
    RewardList list{result.ChestID};
    list.Add(ChestType::RESOURCE, Currency::Gold, result.Resource);
    list.Add(ChestType::STONE, Currency::Stones, result.Stone);
    list.Add(ChestType::AP, Currency::ActionPoints, result.AP);
    list.AddHeld<CoreObjects::ItemEntity>(ChestType::SCRAP, "Item", result.ChipInfo);
    list.AddHeld<CoreObjects::ItemEntity>(ChestType::MATERIAL, "Item", result.MaterialInfo);
    list.AddHeld<CoreObjects::CardEntity>(ChestType::CARD, "Card", result.CardInfo);
    return list.Rewards;
}

std::vector<UIReward::Data> UIReward::ListOf(const WLClient::KSFortuneWheelResult& result)
{
    RewardList list{result.ChestID};
    list.Add(ChestType::RESOURCE, Currency::Gold, result.Resource);
    list.Add(ChestType::STONE, Currency::Stones, result.Stone);
    list.AddRows(ChestType::SCRAP, "Item", result.ChipInfo);
    list.AddRows(ChestType::MATERIAL, "Item", result.MaterialInfo);
    list.AddRows(ChestType::CARD, "Card", result.CardInfo);
    return list.Rewards;
}

void UIReward::ShowAll(SceneObject& root, const Template& cell, const std::vector<Data>& rewards)
{
    const std::vector<UIReward*> cells = ShowChildren<UIReward>(root, cell, rewards.size());
    // A few rewards are shown larger, more of them smaller.
    if (Grid* const grid = root.Get<Grid>())
        grid->Columns = cells.size() <= 4 ? 2 : cells.size() <= 9 ? 3 : 4;
    root.Scale(Vec3(cells.size() <= 4 ? 1.45f : cells.size() <= 6 ? 1.3f : cells.size() <= 12 ? 1.05f : 0.8f));
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->Assign(rewards[i]);
        cells[i]->Object().Scale(Vec3(0));
        Tween(*cells[i]).Scale(1, 0.3f, Ease::OutBack).Delay(0.15f + 0.06f * static_cast<float>(i));
    }
}

void UIReward::Assign(const Data& data)
{
    constexpr int Legendary = static_cast<int>(KSGlobalEnum::CARD_RARITY::LENGENDARY);
    const bool isCard = data.ResourceType == ChestType::CARD;
    const GoodsLook look = GoodsLook::Of(data.ID);
    m_Icon->Show(isCard ? Cast::Figure(data.ID.ID) : look.Picture, data.Amount(), data.Rarity(), look.Name);
    SetActive(m_ChipEffect, data.IsZodiacChip());
    SetActive(m_LegendaryEffect, isCard && look.Rarity >= Legendary);
}
