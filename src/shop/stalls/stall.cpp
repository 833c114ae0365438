#include "shop/stalls/stall.h"

#include "app/analytics/analytics.h"
#include "app/badges/badge_counts.h"
#include "app/tools/number_text.h"
#include "base/dates.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/audio/audio_manager.h"
#include "kit/chance.h"
#include "kit/localization.h"
#include "kit/tools/scene_tools.h"
#include "net/client/goods/shop.h"
#include "shop/stalls/shop_page.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIStallFrame, "StallFrame");

bool UIShopStall::Assign()
{
    ReadOffers();
    if (m_Kind.FirstOnly && m_Offers.size() > 1)
        m_Offers.erase(m_Offers.begin() + 1, m_Offers.end());
    Object().Active(!m_Offers.empty() && !(m_Kind.SoldOut == StallKind::SoldOutLook::HideStall && SoldOut()));
    const UIStallFrame* const frame = Object().Get<UIStallFrame>();
    if (Object().Active() && frame) {
        SetText(frame->Title, Title());
        SetActive(frame->Countdown, m_RefreshTime.has_value());
        frame->Countdown->StringID = m_Kind.CountdownText;
        if (m_RefreshTime)
            frame->Countdown->RunUntil(*m_RefreshTime);
        ShowCells();
        ShowArt();
    }
    return Object().Active();
}

void UIShopStall::ReadOffers()
{
    m_Offers.clear();
    m_RefreshTime.reset();
    m_Config = nullptr;
    const auto& lists = WLClient::ShopType2Info();
    if (ShopTypes::IsFromTables(m_ShopType)) {
        m_Config = KSShopConfigDataCenter::GetShop(m_ShopType);
        for (const WLShopCommon& entry : KSShopConfigDataCenter::GetShopList(
                 m_ShopType, DataCenter::Account(), WLClient::PromotionSettings().promotionOnSaleItems))
            m_Offers.push_back(ShopOffer::FromTables(m_ShopType, entry.ID));
    } else if (const auto list = lists.find(m_ShopType); list != lists.end()) {
        m_Config = CoreObjects::ShopConfig::Resolve(list->second.ID);
        if (list->second.Refresh > 0)
            m_RefreshTime = list->second.Refresh;
        for (const WLShopItem& entry : list->second.Items)
            m_Offers.push_back(ShopOffer::FromList(m_ShopType, entry));
    }
}

bool UIShopStall::SoldOut() const { return !m_Offers.empty() && std::ranges::all_of(m_Offers, &ShopOffer::IsSoldOut); }

std::string UIShopStall::Title() const
{
    if (!m_Config || m_Config->TitleID().empty())
        return {};
    const std::string title = WLLocalization::Get(m_Config->TitleID().First().ID);
    return m_Config->BannerPeriod() > 0 ? Format(title, m_Config->BannerPeriod() / Dates::SecondsPerDay) : title;
}

void UIShopStall::ShowCells()
{
    const UIStallFrame& frame = *Object().Get<UIStallFrame>();
    const bool isEmptied = m_Kind.SoldOut == StallKind::SoldOutLook::HideCells && SoldOut();
    SetActive(frame.SoldOut, isEmptied);
    const auto cells = ShowChildren<UIShopItem>(*frame.Items, *m_CellPrefab, isEmptied ? 0 : m_Offers.size());
    for (std::size_t i = 0; i < cells.size(); ++i)
        cells[i]->Assign(m_Offers[i], [this, i] { OnGUIClickItem(i); });
}

// Art

std::string UIShopStall::ArtName() const { return m_Kind.ArtDelay ? ShopTypes::Name(m_ShopType) : ""; }

void UIShopStall::ShowArt()
{
    if (const std::string name = ArtName(); name != m_ShownArt) {
        m_ShownArt = name;
        KESTOVA::Coroutines::CoroutineManager::Start(m_ArtLoad, CoLoadBundle(name));
    }
}

Routine UIShopStall::CoLoadBundle(std::string name)
{
    const Ref<SceneObject> holder = Object().Get<UIStallFrame>()->Art;
    KSCoreTools::DestroyChildren(*holder);
    if (name.empty())
        co_return;
    if (m_Kind.ArtDelay > 1)
        co_await RealSeconds(Chance::Between(1, *m_Kind.ArtDelay));
    const auto art = KESTOVA::AssetBundles::ResourceBundle::LoadAsync<Template>(Format("{0}/{1}", BUNDLE, name));
    co_await KESTOVA::Threadings::Async::WaitForCompletion(art);
    if (art->result())
        Instantiate(*art->result(), holder.Get());
}

// Buying

void UIShopStall::OnGUIClickItem(std::size_t index)
{
    if (index >= m_Offers.size() || m_Offers[index].IsSoldOut())
        return UIShop::PopHint(WLLocalization::Get(KSGlobalString::SHOP_GOT_ITEM_3));
    const ShopOffer offer = m_Offers[index];
    const std::string_view confirm = ConfirmFor(offer);
    if (confirm.empty())
        return UIShop::Instance->Buy(offer);
    UIShop::Instance->ShowConfirm(confirm, offer);
    KSDeltaDNAHelper::Log_viewShopItem(offer.Article.ID);
}

void UIShopStall::OnNetBuyShopItem(const ShopOffer& offer, int num)
{
    if (m_Kind.BoughtText != 0 && !offer.HasAnyCard() && !offer.Parts().empty()) {
        const std::string goods = ShopTypes::IsFromTables(m_ShopType)
                                      ? KSGameTools::NumberText(offer.Parts().front().Min)
                                  : m_ShopType == EShopType::TwoGrid ? offer.Name() + ' ' + offer.AmountText()
                                                                     : offer.Name();
        UIMessage::Instance->PopHint(Format(WLLocalization::Get(m_Kind.BoughtText), goods), 2, UIMessage::News);
    }
    if (const Asset<Sound>& sound = num > 1 ? m_Buy50Sound : m_Buy1Sound)
        AudioManager::PlaySound(sound);
    WLNotification::Refresh(m_Kind.BoughtBadges);
}
