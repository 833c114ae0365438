// The kinds of stalls. What sets each apart is in its constructor, in stall_kinds.cpp; those that gather other stalls'
// offers are in slot_stalls.h.
#pragma once

#include "shop/stalls/stall.h"

// Currencies and chests, from the tables

struct UIShopStallGold final : UIShopStall
{
    UIShopStallGold();
};

class UIShopStallStone final : public UIShopStall
{
public:
    static void Describe(auto& type)
    {
        UIShopStall::Describe(type);
        type.Field("KoreanNotice", &UIShopStallStone::m_DescKR);
    }
    UIShopStallStone();
    bool Assign() override;

private:
    Ref<SceneObject> m_DescKR;
};

struct UIShopStallAP final : UIShopStall
{
    UIShopStallAP();
    void OnNetBuyShopItem(const ShopOffer& offer, int num) override;
};

struct UIShopStallChest final : UIShopStall
{
    UIShopStallChest();
};

// For any shop type: one that only shows its offers, and one with the plain dialog.
// The shipped game doesn't use them.

struct UIShopStallCommon final : UIShopStall
{
    UIShopStallCommon() : UIShopStall({}) {}
    void OnGUIClickItem(std::size_t index) override;
};

struct UIShopStallPack3 final : UIShopStall
{
    UIShopStallPack3();
};

// Copies at rising prices, the lowest rarity first

class UIShopStallCopies : public UIShopStall
{
protected:
    UIShopStallCopies(int countdownText, std::string_view confirm, int badge);
    void ReadOffers() override;
};

class UIShopStallCard : public UIShopStallCopies
{
public:
    UIShopStallCard();
    void OnPageEnter() override; // The first time, the cards are dealt.

private:
    bool m_WasEntered = false;
};

struct UIShopStallAlien final : UIShopStallCard
{
};

struct UIShopStallMaterial final : UIShopStallCopies
{
    UIShopStallMaterial();
};

// Offers for a limited time

struct UIShopStallChestOffer final : UIShopStall
{
    UIShopStallChestOffer();
};

struct UIShopStallArenaPack final : UIShopStall
{
    UIShopStallArenaPack();
};

class UIShopStallFreeChest final : public UIShopStall
{
public:
    static void Describe(auto& type)
    {
        UIShopStall::Describe(type);
        type.Field("FreeTag", &UIShopStallFreeChest::m_FreeTag);
    }
    UIShopStallFreeChest();
    void OnEnable() override { StartTask(CoUpdateFreeTag()); }

private:
    Routine CoUpdateFreeTag();

    Ref<SceneObject> m_FreeTag; // Shown while a chest can be claimed.
};

// Its title, icon and art are those of the running zodiac activity.
class UIShopStallZodiac final : public UIShopStall
{
public:
    static void Describe(auto& type)
    {
        UIShopStall::Describe(type);
        type.Field("Icon", &UIShopStallZodiac::m_ZodiacIcon);
    }
    UIShopStallZodiac();
    void OnNetBuyShopItem(const ShopOffer& offer, int num) override;

private:
    void ReadOffers() override;
    std::string Title() const override;
    std::string ArtName() const override;
    std::string_view ConfirmFor(const ShopOffer& offer) const override;

    Ref<Image> m_ZodiacIcon;
};

struct UIShopStallOneGrid final : UIShopStall
{
    UIShopStallOneGrid();
};

struct UIShopStallTwoGrid final : UIShopStall
{
    UIShopStallTwoGrid();
};

struct UIShopStallThreeGrid final : UIShopStall
{
    UIShopStallThreeGrid();
    std::string_view ConfirmFor(const ShopOffer& offer) const override; // Empty for a free offer: no dialog.
};

// Banners: a page of the carousel; one that stands alone; the sources of the combination and the lure stall

struct UIShopStallBanner final : UIShopStall
{
    UIShopStallBanner();
};

struct UIShopStallBannerOne final : UIShopStall
{
    UIShopStallBannerOne();
};

struct UIShopStallBannerOne_Combination final : UIShopStall
{
    UIShopStallBannerOne_Combination();
};

struct UIShopStallBannerOne_LureCombination final : UIShopStall
{
    UIShopStallBannerOne_LureCombination();
    void OnGUIClickItem(std::size_t index) override;
    void OnNetBuyShopItem(const ShopOffer& offer, int num) override;
};
