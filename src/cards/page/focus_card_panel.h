// Pops up over a tapped card of the collection, with the buttons Info and Use.
#pragma once

#include "cards/page/page_card.h"

class UIFocusCardPanel final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Card", &UIFocusCardPanel::m_Card);
        type.Field("Frame", &UIFocusCardPanel::m_Frame);
        type.Field("Use", &UIFocusCardPanel::m_UseButton);
        type.Field("UseLocked", &UIFocusCardPanel::m_UseLockedButton);
        type.Field("ViewportPadding", &UIFocusCardPanel::m_ViewportPadding);
        type.Method("Info", &UIFocusCardPanel::OnInfo);
        type.Method("Use", &UIFocusCardPanel::OnUse);
        type.Method("UseLocked", &UIFocusCardPanel::OnUseLocked);
        type.Method("Discard", &UIFocusCardPanel::Discard);
    }

    void Focus(UICard& card); // Also scrolls the card into view.
    void Discard();
    void Refresh(); // Call after the cards have changed or moved.

private:
    void OnInfo();
    void OnUse();
    void OnUseLocked();

    Ref<UICard> m_Card; // Its own view, which covers the focused one.
    Ref<RectTransform> m_Frame;
    Ref<Button> m_UseButton, m_UseLockedButton;
    Vec2 m_ViewportPadding{0, 0};
    Ref<UICard> m_Focus;
};
