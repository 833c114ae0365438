/*
 * Opening activates the object before its tweens start; closing is a coroutine, because the object
 * may go inactive only after the fade has ended.
 */
#include "gallery/popup.h"

#include "engine/animation/tween.h"
#include "engine/ui/group.h"

static const RegisterComponent<Popup> registered("Popup");

void Popup::Open()
{
    Object().Active(true);
    Object().Get<Group>()->Alpha(0);
    Tween(*this).To("Group.Alpha", 1, 0.15f);
    m_Window->Scale(Vec3(0.8f));
    Tween(m_Window).Scale(1, 0.3f, Ease::OutBack);
}

void Popup::Close() { StartTask(CoClose()); }

Routine Popup::CoClose()
{
    Tween(m_Window).Scale(0.9f, 0.12f);
    co_await Tween(*this).To("Group.Alpha", 0, 0.12f);
    Object().Active(false);
}
