/*
 * Shows an icon with a text, and on a tap scrolls the enclosing view to the linked part.
 */
#include "cards/info/link_row.h"

#include "app/content/sprite_manager.h"
#include "ui/scroll_rect_animator.h"

REGISTER_COMPONENT(UICardInfoDetail, "LinkRow");

void UICardInfoDetail::Show(std::string_view icon, std::string_view text)
{
    SetSprite(m_Icon, KSSpriteManager::GetSprite(icon));
    SetText(m_Text, text);
}

void UICardInfoDetail::linkedTransform(RectTransform* part)
{
    m_LinkedTransform = part;
    // Background and button follow the link, so a row that leads nowhere doesn't look tappable.
    SetSprite(m_Background, part ? m_LinkBackground : nullptr);
    SetActive(m_LinkButton, part != nullptr);
}

void UICardInfoDetail::OnClick_LinkButton()
{
    constexpr float SmoothTime = 0.15f;
    ScrollRectAnimator* const view = Object().GetInParents<ScrollRectAnimator>();
    // Outside a ScrollRectAnimator, or without a link, a tap does nothing.
    if (view && m_LinkedTransform)
        view->AnimateVerticalTo(*m_LinkedTransform, SmoothTime);
}
