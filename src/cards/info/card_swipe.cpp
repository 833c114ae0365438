/*
 * Copies the card order of the open card page and finds the shown card in it, so that a drag or an
 * arrow can request its neighbour through ShowCardInfo.
 */
#include "cards/info/card_swipe.h"

#include "cards/page/card_page.h"
#include "lobby/goods/goods_windows.h"

REGISTER_COMPONENT(UICardSwipeLeft, "CardSwipe");

void UICardSwipeLeft::Assign(std::int64_t card)
{
    m_CardList.clear();
    if (UICardPage::Instance) {
        for (const UICard* const view : UICardPage::Instance->Deck().Cards())
            m_CardList.push_back(view->ID());
    }
    m_Index = std::ranges::find(m_CardList, card) - m_CardList.begin();
    // A missing card gets an index equal to the size. With five cards that is 5, and a step back
    // would reach 4, so the list is emptied to make CanStep fail both ways.
    if (m_Index == std::ssize(m_CardList))
        m_CardList.clear();
    SetActive(m_PrevArrow, CanStep(-1));
    SetActive(m_NextArrow, CanStep(1));
}

bool UICardSwipeLeft::CanStep(int by) const { return m_Index + by >= 0 && m_Index + by < std::ssize(m_CardList); }

void UICardSwipeLeft::Step(int by)
{
    if (!CanStep(by))
        return;
    const std::int64_t card = m_CardList[m_Index + by];
    ShowCardInfo({.Card = card, .Toolbar = OwnCard(card).obtained()});
}

void UICardSwipeLeft::DragEnd(PointerEvent& event)
{
    constexpr float SwipePixels = 75;
    if (const float travel = event.Position.x - event.PressPosition.x; std::abs(travel) > SwipePixels)
        Step(travel > 0 ? -1 : 1);
}
