#include "shop/confirm/confirm_lure.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/lures.h"
#include "kit/localization.h"
#include "shop/rewards/flying_icon.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIShopConfirmLure, "ShopConfirmLure");

void UIShopConfirmLure::Assign(const ShopOffer& offer)
{
    UIShopConfirm::Assign(offer);
    ShowLure(offer.Packs.Lure.value_or(0), false);
}

void UIShopConfirmLure::ShowOwned(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use)
{
    UIGenericWindow::Show();
    m_Use = std::move(use);
    ShowLure(lure, true);
    const auto* const owned = CoreObjects::LureEntity::Resolve(lureEntity);
    m_UseButton->Interactable(owned && owned->Count() > 0);
}

void UIShopConfirmLure::ShowLure(std::int64_t serial, bool isOwned)
{
    constexpr int FirstRarityText = 1091301;
    const auto nameOf = [](int rarity) { return WLLocalization::Get(FirstRarityText + rarity - 1); };
    const auto* const lure = CoreObjects::Lure::Resolve(serial);
    SetActive(m_BuyButton, lure && !isOwned);
    SetActive(m_UseButton, lure && isOwned);
    if (!lure)
        return Log::Error("UIShopConfirmLure::Assing() no Lure Error!!");
    const GoodsLook look = GoodsLook::Of(lure->ID());
    SetText(m_TitleText, look.Name);
    SetSprite(m_Image, look.Picture);
    SetText(m_Description, WLLocalization::Get(NumberLists::Serial(lure->Description())));
    SetText(m_Duration, Format(WLLocalization::Get(KSGlobalString::TIME_FORMAT5), lure->Duration() / 60));
    SetText(m_TotalAliens, (lure->Interval() > 0 ? lure->Duration() / lure->Interval() : 0) + 1);

    std::string rarities;
    for (const auto& [rarity, rows] : Lures::RowsByRarity(*lure))
        rarities += nameOf(rarity);
    SetText(m_AlienRarity, rarities);
    SetText(m_Guaranteed, nameOf(lure->Rarity()) + ' ' + KSGameTools::AmountText(1));

    const auto subType = static_cast<std::size_t>(lure->SubType());
    for (std::size_t i = 0; i < m_TypeIcons->ChildCount(); ++i)
        m_TypeIcons->Child(i).Active(i == subType || subType >= m_TypeIcons->ChildCount());
}

Routine UIShopConfirmLure::CoUse()
{
    constexpr int ReplaceText = 1002010;
    UIMessage::ButtonClicked answer = UIMessage::BUTTON_1;
    if (DataCenter::Account().LureCurrentExpire() >= DataCenter::Outside.UtcSeconds()) {
        const std::string question = WLLocalization::Get(ReplaceText),
                          yes = WLLocalization::Get(KSGlobalString::CONFIRM),
                          no = WLLocalization::Get(KSGlobalString::CANCEL);
        answer = co_await UIMessage::Instance->WaitClick2(question, yes, no, false);
    }
    Close();
    if (answer == UIMessage::BUTTON_1)
        m_Use();
}

void UIShopConfirmLure::OnNetBuyShopItem(const ShopOffer& offer)
{
    DoFlyingIconVFX(offer.Picture(), eFlyingIconVFX::Lure);
    Close();
}
