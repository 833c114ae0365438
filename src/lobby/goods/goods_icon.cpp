#include "lobby/goods/goods_icon.h"

#include "app/content/cast.h"
#include "app/tools/number_text.h"
#include "coreobjects/records/cards.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/goods_windows.h"

REGISTER_COMPONENT(UIGoodsIcon, "GoodsIcon");

void UIGoodsIcon::OnCreate()
{
    if (!m_Shows.empty())
        Show(CoreID::FromCombined(m_Shows), m_Amount);
}

void UIGoodsIcon::Show(const CoreID& id, std::int64_t minimum, std::int64_t maximum)
{
    const GoodsLook look = GoodsLook::Of(id);
    // A portrait has a frame of its own.
    const bool isCard = id.Category == CoreObjects::Card::Category;
    Show(isCard ? Cast::Figure(id.ID) : look.Picture, maximum == 0 ? "" : KSGameTools::AmountText(minimum, maximum),
         look.Rarity, look.Name);
    m_ID = id;
}

void UIGoodsIcon::Show(Asset<Texture> picture, std::string_view amount, int rarity, std::string_view name)
{
    m_ID = {};
    m_Shows.clear();
    SetActive(m_Image, picture != nullptr);
    SetSprite(m_Image, std::move(picture));
    SetText(m_CountText, amount);
    SetText(m_NameText, name);
    if (m_Frame)
        m_Frame->Tint(RarityFrameColor(rarity));
}

void UIGoodsIcon::ShowInfo() { ShowGoodsInfo(m_ID); }
