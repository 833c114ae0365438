#include "lobby/goods/card_view.h"

#include "app/tools/card_labels.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/items.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/goods_windows.h"

REGISTER_COMPONENT(UICardInfoVisual, "CardVisual");

void UICardInfoVisual::OnCreate()
{
    if (m_Assigned)
        return;
    if (const auto* const card = ResolveID<CoreObjects::Card>(m_AssetID))
        Assign(*card, 1, false);
    else if (ResolveID<CoreObjects::Item>(m_AssetID))
        AssignAsItem(m_AssetID.ID, true);
}

void UICardInfoVisual::OnLateUpdate()
{
    if (m_Records.Changed() && m_Redraw)
        std::exchange(m_Redraw, nullptr)(*this);
}

// Hides every optional part; each form then shows its own.
void UICardInfoVisual::ShowPicture(const CoreID& id)
{
    m_AssetID = id;
    m_Assigned = true;
    m_Redraw = nullptr;
    const GoodsLook look = GoodsLook::Of(id);
    SetSprite(m_Image, look.Picture);
    SetActive(m_Image, look.Picture != nullptr);
    SetText(m_NameText, look.Name);
    if (m_Frame)
        m_Frame->Tint(RarityFrameColor(look.Rarity));
    const auto* const card = ResolveID<CoreObjects::Card>(id);
    SetActive(m_SubTypeImage, card != nullptr);
    if (card)
        SetSprite(m_SubTypeImage, KSGameTools::Property2Sprite(card->SubType()));
    ShowLevel(0);
    SetActive(m_Bar, false);
    for (const auto& part : {m_CostFrame, m_SPActivatedFrame, m_TurnFrame})
        SetActive(part, false);
}

void UICardInfoVisual::ShowLevel(int level)
{
    SetText(m_LevelText, level < 1 ? "" : Format(WLLocalization::Get(KSGlobalString::LEVEL), level));
}

void UICardInfoVisual::Assign(std::int64_t card, int level)
{
    ShowPicture({std::string(CoreObjects::Card::Category), card});
    ShowLevel(level);
}

void UICardInfoVisual::Assign(const CoreObjects::Card& card, int level, bool isSPActivated)
{
    Assign(card.SerialNumber(), level);
    SetActive(m_CostFrame, true);
    SetText(m_CostText, card.Cost());
    const bool isPassive = card.SpecialAbilityType() == KSGlobalEnum::SPECIAL_ABILITY_TYPE::PASSIVE;
    SetActive(isPassive ? m_SPActivatedFrame : m_TurnFrame, isSPActivated);
}

void UICardInfoVisual::Assign(const HeldCard& card, int level)
{
    if (!card)
        return ShowPicture({});
    const bool owned = card.obtained();
    Assign(card.cardData(), !owned ? 0 : level != 0 ? level : card.level(), card.IsSPActivated());
    if (owned && !card.isLimit() && m_Bar) {
        SetActive(m_Bar, true);
        m_Bar->Show(card.Copies(), card.Evolution() ? card.Evolution()->Number() : 0);
    }
    m_Redraw = [id = card.ID(), level](UICardInfoVisual& view) { view.Assign(OwnCard(id), level); };
}

void UICardInfoVisual::AssignAsItem(std::int64_t item, bool showUpgrade)
{
    const auto* const record = CoreObjects::Item::Resolve(item);
    AssignAsItem(item, showUpgrade, record ? record->SynthesisCount() : 0);
}

void UICardInfoVisual::AssignAsItem(std::int64_t item, bool showUpgrade, int upgradeAvilibleCount)
{
    if (item == 0)
        return;
    const auto* const record = CoreObjects::Item::Resolve(item);
    if (!record)
        return Log::Error(Format("Item:{0} data not found", item));
    ShowPicture(record->ID());
    if (const std::int64_t held = CountHeld(record->ID()); m_Bar && (held != 0 || upgradeAvilibleCount != 0)) {
        SetActive(m_Bar, true);
        m_Bar->Show(held, upgradeAvilibleCount, showUpgrade);
    }
    m_Redraw = [=](UICardInfoVisual& view) { view.AssignAsItem(item, showUpgrade, upgradeAvilibleCount); };
}

void UICardInfoVisual::chroma(bool chroma)
{
    for (Image* const image : Object().GetInChildren<Image>(true))
        image->Gray(!chroma);
}

void UICardInfoVisual::OnGUI_Clicked()
{
    ShowGoodsInfo(m_AssetID, dynamic_cast<IGenericWindowHandler*>(m_WindowHandler.Get()));
}
