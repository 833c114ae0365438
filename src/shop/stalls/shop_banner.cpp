#include "shop/stalls/shop_banner.h"

#include "shop/stalls/stall_kinds.h"

REGISTER_COMPONENT(UIShopMainBanner, "ShopMainBanner");

void UIShopMainBanner::Assign()
{
    std::vector<UIShopStallBanner*> onSale;
    for (UIShopStallBanner* const banner : Object().GetInChildren<UIShopStallBanner>(true)) {
        banner->Object().Parent(m_Parked.Get());
        if (banner->Config() && banner->Object().Active())
            onSale.push_back(banner);
    }
    std::ranges::stable_sort(onSale, {}, [](const UIShopStall* banner) { return banner->Config()->Order(); });
    for (UIShopStallBanner* const banner : onSale)
        banner->Object().Parent(m_Content.Get());

    Object().Active(!onSale.empty());
    for (std::size_t i = 0; i < m_Dots->Object().ChildCount(); ++i)
        m_Dots->Object().Child(i).Active(i < onSale.size());
    m_Pages->Show(0);
    m_Pages->PlacePages();
    m_Dots->Select(0);
}

void UIShopMainBanner::TurnTo(const SceneObject& stall)
{
    if (stall.Parent() == m_Content.Get())
        m_Pages->Show(static_cast<int>(stall.SiblingIndex()));
}
