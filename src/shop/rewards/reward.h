// Rewards: the chest reveal, login gifts, the fortune wheel, seasons and gift codes. This file has one reward and its
// cell (template shop/rewards/cell).
#pragma once

#include "lobby/goods/goods_icon.h"
#include "net/client/goods/open_chest.h"
#include "net/protocol/messages/rewards.h"

class UIReward final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UIReward::m_Icon);
        type.Field("ChipEffect", &UIReward::m_ChipEffect);
        type.Field("LegendaryEffect", &UIReward::m_LegendaryEffect);
    }

    enum class ChestType
    {
        RESOURCE,
        STONE,
        SCRAP,
        MATERIAL,
        CARD,
        AP
    };

    struct Data
    {
        std::int64_t ChestID = 0;
        ChestType ResourceType = ChestType::RESOURCE;
        CoreID ID;     // The row of the Resources, Item or Card.
        CoreID Entity; // The player's entity of an item or card; only from a chest.
        std::int64_t Num = 0;

        bool IsCurrency() const;
        bool IsZodiacChip() const;
        int Rarity() const;         // CARD_RARITY
        std::string Amount() const; // "+120", "x3"
    };

    // In display order. Entries with an unknown entity are skipped.
    static std::vector<Data> ListOf(const WLClient::SOpenChestResult& result);
    static std::vector<Data> ListOf(const WLClient::KSFortuneWheelResult& result);

    // Fills the root with a cell for each, and has them pop up one after the other.
    static void ShowAll(SceneObject& root, const Template& cell, const std::vector<Data>& rewards);

    void Assign(const Data& data);

private:
    Ref<UIGoodsIcon> m_Icon;
    Ref<SceneObject> m_ChipEffect, m_LegendaryEffect;
};
