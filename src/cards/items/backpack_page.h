// The player's materials and card fragments, a tab for each.
#pragma once

#include "engine/core/assets/templates.h"
#include "net/client/record_watch.h"
#include "ui/windows/tab_window.h"

class UIBackpackItemsPage final : public UITabWindow
{
public:
    static void Describe(auto& type)
    {
        UITabWindow::Describe(type);
        type.Field("Fragments", &UIBackpackItemsPage::m_CardRoot);
        type.Field("Materials", &UIBackpackItemsPage::m_SpecialAbilityRoot);
        type.Field("NoFragments", &UIBackpackItemsPage::m_NoFragments);
        type.Field("NoMaterials", &UIBackpackItemsPage::m_NoMaterials);
        type.Field("Item", &UIBackpackItemsPage::m_ItemPrefab);
    }

    void Refresh();

    void OnAssignForeground() override;
    void OnLateUpdate() override;

private:
    Ref<SceneObject> m_CardRoot, m_SpecialAbilityRoot, m_NoFragments, m_NoMaterials;
    Asset<Template> m_ItemPrefab;
    RecordWatch m_Records;
};
