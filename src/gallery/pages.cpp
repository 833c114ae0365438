/*
 * Keeps the child at index m_Shown active; Show swaps it for another and animates the new one as
 * far as it has the components.
 */
#include "gallery/pages.h"

#include "engine/animation/tween.h"
#include "engine/ui/group.h"
#include "engine/ui/rect_transform.h"

REGISTER_COMPONENT(Pages, "Pages");

void Pages::OnCreate()
{
    for (std::size_t i = 0; i < Object().ChildCount(); ++i)
        Object().Child(i).Active(static_cast<int>(i) == m_Shown);
}

void Pages::Show(int page)
{
    if (page == m_Shown || page < 0 || page >= static_cast<int>(Object().ChildCount()))
        return;
    // A later page starts 120 units to the right, an earlier one to the left: from 2 to 0, x
    // starts at -120.
    const float side = page > m_Shown ? 1 : -1;
    Object().Child(m_Shown).Active(false);
    m_Shown = page;

    SceneObject& shown = Object().Child(page);
    shown.Active(true);
    if (RectTransform* transform = RectTransform::Of(shown)) {
        transform->AnchoredPosition({120 * side, 0});
        Tween(shown).To("Rect.position", Vec2(0, 0), 0.3f);
    }
    if (Group* group = shown.Get<Group>()) {
        group->Alpha(0);
        Tween(shown).To("Group.Alpha", 1, 0.2f);
    }
}
