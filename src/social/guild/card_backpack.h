// CARD_BACKPACK_WINDOW: the player's cards that the guild can be asked for, by race. A tapped card shows its two
// buttons.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/countdown.h"
#include "ui/windows/animated_window.h"

class UICardBackPack final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Arena", &UICardBackPack::m_RequestArena);
        type.Field("Amounts", &UICardBackPack::m_RequestRare);
        type.Field("EpicDay", &UICardBackPack::m_SuperImg);
        type.Field("EpicDayEnd", &UICardBackPack::m_SuperTheEnds);
        type.Field("Empty", &UICardBackPack::m_Empty);
        type.Field("List", &UICardBackPack::m_List);
        type.Field("Focus", &UICardBackPack::m_FocusObject);
        type.Field("FocusFrame", &UICardBackPack::m_FocusFrame);
        type.Method("ShowDetails", &UICardBackPack::OnClickButton1);
        type.Method("Request", &UICardBackPack::OnClickButton2);
        type.Method("Refresh", &UICardBackPack::Refresh);
    }

    void Show();
    void Refresh();
    void LockToTop(bool on);

    static std::vector<CoreObjects::CardEntity*> GetBackpack(); // Those that can be asked for now.
    static std::string RequestAmounts(bool hasEpic);            // "Common ×12 or Rare ×1"

    void OnLateUpdate() override;

private:
    void Focus(int item);
    void OnClickButton1();
    void OnClickButton2();

    Ref<Label> m_RequestArena, m_RequestRare;
    Ref<SceneObject> m_SuperImg; // On days on which epic cards can be asked for.
    Ref<UICountdown> m_SuperTheEnds;
    Ref<SceneObject> m_Empty;
    Ref<ListView> m_List;                                // Its cells: the heading of a race, and a card.
    Ref<RectTransform> m_FocusObject;                    // Placed over the tapped card…
    Ref<RectTransform> m_FocusFrame;                     // …with its buttons below, which are scrolled into view.
    std::vector<const CoreObjects::CardEntity*> m_Cards; // The list's items. Null: a heading.
    int m_Focus = -1;
};
