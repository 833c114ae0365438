// The window "LURE_BACKPACK_UI": every kind of lure, with how many of it the player owns.
#pragma once

#include "coreobjects/records/items.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "ui/windows/animated_window.h"

class UILureBackpackItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Img", &UILureBackpackItem::m_Img);
        type.Field("ImgMask", &UILureBackpackItem::m_ImgMask);
        type.Field("Name", &UILureBackpackItem::m_Name);
        type.Field("Num", &UILureBackpackItem::m_Num);
        type.Method("OnGUIUse", &UILureBackpackItem::OnGUIUse);
    }

    void Assign(const CoreObjects::Lure& lure); // The object is named after the serial.
    void RefreshCount();
    void OnGUIUse();

private:
    Ref<Image> m_Img;
    Ref<SceneObject> m_ImgMask; // Dims a lure that the player has none of.
    Ref<Label> m_Name, m_Num;
    std::int64_t m_CID = 0;
    std::int64_t m_EID = 0; // The owned LureEntity's serial; 0: none.
};

class UILureBackpack final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("List", &UILureBackpack::m_List);
        type.Field("Item", &UILureBackpack::m_Item);
        type.Method("ShowSummary", &UILureBackpack::ShowSummary);
    }

    void Show();
    void ShowSummary();

private:
    Ref<SceneObject> m_List;
    Asset<Template> m_Item;
    std::vector<Ref<UILureBackpackItem>> m_Lures;
};
