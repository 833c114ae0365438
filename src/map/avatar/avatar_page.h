// The lobby's avatar page: a tab for each slot of the outfit lists the wearable items. A tap previews an item on the
// character, and one button equips it or buys it.
#pragma once

#include "app/content/outfit_loader.h"
#include "engine/ui/controls/list_view.h"
#include "lobby/goods/price.h"
#include "ui/paged_rect.h"

#include <functional>
#include <map>

class Toggle;
class UIAvatar;

// One cell of the list.
class UIOutfitPartItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UIOutfitPartItem::m_Icon);
        type.Field("Name", &UIOutfitPartItem::m_Name);
        type.Field("Worn", &UIOutfitPartItem::m_UseImg);
        type.Field("Locked", &UIOutfitPartItem::m_Locked);
        type.Field("Focused", &UIOutfitPartItem::m_Focused);
        type.Method("Click", &UIOutfitPartItem::OnGUIClick);
    }

    void Assign(const CoreObjects::OutfitItem& item, bool focused);

    std::function<void(std::int64_t)> OnChosen; // Not found through its parents: a guide may have lifted it.

private:
    void OnGUIClick() { OnChosen(m_Item); }

    Ref<Image> m_Icon;
    Ref<Label> m_Name;
    Ref<SceneObject> m_UseImg, m_Locked, m_Focused;
    std::int64_t m_Item = 0;
};

class UIAvatar final : public Component, public IPagedHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("View", &UIAvatar::m_View);
        type.Field("Preview", &UIAvatar::m_Outfit);
        type.Field("List", &UIAvatar::m_List);
        type.Field("PutOn", &UIAvatar::m_PutOnBtn);
        type.Field("Buy", &UIAvatar::m_BuyItBtn);
        type.Method("ShowTab", &UIAvatar::ShowTab);
        type.Method("PutOn", &UIAvatar::OnGUIPutOn);
        type.Method("Buy", &UIAvatar::OnGUIBuyIt);
    }

    void Focus(std::int64_t item); // 0: no preview; the character wears the player's own outfit.

    void OnCreate() override;
    void OnPageEnter() override;
    void OnPageLeave() override;

private:
    void ShowTab(int tab);
    void Redraw();
    void ShowWorn();
    void OnGUIPutOn();
    void OnGUIBuyIt();
    Routine Do_GetAllOutfits(CoreObjects::EOutfitType type);
    Routine Do_PutOnOutfit(CoreID item);
    Routine TryUse(CoreObjects::EGender gender);

    Ref<SceneObject> m_View; // Renders only while the page is shown.
    Ref<KSOutfitLoader> m_Outfit;
    Ref<ListView> m_List;
    Ref<SceneObject> m_PutOnBtn;
    Ref<UIPayButton> m_BuyItBtn;

    int m_Tab = 0;
    std::int64_t m_Focus = 0;
    std::map<CoreObjects::EOutfitType, std::vector<std::int64_t>> m_AllOutfitList; // Each type is fetched once.
};
