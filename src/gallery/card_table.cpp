/*
 * Shows a card enlarged on a front layer and puts it away again. m_Copy doubles as the state:
 * while it is set, Open does nothing.
 */
#include "gallery/card_table.h"

#include "engine/animation/tween.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/group.h"

REGISTER_COMPONENT(CardTable, "CardTable");

void CardTable::Open(Ref<SceneObject> card)
{
    if (m_Copy || !card || !m_Front)
        return;
    m_Front->Active(true);
    m_Front->Get<Group>()->Alpha(0);
    Tween(m_Front).To("Group.Alpha", 1, 0.2f);

    // A copy flies in from the card's position.
    m_Copy = Instantiate(*card, m_Front.Get());
    Destroy(m_Copy->Get<Control>());
    m_Copy->WorldPosition(card->WorldPosition());
    Tween(m_Copy).Position({0, 0, 0}, 0.35f, Ease::OutBack);
    Tween(m_Copy).Scale(2.4f, 0.35f, Ease::OutBack);
}

void CardTable::Close()
{
    if (m_Copy)
        StartTask(CoClose());
}

Routine CardTable::CoClose()
{
    Tween(m_Front).To("Group.Alpha", 0, 0.2f);
    // Waits for the shrinking, since the layer and the copy must last until it is over.
    co_await Tween(m_Copy).Scale(1, 0.2f);
    SetActive(m_Front, false);
    Destroy(m_Copy.Get());
    // Lets Open work again.
    m_Copy = nullptr;
}
