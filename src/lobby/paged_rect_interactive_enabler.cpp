#include "lobby/paged_rect_interactive_enabler.h"

static const RegisterComponent<PagedRectInteractiveEnabler> registered("DragSwitch");

void PagedRectInteractiveEnabler::Allow(bool dragging)
{
    if (m_PagedRect) // It may have gone with the whole lobby.
        m_PagedRect->interactible(dragging);
}
