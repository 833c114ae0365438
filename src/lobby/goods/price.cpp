#include "lobby/goods/price.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "kit/localization.h"
#include "lobby/goods/goods_windows.h"
#include "ui/windows/message_box.h"

#include <limits>

REGISTER_COMPONENT(UIPrice, "Price");
REGISTER_COMPONENT(UIPayButton, "PayButton");

bool Price::AffordOrOffer(IGenericWindowHandler* handler) const
{
    constexpr int NoEnergyText = 1001610, NotEnoughText = 1600008001;
    if (IsAffordable())
        return true;
    if (Currency == Currency::Gold) {
        ShowBuyGoldWindow(static_cast<int>(std::min<std::int64_t>(Amount, std::numeric_limits<int>::max())), handler);
    } else if (Currency == Currency::Stones) {
        ShowBuyStoneWindow();
    } else {
        const int text = Currency == Currency::ActionPoints ? NoEnergyText : NotEnoughText;
        UIMessage::Instance->PopHint(WLLocalization::Get(text), 2);
    }
    return false;
}

void UIPrice::Show(const Price& price)
{
    m_Price = price;
    SetActive(m_Icon, true);
    SetSprite(m_Icon, GoodsLook::Of(price.Currency).Picture);
    SetText(m_Text, KSGameTools::NumberText(price.Amount));
    Tint();
}

void UIPrice::Show(std::string_view text)
{
    m_Price = {};
    SetActive(m_Icon, false);
    SetText(m_Text, text);
    Tint();
}

void UIPrice::Tint()
{
    const bool isAffordable = m_Price.IsAffordable();
    m_Text->Tint(isAffordable ? m_EnoughTint : m_ShortTint);
    if (m_Icon)
        m_Icon->Gray(!isAffordable); // Some players don't tell these colours apart.
}

void UIPrice::OnLateUpdate()
{
    // Action points also regenerate without a message.
    if (m_Records.Changed() || m_Price.Currency == Currency::ActionPoints)
        Tint();
}

void UIPayButton::OnCreate()
{
    Object().Get<Button>()->OnClick.Add(*this, [this] {
        if (m_Price->Shown().AffordOrOffer())
            OnPay();
    });
}

void UIPayButton::Caption(std::string_view caption)
{
    SetText(m_Caption, caption);
    SetActive(m_Caption, !caption.empty());
}
