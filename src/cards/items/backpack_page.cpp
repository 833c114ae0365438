#include "cards/items/backpack_page.h"

#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "lobby/goods/card_view.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIBackpackItemsPage, "ItemBackpack");

void UIBackpackItemsPage::OnAssignForeground()
{
    UITabWindow::OnAssignForeground();
    Refresh();
}

void UIBackpackItemsPage::OnLateUpdate()
{
    if (m_Records.Changed())
        Refresh();
}

void UIBackpackItemsPage::Refresh()
{
    std::vector<std::int64_t> fragments, materials;
    for (const auto* const stack : ResolveAll<CoreObjects::ItemEntity>(DataCenter::Account().ItemBackpack())) {
        const auto* const item = CoreObjects::Item::Resolve(stack->Template());
        if (!item || stack->Count() <= 0)
            continue;
        const bool makesCard = CoreID::FromCombined(item->SynthesisTarget()).Category == CoreObjects::Card::Category;
        (makesCard ? fragments : materials).push_back(stack->Template());
    }
    const auto show = [this](std::vector<std::int64_t>& items, SceneObject& root, const Ref<SceneObject>& emptyNote) {
        std::ranges::sort(items);
        const auto views = ShowChildren<UICardInfoVisual>(root, *m_ItemPrefab, items.size());
        for (std::size_t i = 0; i < items.size(); ++i)
            views[i]->AssignAsItem(items[i], true);
        SetActive(emptyNote, items.empty());
    };
    show(fragments, *m_CardRoot, m_NoFragments);
    show(materials, *m_SpecialAbilityRoot, m_NoMaterials);
}
