// An icon with an amount, for rewards and offers: template lobby/goods/icon. For a tap that opens a card's or an item's
// info window, add `Button: { OnClick: Goods.ShowInfo }`.
#pragma once

#include "coreobjects/core_id.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UIGoodsIcon final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Image", &UIGoodsIcon::m_Image);
        type.Field("Frame", &UIGoodsIcon::m_Frame);
        type.Field("Count", &UIGoodsIcon::m_CountText);
        type.Field("Name", &UIGoodsIcon::m_NameText);
        type.Field("Shows", &UIGoodsIcon::m_Shows);
        type.Field("Amount", &UIGoodsIcon::m_Amount);
        type.Method("ShowInfo", &UIGoodsIcon::ShowInfo);
    }

    // See GoodsLook for the ids. "×3", "×3–5"; an amount of 0 isn't shown.
    void Show(const CoreID& id, std::int64_t amount = 0) { Show(id, amount, amount); }
    void Show(const CoreID& id, std::int64_t minimum, std::int64_t maximum);
    // For rewards without a record, such as experience or "rare cards".
    void Show(Asset<Texture> picture, std::string_view amount, int rarity = 0, std::string_view name = {});

    const CoreID& ID() const { return m_ID; }
    void ShowInfo();

    void OnCreate() override;

private:
    Ref<Image> m_Image, m_Frame;
    Ref<Label> m_CountText, m_NameText;
    std::string m_Shows; // For content: "Resources:140000001".
    int m_Amount = 0;
    CoreID m_ID;
};
