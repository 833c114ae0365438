#include "map/lures/lure_backpack.h"

#include "app/content/sprite_manager.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "map/lures/lures.h"

REGISTER_COMPONENT(UILureBackpack, "LureBackpack");
REGISTER_COMPONENT(UILureBackpackItem, "LureBackpackItem");

void UILureBackpackItem::Assign(const CoreObjects::Lure& lure)
{
    m_CID = lure.SerialNumber();
    Object().Name(std::to_string(m_CID));
    SetSprite(m_Img, KSSpriteManager::GetSprite(lure.Icon()));
    SetText(m_Name, WLLocalization::Get(lure.Name().First().ID));
}

void UILureBackpackItem::RefreshCount()
{
    const CoreObjects::LureEntity* owned = nullptr;
    for (const CoreID& id : DataCenter::Account().LureBackpack())
        if (const auto* const entity = ResolveID<CoreObjects::LureEntity>(id);
            !owned && entity && entity->Template() == m_CID)
            owned = entity;
    m_EID = owned ? owned->SerialNumber() : 0;
    SetText(m_Num, owned ? owned->Count() : 0);
    SetActive(m_ImgMask, !owned || owned->Count() == 0);
}

void UILureBackpackItem::OnGUIUse() { Lures::ConfirmUseLure(m_EID, m_CID); }

void UILureBackpack::Show()
{
    UIAnimatedWindow::Show();
    if (m_Lures.empty())
        for (const CoreObjects::Lure* const lure : SheetRows<CoreObjects::Lure>())
            m_Lures.emplace_back(Instantiate(*m_Item, m_List.Get()).Get<UILureBackpackItem>())->Assign(*lure);
    for (const Ref<UILureBackpackItem>& item : m_Lures)
        item->RefreshCount();
}

void UILureBackpack::ShowSummary() { Lures::ShowScannerSummaryWindow(); }
