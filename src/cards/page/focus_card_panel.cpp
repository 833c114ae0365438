#include "cards/page/focus_card_panel.h"

#include "app/tools/unlocks.h"
#include "cards/page/card_page.h"
#include "kit/localization.h"
#include "lobby/goods/goods_windows.h"
#include "ui/scroll_rect_animator.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIFocusCardPanel, "FocusCard");

void UIFocusCardPanel::Focus(UICard& card)
{
    m_Focus = card;
    Refresh();
    Object().GetInParents<ScrollRectAnimator>()->AnimateVerticalToPreferred(*m_Frame, m_ViewportPadding,
                                                                            UICardPage::ScrollSeconds);
}

void UIFocusCardPanel::Discard()
{
    m_Focus = nullptr;
    Refresh();
}

void UIFocusCardPanel::Refresh()
{
    const UICardSlot* const slot = m_Focus ? m_Focus->origin() : nullptr;
    Object().Active(slot != nullptr);
    if (!slot)
        return;
    m_Card->Assign(m_Focus->ID());
    const bool isUnlocked = KSGameTools::IsUnlockDataBase();
    SetActive(m_UseButton, isUnlocked);
    SetActive(m_UseLockedButton, !isUnlocked);
    SetInteractable(m_UseButton, UICardPage::Instance->Deck().CanUse(m_Focus->ID()));
    m_Frame->RebuildNow();
    Object().WorldPosition(slot->Object().WorldPosition());
}

void UIFocusCardPanel::OnInfo()
{
    ShowCardInfo({.Card = m_Card->ID(), .Toolbar = true});
    Discard();
}

void UIFocusCardPanel::OnUse() { UICardPage::Instance->Deck().UseCard(m_Card->ID()); }

void UIFocusCardPanel::OnUseLocked()
{
    UIMessage::Instance->PopHint(WLLocalization::Get(UICardDeck::LockedText), 2);
    Discard();
}
