#include "battle/result/battle_reward.h"

#include "base/format.h"
#include "lobby/goods/goods_look.h"

REGISTER_COMPONENT(UIBattleReward, "BattleReward");
REGISTER_COMPONENT(UIBattleTrohyReward, "BattleTrophyReward");

UIGoodsIcon& UIBattleReward::AddItem()
{
    Object().Active(true);
    return *Instantiate(*m_ItemPrefab, m_RewardLayoutRoot.Get()).Get<UIGoodsIcon>();
}

void UIBattleReward::Add(const CoreID& id, std::int64_t gained)
{
    if (const GoodsLook look = GoodsLook::Of(id); look.Picture)
        AddItem().Show(look.Picture, gained > 0 ? Format("+{0}", gained) : "", look.Rarity, look.Name);
}

void UIBattleTrohyReward::Show(int change)
{
    SetText(m_Text, Format("{0}{1}", change < 0 ? "-" : "+", std::abs(change)));
    if (change < 0)
        m_Text->Tint(m_LossColor);
    Object().Active(true);
}

void UIBattleTrohyReward::ShowIfChanged(int change)
{
    if (change != 0)
        Show(change);
}
