#include "shop/stalls/offer_view.h"

#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/chest_texts.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "shop/chests/chest_popups.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIOfferView, "OfferView");

namespace {

void ShowUnlessEmpty(const Ref<Label>& label, std::string_view text)
{
    SetText(label, text);
    SetActive(label, !text.empty());
}

// A line each for gold, action points, the rarities and the materials.
std::string ChestContentsText(std::int64_t chest)
{
    constexpr int GoldText = 1091131, RareText = 1091132, EpicText = 1091133, LegendaryText = 1091134,
                  CommonText = 1091135, EnergyText = 1091137;
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    const auto extends = KSChestConfigDataCenter::GetChestExtends(chest, DataCenter::Outside.UtcSeconds());
    std::vector<std::string> lines;
    const auto add = [&lines](bool isShown, int text, int minimum, int maximum) {
        if (isShown)
            lines.push_back(Format(WLLocalization::Get(text), KSGameTools::RangeText(minimum, maximum)));
    };
    add(contents.ResourceMin > 0, GoldText, contents.ResourceMin, contents.ResourceMax);
    if (extends && extends->APContent)
        add(extends->APContent->Min > 0, EnergyText, extends->APContent->Min, extends->APContent->Max);
    if (contents.Total > 0) {
        add(contents.Normal > 0, CommonText, contents.Normal, contents.Normal_NumMax);
        add(contents.Rare_NumMax > 0, RareText, contents.Rare, contents.Rare_NumMax);
        add(contents.Epic_NumMax > 0, EpicText, contents.Epic, contents.Epic_NumMax);
        add(contents.Legendary_NumMax > 0, LegendaryText, contents.Legendary, contents.Legendary_NumMax);
    }
    for (std::string& material : KSGameTools::ContainsAtLeastByMaterial(chest))
        lines.push_back(std::move(material));
    return Strings::Join(lines, "\n");
}

// How many of the guaranteed item the chest holds. A zodiac chest holds a range, which its icon shows.
std::string ChestDescription(const ShopOffer& offer)
{
    constexpr int OneGridText = 1500300025, OtherStallText = 1500300047;
    const bool isOneGrid = offer.Article.Stall == CoreObjects::EShopType::OneGrid;
    const std::optional<ShopOffer::Part> promised = offer.Promised();
    if (!promised)
        return isOneGrid && offer.TableData() ? WLLocalization::Get(offer.TableData()->NameID()) : "";
    if (offer.Article.Stall == CoreObjects::EShopType::Zodiac)
        return {};
    return Format(WLLocalization::Get(isOneGrid ? OneGridText : OtherStallText), promised->Min);
}

void ShowOfferPart(UIGoodsIcon& icon, const ShopOffer& offer, const ShopOffer::Part& part)
{
    const std::string amount = KSGameTools::AmountText(part.Min);
    if (part.ID.ID == 0)
        icon.Show(KSSpriteManager::GetSprite("gift"), amount);
    else if (part.ID.Category == Currency::Gold.Category)
        icon.Show(offer.PictureOf(part), amount, 0, GoodsLook::Of(part.ID).Name);
    else
        icon.Show(part.ID, part.Min, part.Max);
}

} // namespace

void UIOfferView::Assign(const ShopOffer& offer)
{
    m_Offer = offer;
    ShowGoods(offer);
    ShowChest(offer);
    if (m_Card)
        ShowCopies(offer);
    if (m_Price)
        offer.ShowPrice(*m_Price);
    const int limit = offer.Article.Limit().value_or(0);
    ShowUnlessEmpty(m_Stock, limit > 1 && !offer.IsSoldOut()
                                 ? Format(WLLocalization::Get(KSGlobalString::SHOP_ONE_GRID_CONFIRM_2),
                                          *offer.Article.Left(), limit)
                                 : "");
    SetActive(m_SoldOutMark, offer.IsSoldOut());
    SetActive(m_FreeMark, offer.IsFree());
    const std::string belt = offer.IsSoldOut() ? "" : offer.BeltText();
    SetText(m_TagText, belt);
    SetActive(m_Tag, !belt.empty());
}

void UIOfferView::ShowGoods(const ShopOffer& offer)
{
    const std::vector<ShopOffer::Part> parts = offer.Parts();
    const bool showsParts = m_Parts && (!m_Image || parts.size() > 1);
    SetText(m_Name, offer.Name());
    ShowUnlessEmpty(m_Amount, offer.AmountText());
    const int rarity = parts.size() == 1 && !offer.Packs.Lure ? GoodsLook::Of(parts.front().ID).Rarity : 0;
    ShowUnlessEmpty(m_Rarity, rarity > 0 ? KSGameTools::RarityWithColor(rarity) : "");
    SetSprite(m_Image, offer.Picture());
    SetActive(m_Image, !showsParts && !parts.empty());
    SetActive(m_Parts, showsParts);
    if (!showsParts)
        return;
    const auto icons = ShowChildren<UIGoodsIcon>(*m_Parts, *m_PartPrefab, parts.size());
    for (std::size_t i = 0; i < parts.size(); ++i)
        ShowOfferPart(*icons[i], offer, parts[i]);
}

void UIOfferView::ShowCopies(const ShopOffer& offer)
{
    const HeldCard card(DataCenter::Account(), offer.Packs.Card.value_or(0));
    if (card && card.obtained()) {
        m_Card->Assign(card);
    } else if (card) {
        const CoreObjects::CardEvolution* const firstStep = card.cardData().EvolutionFrom(1);
        m_Card->Assign(card.cardData(), 0, false);
        SetActive(m_Card->Bar(), true);
        m_Card->Bar()->Show(0, firstStep ? firstStep->Number() : 0);
    } else if (offer.Packs.Material) {
        m_Card->AssignAsItem(*offer.Packs.Material, false);
    }
    SetActive(m_NewMark, card && !card.obtained());
}

void UIOfferView::ShowChest(const ShopOffer& offer)
{
    const std::int64_t chest = offer.ChestRecord() ? *offer.Packs.Chest : 0;
    const std::optional<ShopOffer::Part> promised = offer.Promised();
    SetActive(m_Promised, promised.has_value());
    if (m_Promised && promised)
        ShowOfferPart(*m_Promised, offer, *promised);
    if (m_Description)
        ShowUnlessEmpty(m_Description, ChestDescription(offer));
    if (m_AtLeast)
        ShowUnlessEmpty(m_AtLeast, chest ? KSGameTools::ContainsAtLeast(chest) : "");
    if (m_Contents)
        ShowUnlessEmpty(m_Contents, chest ? ChestContentsText(chest) : "");
    if (m_Chances)
        ShowUnlessEmpty(m_Chances, offer.HasAnyCard() ? KSGameTools::ContainsAtLeastByPercent(chest) : "");
    SetActive(m_ChestInfoButton, offer.HasAnyCard());
}

void UIOfferView::OnGUIShowArenaChestInfo()
{
    if (const auto* const chest = Offer().ChestRecord())
        PopupArenaChestInfo(*m_ChestInfoButton, *chest);
}

void UIOfferView::OnGUIShowChanceOf()
{
    if (const auto* const chest = Offer().ChestRecord())
        PopupChanceOfChest(*m_ChestInfoButton, *chest);
}
