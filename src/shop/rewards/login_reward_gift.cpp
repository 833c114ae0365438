#include "shop/rewards/login_reward_gift.h"

#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/cards.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/json_text.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"

REGISTER_COMPONENT(LoginRewardGift, "LoginGift");

void LoginRewardGift::Assign(const CoreObjects::LoginRewardItem* item, int index, bool stamped)
{
    Object().Active(item != nullptr);
    if (!item)
        return;
    ResetStamp(stamped);
    Highlight(false);
    SetText(m_NumberOfDayText, Format(WLLocalization::Get(KSGlobalString::LOGIN_REWARD_NUMDAYS), index + 1));
    ShowOn(*m_Icon, *item);
}

void LoginRewardGift::Stamp()
{
    SetActive(m_Stamp, true);
    m_Stamp->Play("Stamp");
}

void LoginRewardGift::ResetStamp(bool stamped)
{
    SetActive(m_Stamp, stamped);
    m_Stamp->Play("Stamped");
}

void LoginRewardGift::ShowOn(UIGoodsIcon& icon, const CoreObjects::LoginRewardItem& item)
{
    const CoreID id = item.Gift().first;
    GoodsLook look = GoodsLook::Of(id);
    if (!item.Icon().empty())
        look.Picture = KSSpriteManager::GetSprite(item.Icon());
    else if (id.Category == CoreObjects::Card::Category)
        look.Picture = Cast::Figure(id.ID);
    icon.Show(look.Picture, GetCountText(item), look.Rarity, look.Name);
}

std::string LoginRewardGift::GetCountText(const CoreObjects::LoginRewardItem& item)
{
    const auto [id, count] = item.Gift();
    if (item.ChestCount() > 0)
        return item.DisplayType() == CoreObjects::ELoginRewardDisplay::RANDOM_ITEM
                   ? GetChestRangedItemCountString(id.ID)
                   : "";
    return count > 0 ? KSGameTools::AmountText(count) : "";
}

std::string LoginRewardGift::GetChestRangedItemCountString(std::int64_t chest)
{
    const auto* const row = CoreObjects::ChestConfig::Resolve(chest);
    if (!row)
        return {};
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    if (contents.Total > 0) {
        const int minimum = contents.RareProb > 0        ? contents.Rare
                            : contents.EpicProb > 0      ? contents.Epic
                            : contents.LegendaryProb > 0 ? contents.Legendary
                                                         : contents.Total;
        return KSGameTools::AmountText(minimum, contents.Total);
    }
    if (const auto chips = KSChestConfigDataCenter::GetChestChipNumRange(chest); chips && contents.ChipNumMax > 0)
        return KSGameTools::AmountText(chips->Min, chips->Max);
    if (contents.ResourceMin > 0 || contents.ResourceMax > 0)
        return KSGameTools::AmountText(contents.ResourceMin, contents.ResourceMax);
    if (const auto sizes = JsonText(row->MaterialNum()).Members(); !sizes.empty())
        return KSGameTools::AmountText(sizes[0].second[0].Int(), sizes[0].second[1].Int());
    return contents.StoneProb > 0 ? KSGameTools::AmountText(contents.StoneMin, contents.StoneMax) : "";
}
