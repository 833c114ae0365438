// Lets the player drag from page to page only while its object is active. The shipped game doesn't use it.
#pragma once

#include "ui/paged_rect.h"

class PagedRectInteractiveEnabler final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Pages", &PagedRectInteractiveEnabler::m_PagedRect); }

    void OnEnable() override { Allow(true); }
    void OnDisable() override { Allow(false); }

private:
    void Allow(bool dragging);

    Ref<PagedRect> m_PagedRect;
};
