// Steps the card info window through the deck and the collection, by a swipe or the two arrows.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class UICardSwipeLeft final : public Component, public OnDrag
{
public:
    static void Describe(auto& type)
    {
        type.Field("Previous", &UICardSwipeLeft::m_PrevArrow);
        type.Field("Next", &UICardSwipeLeft::m_NextArrow);
        type.Method("Step", &UICardSwipeLeft::Step);
    }

    void Assign(std::int64_t card); // Swiping is disabled for a card that isn't in the list.

    void Drag(PointerEvent&) override {}
    void DragEnd(PointerEvent& event) override;

private:
    bool CanStep(int by) const;
    void Step(int by);

    Ref<SceneObject> m_PrevArrow, m_NextArrow;
    std::vector<std::int64_t> m_CardList;
    std::ptrdiff_t m_Index = 0;
};
