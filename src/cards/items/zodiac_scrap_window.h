// Reveals a bought zodiac scrap, and the player's progress toward its card.
#pragma once

#include "cards/items/crafted_card_window.h"
#include "coreobjects/records/player/player_entities.h"
#include "lobby/goods/held_bar.h"

class UIZodiacScrapWindow final : public UIShowSynthesizeWindow
{
public:
    static void Describe(auto& type)
    {
        UIShowSynthesizeWindow::Describe(type);
        type.Field("Gained", &UIZodiacScrapWindow::m_Num);
        type.Field("Bar", &UIZodiacScrapWindow::m_Bar);
    }

    void Assign(const CoreObjects::ItemEntity& entity); // Shows the window.

private:
    Ref<Label> m_Num;
    Ref<UIHeldBar> m_Bar;
};
