// The bar at the bottom of the lobby, with a button for each page.
#pragma once

#include "engine/ui/controls/toggle.h"
#include "ui/paged_rect.h"

class UILobbyPageSelectionPanel final : public Component
{
public:
    struct PageToggle
    {
        static void Describe(auto& type)
        {
            type.Field("Toggle", &PageToggle::Button);
            type.Field("Page", &PageToggle::Page);
        }
        Ref<Toggle> Button;
        Ref<RectTransform> Page; // A page of the PagedRect.
    };

    static void Describe(auto& type)
    {
        type.Field("Pages", &UILobbyPageSelectionPanel::m_Pages);
        type.Field("PagedRect", &UILobbyPageSelectionPanel::m_TargetPagedRect);
    }

    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowCurrent();

    std::vector<PageToggle> m_Pages;
    Ref<PagedRect> m_TargetPagedRect;
};
