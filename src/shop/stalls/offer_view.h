// Draws an offer, in a cell, a dialog or a popup. Every part is optional, so the template decides what is shown.
#pragma once

#include "engine/core/assets/templates.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/goods_icon.h"
#include "shop/stalls/shop_offer.h"

class UIOfferView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Image", &UIOfferView::m_Image);
        type.Field("Card", &UIOfferView::m_Card);
        type.Field("New", &UIOfferView::m_NewMark);
        type.Field("Name", &UIOfferView::m_Name);
        type.Field("Rarity", &UIOfferView::m_Rarity);
        type.Field("Amount", &UIOfferView::m_Amount);
        type.Field("Parts", &UIOfferView::m_Parts);
        type.Field("Part", &UIOfferView::m_PartPrefab);
        type.Field("Promised", &UIOfferView::m_Promised);
        type.Field("Description", &UIOfferView::m_Description);
        type.Field("AtLeast", &UIOfferView::m_AtLeast);
        type.Field("Contents", &UIOfferView::m_Contents);
        type.Field("Chances", &UIOfferView::m_Chances);
        type.Field("ChestInfo", &UIOfferView::m_ChestInfoButton);
        type.Field("Price", &UIOfferView::m_Price);
        type.Field("Stock", &UIOfferView::m_Stock);
        type.Field("SoldOut", &UIOfferView::m_SoldOutMark);
        type.Field("Free", &UIOfferView::m_FreeMark);
        type.Field("Tag", &UIOfferView::m_Tag);
        type.Field("TagText", &UIOfferView::m_TagText);
        type.Method("ShowChestInfo", &UIOfferView::OnGUIShowArenaChestInfo);
        type.Method("ShowChances", &UIOfferView::OnGUIShowChanceOf);
    }

    void Assign(const ShopOffer& offer);
    const ShopOffer& Offer() const { return m_Offer.value(); }

    // Popups beside the chest's button.
    void OnGUIShowArenaChestInfo();
    void OnGUIShowChanceOf();

private:
    void ShowGoods(const ShopOffer& offer);
    void ShowCopies(const ShopOffer& offer);
    void ShowChest(const ShopOffer& offer);

    Ref<Image> m_Image;           // The first of the goods.
    Ref<UICardInfoVisual> m_Card; // The card or material with what the player holds of it.
    Ref<SceneObject> m_NewMark;   // A card that the player doesn't own.
    Ref<Label> m_Name, m_Rarity, m_Amount;
    Ref<SceneObject> m_Parts; // An icon for each of the goods. With an Image, only when there are several.
    Asset<Template> m_PartPrefab;

    // For a chest: its guaranteed item, the minimum of each rarity, all ranges, and the chance of each rarity.
    Ref<UIGoodsIcon> m_Promised;
    Ref<Label> m_Description, m_AtLeast, m_Contents, m_Chances;
    Ref<RectTransform> m_ChestInfoButton;

    Ref<UIPrice> m_Price;
    Ref<Label> m_Stock, m_TagText;
    Ref<SceneObject> m_SoldOutMark, m_FreeMark, m_Tag;
    std::optional<ShopOffer> m_Offer;
};
