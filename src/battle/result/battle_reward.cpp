#include "battle/result/battle_reward.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "engine/animation/tween.h"
#include "lobby/goods/goods_look.h"

#include <cmath>
#include <functional>

REGISTER_COMPONENT(UIBattleReward, "BattleReward");
REGISTER_COMPONENT(UIBattleTrohyReward, "BattleTrophyReward");

namespace {

// Passes each amount from 0 to the final one.
void CountUpTo(Component& owner, std::int64_t amount, const std::function<void(std::int64_t)>& show)
{
    constexpr float CountSeconds = 0.7f;
    show(0);
    Tween(owner).Value(
        0.0f, 1.0f, CountSeconds,
        [show, amount](float part) { show(std::llround(static_cast<double>(amount) * part)); }, Ease::OutQuad);
}

} // namespace

UIGoodsIcon& UIBattleReward::AddItem()
{
    Object().Active(true);
    return *Instantiate(*m_ItemPrefab, m_RewardLayoutRoot.Get()).Get<UIGoodsIcon>();
}

void UIBattleReward::Add(const CoreID& id, std::int64_t gained)
{
    const GoodsLook look = GoodsLook::Of(id);
    if (!look.Picture)
        return;
    if (gained > 0)
        Add(look.Picture, "+{0}", gained, look.Rarity, look.Name);
    else
        AddItem().Show(look.Picture, "", look.Rarity, look.Name);
}

void UIBattleReward::Add(const Asset<Texture>& picture, std::string_view pattern, std::int64_t amount, int rarity,
                         const std::string& name)
{
    UIGoodsIcon& item = AddItem();
    CountUpTo(item, amount, [&item, picture, pattern = std::string(pattern), rarity, name](std::int64_t counted) {
        item.Show(picture, Format(pattern, KSGameTools::NumberText(counted)), rarity, name);
    });
}

void UIBattleTrohyReward::Show(int change)
{
    Object().Active(true);
    if (change < 0)
        m_Text->Tint(m_LossColor);
    CountUpTo(*this, std::abs(change), [this, sign = change < 0 ? "-" : "+"](std::int64_t amount) {
        SetText(m_Text, sign + KSGameTools::NumberText(amount));
    });
}

void UIBattleTrohyReward::ShowIfChanged(int change)
{
    if (change != 0)
        Show(change);
}
