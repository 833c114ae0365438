// Stalls that sell nothing of their own: each slot shows an offer of another stall, and forwards taps to it. The device
// remembers what a slot showed last, to draw that as sold out while its source has nothing.
#pragma once

#include "shop/stalls/stall.h"

class UIShopSlotStall : public UIShopStall
{
public:
    struct Slot
    {
        static void Describe(auto& type)
        {
            type.Field("Source", &Slot::eShopType);
            type.Field("Index", &Slot::BuyItemIndex);
            type.Field("Default", &Slot::DefaultItem);
        }
        EShopType eShopType = EShopType::All;
        int BuyItemIndex = 0;
        int DefaultItem = 0; // The ShopItem to show while nothing is remembered.
    };

    static void Describe(auto& type)
    {
        UIShopStall::Describe(type);
        type.Field("Slots", &UIShopSlotStall::m_Slots);
    }

    bool ShowsOffersOf(EShopType type) const { return std::ranges::count(m_Slots, type, &Slot::eShopType) > 0; }
    void OnGUIClickItem(std::size_t index) override;

protected:
    UIShopSlotStall(int countdownText, std::string_view rememberedKey);

private:
    void ReadOffers() override;
    ShopOffer OfferOf(const Slot& slot) const;

    std::vector<Slot> m_Slots;
    std::string_view m_RememberedKey; // A settings key, with the source's type as {0}.
};

struct UIShopStallCombination final : UIShopSlotStall
{
    UIShopStallCombination();
};

struct UIShopStallLures final : UIShopSlotStall
{
    static void Describe(auto& type)
    {
        UIShopSlotStall::Describe(type);
        type.Method("ShowLureInformation", &UIShopStallLures::ShowLureInformation);
    }
    UIShopStallLures();
    void ShowLureInformation();
};
