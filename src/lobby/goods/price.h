// A price that turns red while the player can't afford it (template lobby/goods/price), and the button that pays it or
// offers what is missing (lobby/goods/pay-button).
//
//   m_Buy->Show({Currency::Gold, 500});        PayButton: { OnPay: Window.Buy }
#pragma once

#include "engine/ui/image.h"
#include "lobby/goods/goods_look.h"
#include "net/client/record_watch.h"
#include "ui/windows/generic_window.h"

struct Price
{
    CoreID Currency = {}; // Or an item.
    std::int64_t Amount = 0;

    bool IsAffordable() const { return CountHeld(Currency) >= Amount; }

    // When it isn't affordable: opens the dialog for gold or stones, and shows a hint for anything else.
    bool AffordOrOffer(IGenericWindowHandler* handler = nullptr) const;
};

class UIPrice final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UIPrice::m_Icon);
        type.Field("Text", &UIPrice::m_Text);
        type.Field("EnoughTint", &UIPrice::m_EnoughTint);
        type.Field("ShortTint", &UIPrice::m_ShortTint);
    }

    void Show(const Price& price);
    void Show(std::string_view text); // Without a currency: "Free", "$0.99". It counts as affordable.
    const Price& Shown() const { return m_Price; }

    void OnLateUpdate() override;

private:
    void Tint();

    Ref<Image> m_Icon;
    Ref<Label> m_Text;
    Color m_EnoughTint, m_ShortTint;
    Price m_Price;
    RecordWatch m_Records;
};

// Needs a Button on the same object.
class UIPayButton final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Price", &UIPayButton::m_Price);
        type.Field("Caption", &UIPayButton::m_Caption);
        type.Field("OnPay", &UIPayButton::OnPay);
    }

    void Show(const Price& price) { m_Price->Show(price); }
    void Show(std::string_view text) { m_Price->Show(text); }
    void Caption(std::string_view caption); // Above the price; empty: none.
    void Interactable(bool interactable) { Object().Get<Button>()->Interactable(interactable); }

    Event<> OnPay; // Raised on a tap, if the player can afford the price.

    void OnCreate() override;

private:
    Ref<UIPrice> m_Price;
    Ref<Label> m_Caption;
};
