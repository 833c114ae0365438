#include "cards/page/player_deck.h"

#include "base/log.h"

REGISTER_COMPONENT(UIPlayerDeck, "PlayerDeck");

void UIPlayerDeck::SetCard(std::size_t index, std::int64_t card, int level)
{
    if (index >= m_Cards->ChildCount())
        return Log::Error("[UIReviewPlayer] out of image index");
    m_Cards->Child(index).Get<UICardInfoVisual>()->Assign(card, level);
}
