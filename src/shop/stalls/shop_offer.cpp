#include "shop/stalls/shop_offer.h"

#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/numbers.h"
#include "coreobjects/global_string.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "kit/localization.h"

using CoreObjects::EShopCostType;
using CoreObjects::EShopType;

namespace {

constexpr int FreeText = 1600012000;

KSShopConfigDataCenter::SShopItem QuoteForPlayer(const ShopArticle& article, int count)
{
    return article.Quote(count, DataCenter::Account(), DataCenter::Outside.UtcSeconds());
}

ShopArticle WithStockLeft(ShopArticle article, int left)
{
    article.Bought = article.Limit().value_or(left) - left;
    return article;
}

} // namespace

ShopOffer::ShopOffer(const ShopArticle& article) : Article(article), Packs(QuoteForPlayer(article, 1).Packs) {}

ShopOffer ShopOffer::FromList(EShopType type, const WLShopItem& entry)
{
    const auto read = [type]<class Entry>(const Entry& listed) {
        ShopOffer offer({.Stall = type, .ID = listed.ID});
        if constexpr (std::is_same_v<Entry, WLShopFreeChest>) {
            offer.Article.Bought = listed.Buy_flag == EFreeChestStatus::Finish;
            offer.ListedStatus = listed.Buy_flag;
            offer.FinishTimeStamp = listed.FinishTimeStamp;
        } else if constexpr (std::is_same_v<Entry, WLShopItemGrid>) {
            offer.Article = WithStockLeft(offer.Article, listed.Num);
        } else if constexpr (requires { listed.Flag; }) {
            offer.Article.Bought = listed.Flag;
        } else {
            offer.Article.Bought = listed.Num;
        }
        if constexpr (std::is_same_v<Entry, WLShopItemAlien>)
            offer.Article.InStones = !listed.IsUnlock;
        return offer;
    };
    return std::visit(read, entry);
}

ShopOffer ShopOffer::FromTables(EShopType type, std::int64_t shopItem)
{
    ShopOffer offer({.Stall = type, .ID = shopItem});
    const JsonText times(DataCenter::Account().ShopTimesInfo());
    if (const auto* const row = offer.TableData())
        if (const std::optional<int> left = times[std::to_string(row->TimesIndex())][1].AsInt())
            offer.Article = WithStockLeft(offer.Article, *left);
    return offer;
}

EFreeChestStatus ShopOffer::Status() const
{
    const bool hasCountedDown = ListedStatus == EFreeChestStatus::Countdown && FinishTimeStamp > 0 &&
                                FinishTimeStamp <= DataCenter::Outside.UtcSeconds();
    return hasCountedDown ? EFreeChestStatus::CanBuy : ListedStatus;
}

const CoreObjects::ShopItem* ShopOffer::TableData() const
{
    return ShopTypes::SellsCopies(Article.Stall) ? nullptr : CoreObjects::ShopItem::Resolve(Article.ID);
}

const CoreObjects::ChestConfig* ShopOffer::ChestRecord() const
{
    return Packs.Chest ? CoreObjects::ChestConfig::Resolve(*Packs.Chest) : nullptr;
}

bool ShopOffer::HasAnyCard() const { return ChestRecord() && ChestRecord()->Total() > 0; }

// The price

std::optional<Price> ShopOffer::PriceOf(int count) const
{
    const auto cost = IsSoldOut() ? std::nullopt : QuoteForPlayer(Article, count).Cost;
    if (!cost)
        return std::nullopt;
    if (cost->Currency == EShopCostType::Free)
        return Price();
    return Price{cost->Currency == EShopCostType::Stone ? Currency::Stones : Currency::Gold, cost->Amount};
}

bool ShopOffer::IsFree() const
{
    const std::optional<Price> price = PriceOf();
    return price && price->Currency == CoreID();
}

std::string ShopOffer::CostText() const
{
    const std::optional<Price> price = PriceOf();
    if (!price)
        return {};
    if (IsFree())
        return WLLocalization::Get(FreeText);
    return Format("<color={0}><sprite name={1}>{2}</color>", price->IsAffordable() ? "#FFFFFF" : "#FF9191",
                  price->Currency == Currency::Gold ? "sand" : "stone", KSGameTools::NumberText(price->Amount));
}

void ShopOffer::ShowPrice(UIPrice& shown, int count) const
{
    if (IsSoldOut())
        shown.Show(WLLocalization::Get(KSGlobalString::SHOP_BUY_FAIL_5));
    else if (const std::optional<Price> price = PriceOf(count); price && !IsFree())
        shown.Show(*price);
    else
        shown.Show(CostText());
}

// The goods

std::vector<ShopOffer::Part> ShopOffer::Parts() const
{
    std::vector<Part> parts;
    const int count = Packs.Num.value_or(0);
    if (Packs.Chest)
        parts.push_back({{"ChestConfig", *Packs.Chest}, 1, 1});
    if (Packs.Card)
        parts.push_back({{"Card", *Packs.Card}, count, count});
    if (Packs.Material)
        parts.push_back({{"Item", *Packs.Material}, count, std::max(count, Packs.Range.value_or(0))});
    if (Packs.Lure)
        parts.push_back({{"Lure", *Packs.Lure}, count, count});
    for (const auto& [currency, amount] : {std::pair(Currency::Gold, Packs.Resource),
                                           {Currency::Stones, Packs.Stone},
                                           {Currency::ActionPoints, Packs.AP}})
        if (amount)
            parts.push_back({currency, *amount, *amount});
    return parts;
}

std::optional<ShopOffer::Part> ShopOffer::Promised() const
{
    const auto extends = ChestRecord()
                             ? KSChestConfigDataCenter::GetChestExtends(*Packs.Chest, DataCenter::Outside.UtcSeconds())
                             : std::nullopt;
    if (!extends)
        return std::nullopt;
    for (const auto& content :
         {extends->MustContent, extends->MultipleContent, extends->ChipContent, extends->ZodiacContent})
    {
        if (!content)
            continue;
        const auto chips = KSChestConfigDataCenter::GetChestChipNumRange(*Packs.Chest);
        if (Article.Stall == EShopType::Zodiac && chips)
            return Part{content->ID, chips->Min, std::max(chips->Min, chips->Max)};
        return Part{content->ID, content->Num, content->Num};
    }
    return std::nullopt;
}

std::string ShopOffer::Name() const
{
    const std::vector<Part> parts = Parts();
    const bool isNamedByGoods =
        !TableData() || Article.Stall == EShopType::TwoGrid || (Packs.Chest && parts.size() == 1);
    if (isNamedByGoods)
        return parts.empty() ? "" : GoodsLook::Of(parts.front().ID).Name;
    return WLLocalization::Get(TableData()->NameID());
}

std::string ShopOffer::AmountText() const
{
    const std::vector<Part> parts = Parts();
    if (parts.size() != 1 || Packs.Chest || Packs.Num == 1)
        return {};
    const Part& part = parts.front();
    if (!Packs.Num)
        return "+ " + KSGameTools::NumberText(part.Min);
    return KSGameTools::AmountText(part.Min, part.Max);
}

Asset<Texture> ShopOffer::Picture() const
{
    const std::vector<Part> parts = Parts();
    return parts.empty() ? nullptr : PictureOf(parts.front());
}

// The article's Icon is a picture, {"Resource": picture, "Stone": picture}, or the serials of a stone and a gold
// article.
Asset<Texture> ShopOffer::PictureOf(const Part& part) const
{
    if (!TableData() || part.ID.Category != Currency::Gold.Category)
        return GoodsLook::Of(part.ID).Picture;
    const bool isGold = part.ID == Currency::Gold;
    std::string icon = TableData()->Icon();
    if (const JsonText settings(icon); settings.IsObject()) {
        icon = part.ID == Currency::ActionPoints ? "" : settings[isGold ? "Resource" : "Stone"].Text();
    } else if (Article.Stall == EShopType::ArenaPack) {
        const auto* const article =
            CoreObjects::ShopItem::Resolve(NumberLists::ValueAt(NumberLists::Serials(icon), isGold));
        icon = article ? article->Icon() : "";
    } else if (Parts().size() > 1) {
        icon.clear();
    }
    const Asset<Texture> picture = icon.empty() ? nullptr : KSSpriteManager::GetSprite(icon);
    return picture ? picture : GoodsLook::Of(part.ID).Picture;
}

std::string ShopOffer::BeltText() const
{
    if (!TableData())
        return {};
    if (Packs.Lure)
        return IsFree() ? WLLocalization::Get(FreeText) : "";
    const std::int64_t valueText = Numbers::ParseInt64(JsonText(TableData()->Icon())["X3"].Text()).value_or(0);
    const std::int64_t text = TableData()->PromotionStringID() != 0 ? TableData()->PromotionStringID() : valueText;
    return text == 0 ? "" : WLLocalization::Get(text);
}
