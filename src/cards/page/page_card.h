// One card on the card page: its view, with the marks for what the player can do with it.
#pragma once

#include "lobby/goods/card_view.h"
#include "lobby/goods/goods_look.h"

class UICardSlot;

class UICard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Visual", &UICard::m_Visual);
        type.Field("ObtainInfo", &UICard::m_ObtainInfoText);
        type.Field("Affordable", &UICard::m_AffordableMark);
        type.Field("Max", &UICard::m_MaxMark);
        type.Field("New", &UICard::m_NewImage);
        type.Field("AbilityReady", &UICard::m_AbilityReadyMark);
        type.Field("LimitEffect", &UICard::m_VFX);
    }

    void Assign(std::int64_t card);
    void Refresh();

    std::int64_t ID() const { return m_ID; }
    HeldCard Held() const { return OwnCard(m_ID); }
    bool IsNew() const;
    UICardSlot* origin() const; // Null while it is in no slot.

private:
    Ref<UICardInfoVisual> m_Visual;
    Ref<Label> m_ObtainInfoText; // How to obtain it, while it isn't owned.
    Ref<SceneObject> m_AffordableMark, m_MaxMark, m_NewImage, m_AbilityReadyMark, m_VFX;
    std::int64_t m_ID = 0;
};
