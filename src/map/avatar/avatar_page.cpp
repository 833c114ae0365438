#include "map/avatar/avatar_page.h"

#include "app/analytics/analytics.h"
#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "datacenters/shop/shop_config.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/avatar_choices.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby.h"
#include "map/avatar/ride.h"
#include "map/map_world.h"
#include "net/client/goods/outfits.h"
#include "ui/windows/message_box.h"

using CoreObjects::EGender;
using CoreObjects::EOutfitType;
using CoreObjects::OutfitItem;

REGISTER_COMPONENT(UIAvatar, "AvatarPage");
REGISTER_COMPONENT(UIOutfitPartItem, "OutfitCell");

namespace {

constexpr EOutfitType AvatarTabs[] = {EOutfitType::Body, EOutfitType::Apparel, EOutfitType::HairStyle,
                                      EOutfitType::EyeGlasses, EOutfitType::Transportation};

bool IsInBackpack(const OutfitItem& item)
{
    // What isn't sold belongs to everyone.
    return item.ShopItemID().empty() || std::ranges::count(DataCenter::Account().OutfitBackpack(), item.ID()) > 0;
}

bool IsWorn(const OutfitItem& item)
{
    if (item.Type() != EOutfitType::Transportation)
        return Outfit::WornBy(DataCenter::Account()).Has(item);
    const OutfitItem* const ride = RideOf(DataCenter::Account());
    return ride ? ride == &item : item.ShopItemID().empty();
}

std::optional<Price> PriceOfOutfit(const OutfitItem& item)
{
    if (item.ShopItemID().empty() || IsInBackpack(item))
        return std::nullopt;
    const auto cost =
        KSShopConfigDataCenter::GetShopItem(item.ShopItemID().First().ID, DataCenter::Account(), Time::UtcSeconds())
            .Cost;
    if (!cost)
        return std::nullopt;
    return Price{cost->Currency == CoreObjects::EShopCostType::Stone ? Currency::Stones : Currency::Gold, cost->Amount};
}

Asset<Picture> PictureOf(const OutfitItem& item)
{
    if (item.Type() == EOutfitType::Body)
        return Cast::Face(KSGameTools::GetUnitIDByGender(KSGameTools::GetGenderByBody(item.SerialNumber())));
    const bool isWomansHair =
        item.Type() == EOutfitType::HairStyle && DataCenter::Account().Gender() == EGender::Female;
    return KSSpriteManager::GetSprite(item.Prefab() + (isWomansHair ? "_BF" : ""));
}

void ShowBoughtHint(std::int64_t shopItem)
{
    constexpr int IsYoursText = 1400004;
    for (const OutfitItem* const item : SheetRows<OutfitItem>())
        if (item->ShopItemID().First().ID == shopItem)
            return UIMessage::Instance->PopHint(
                Format(WLLocalization::Get(IsYoursText), WLLocalization::Get(item->NameID())), 2, UIMessage::News);
}

} // namespace

void UIOutfitPartItem::Assign(const OutfitItem& item, bool focused)
{
    m_Item = item.SerialNumber();
    SetSprite(m_Icon, PictureOf(item));
    SetText(m_Name, WLLocalization::Get(item.NameID()));
    SetActive(m_UseImg, IsWorn(item));
    SetActive(m_Locked, !IsInBackpack(item));
    SetActive(m_Focused, focused);
}

void UIAvatar::OnCreate()
{
    LobbyShop::OnNetBuyShopItem.Add(*this, [this](CoreObjects::EShopType shop, std::int64_t id, int) {
        if (shop != CoreObjects::EShopType::Outfit)
            return;
        Redraw();
        ShowBoughtHint(id);
    });
}

void UIAvatar::OnPageEnter()
{
    SetActive(m_View, true);
    ShowTab(m_Tab);
}

void UIAvatar::OnPageLeave() { SetActive(m_View, false); }

void UIAvatar::ShowTab(int tab)
{
    if (tab < 0 || !m_View->Active())
        return;
    m_Tab = tab;
    Focus(0);
    if (!m_AllOutfitList.contains(AvatarTabs[tab]))
        UILobby::Instance->PostWork(Do_GetAllOutfits(AvatarTabs[tab]));
}

void UIAvatar::Focus(std::int64_t item)
{
    m_Focus = item;
    Redraw();
}

void UIAvatar::Redraw()
{
    const Outfit worn = Outfit::WornBy(DataCenter::Account());
    const OutfitItem* const focus = OutfitItem::Resolve(m_Focus);
    m_Outfit->Refresh(focus ? worn.With(*focus) : worn);
    const bool isRide = focus && focus->Type() == EOutfitType::Transportation;
    ShowRide(m_Outfit->Object(), isRide ? focus : RideOf(DataCenter::Account()));

    SetActive(m_PutOnBtn, focus && IsInBackpack(*focus) && !IsWorn(*focus));
    const std::optional<Price> price = focus ? PriceOfOutfit(*focus) : std::nullopt;
    SetActive(m_BuyItBtn, price.has_value());
    if (price)
        m_BuyItBtn->Show(*price);

    const auto items = m_AllOutfitList.find(AvatarTabs[m_Tab]);
    if (items == m_AllOutfitList.end())
        return m_List->Clear();
    m_List->Fill<UIOutfitPartItem>(items->second, [this](UIOutfitPartItem& cell, std::int64_t item) {
        cell.Assign(*OutfitItem::Resolve(item), item == m_Focus);
        cell.OnChosen = [this](std::int64_t chosen) { Focus(chosen); };
    });
}

void UIAvatar::ShowWorn()
{
    Redraw();
    if (KSGameWorld::Instance)
        KSGameWorld::Instance->Avatar().RefreshFigure();
}

void UIAvatar::OnGUIPutOn()
{
    const OutfitItem& item = *OutfitItem::Resolve(m_Focus);
    const bool isBody = item.Type() == EOutfitType::Body;
    UILobby::Instance->PostWork(isBody ? TryUse(KSGameTools::GetGenderByBody(m_Focus)) : Do_PutOnOutfit(item.ID()));
}

void UIAvatar::OnGUIBuyIt()
{
    LobbyShop::BuyShop(CoreObjects::EShopType::Outfit, OutfitItem::Resolve(m_Focus)->ShopItemID().First().ID, 1);
}

Routine UIAvatar::Do_GetAllOutfits(EOutfitType type)
{
    if (m_AllOutfitList.contains(type)) // It was queued twice.
        co_return;
    UILobby::Instance->EnableZoonInMask(true);
    const auto request = co_await RequestAnswer(WLClient::GetAllOutfits, type);
    UILobby::Instance->EnableZoonInMask(false);
    if (request.isError())
        co_return;
    std::vector<std::int64_t>& items = m_AllOutfitList[type] = {};
    for (const SOutfitItem& listed : request.data().outfitList.Items)
        if (const OutfitItem* const item = OutfitItem::Resolve(listed.ID); item && item->Type() == type)
            items.push_back(listed.ID);
    Redraw();
}

Routine UIAvatar::Do_PutOnOutfit(CoreID item)
{
    const std::int64_t suit = DataCenter::Account().CurrentOutfitSuit().First().ID;
    UILobby::Instance->EnableZoonInMask(true);
    co_await RequestAnswer(WLClient::PutOnOutfit, item, suit);
    UILobby::Instance->EnableZoonInMask(false);
    ShowWorn();
}

Routine UIAvatar::TryUse(EGender gender)
{
    co_await Request(ClientErrors::ChangeBodyInfo, WLClient::ChangeBodyInfo, gender, CoreObjects::EBodyType::Tall,
                     CoreObjects::EColor::White);
    KSSimpleAvatar::PrefsAvatar choice = KSSimpleAvatar::Save();
    choice.Unit = KSGameTools::GetUnitIDByGender(gender);
    KSSimpleAvatar::Save(choice);
    GuideFlags::Close(KSGlobalDefine::SAVEKEY_FIRST_AVATAR_CHANGE);
    KSDeltaDNAHelper::Log_changeAvatar({.Gender = gender == EGender::Male ? "Male" : "Female"});
    UILobby::Instance->UserPanel()->UpdateFace();
    ShowWorn();
}
