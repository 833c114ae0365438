#include "lobby/paged_rect_interactive_enabler.h"

REGISTER_COMPONENT(PagedRectInteractiveEnabler, "DragSwitch");

void PagedRectInteractiveEnabler::Allow(bool dragging)
{
    if (m_PagedRect) // It may have been destroyed with the whole lobby.
        m_PagedRect->interactible(dragging);
}
