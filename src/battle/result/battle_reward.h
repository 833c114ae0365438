// What the result windows show of a battle's earnings: a row of rewards, and the change of trophies.
#pragma once

#include "engine/core/assets/templates.h"
#include "lobby/goods/goods_icon.h"

// Hidden until it has an item.
class UIBattleReward final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Items", &UIBattleReward::m_RewardLayoutRoot);
        type.Field("Item", &UIBattleReward::m_ItemPrefab);
    }

    UIGoodsIcon& AddItem();
    void Add(const CoreID& id, std::int64_t gained = 0);
    // The amount counts up. The pattern is "+{0}", for example.
    void Add(const Asset<Texture>& picture, std::string_view pattern, std::int64_t amount, int rarity,
             const std::string& name);

private:
    Ref<SceneObject> m_RewardLayoutRoot;
    Asset<Template> m_ItemPrefab;
};

class UIBattleTrohyReward final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Text", &UIBattleTrohyReward::m_Text);
        type.Field("LossColor", &UIBattleTrohyReward::m_LossColor);
    }

    void Show(int change);
    void ShowIfChanged(int change);

private:
    Ref<Label> m_Text;
    Color m_LossColor;
};
