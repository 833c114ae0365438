#include "lobby/goods/held_bar.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "engine/ui/rect_transform.h"

REGISTER_COMPONENT(UIHeldBar, "HeldBar");

void UIHeldBar::Show(std::int64_t held, std::int64_t needed, bool showNeeded)
{
    const bool isFull = needed <= 0, enough = held >= needed;
    const float part = isFull ? 1 : std::clamp(static_cast<float>(held) / static_cast<float>(needed), 0.0f, 1.0f);
    RectTransform::Of(m_Fill->Object())->AnchorMax({part, 1});
    m_Fill->Tint(isFull ? m_FullTint : enough ? m_EnoughTint : m_ShortTint);
    SetText(m_Text, isFull || !showNeeded ? KSGameTools::NumberText(held) : KSGameTools::ProgressText(held, needed));
    SetActive(m_EnoughMark, !isFull && showNeeded && enough);
}

void UIHeldBar::Count(int from, int to, int needed)
{
    Show(from, needed);
    m_Counting.Stop();
    const auto show = [this, needed](float held) { Show(std::lround(held), needed); };
    m_Counting = Tween(*this).Value(static_cast<float>(from), static_cast<float>(to), 1, show).Unscaled();
}
