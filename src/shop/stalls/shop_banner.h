// The carousel at the top of the shop: a page for each banner stall that has something on sale, and a dot for each.
#pragma once

#include "engine/ui/controls/toggle.h"
#include "ui/paged_rect.h"

class UIShopMainBanner final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Pages", &UIShopMainBanner::m_Pages);
        type.Field("Content", &UIShopMainBanner::m_Content);
        type.Field("Parked", &UIShopMainBanner::m_Parked);
        type.Field("Dots", &UIShopMainBanner::m_Dots);
    }

    void Assign();                         // Call after the stalls' own Assign().
    void TurnTo(const SceneObject& stall); // Does nothing unless it is one of the pages.

private:
    Ref<PagedRect> m_Pages;
    Ref<SceneObject> m_Content, m_Parked;
    Ref<ToggleGroup> m_Dots;
};
