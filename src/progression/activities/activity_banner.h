// The town's banner for the most prominent special offer of the shop, with its time left.
#pragma once

#include "coreobjects/records/shop.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

// Hides itself while its offer can't be bought or the map is zoomed in.
class UIActivityBanner final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Timer", &UIActivityBanner::m_TimerText);
        type.Field("Image", &UIActivityBanner::m_BannerImage);
        type.Field("Title", &UIActivityBanner::m_Title);
        type.Method("Open", &UIActivityBanner::Open);
    }

    void Initial(CoreObjects::EShopType shopType);

    void OnCreate() override;
    void OnUpdate() override;

private:
    void Open();

    Ref<Label> m_TimerText, m_Title;
    Ref<Image> m_BannerImage;
    CoreObjects::EShopType m_ShopType = CoreObjects::EShopType::All;
    std::int64_t m_TargetTime = 0, m_ShownSeconds = 0;
};

// Chooses the offer, whenever the shop has new lists or the player has seen this one. The banner is its object's child.
class UIActivityBannerManager final : public Component
{
public:
    void Initialize();

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    CoreObjects::EShopType m_Offer = CoreObjects::EShopType::All;
    bool m_IsDirty = true;
};
