/*
 * Keeps the disc's angle and the shown index in step. Show turns an index into a signed number of
 * steps and tweens the disc there. A drag sets the angle directly, relative to m_Grip, and its end
 * hands the nearest index back to Show.
 */
#include "gallery/hangar.h"

#include <cmath>

REGISTER_COMPONENT(Hangar, "Hangar");

void Hangar::OnCreate()
{
    if (!m_Aliens.empty())
        ShowTexts(m_Aliens[0]);
}

void Hangar::OnUpdate()
{
    // They face the player at any rotation of the disc.
    for (const Alien& alien : m_Aliens)
        alien.Figure->Object().Euler({0, 180 - m_Disc->Euler().y, 0});
}

void Hangar::Show(int alien)
{
    const int count = static_cast<int>(m_Aliens.size());
    if (alien < 0 || alien >= count)
        return;
    // Wrapped to 0..count - 1 first; more than half a turn then becomes a turn backwards. With 5
    // aliens, going from 0 to 4 gives 4, then -1.
    int steps = (alien - m_Shown + count) % count;
    if (steps > count / 2)
        steps -= count;
    m_Shown = alien;
    m_Angle += static_cast<float>(steps) * StepAngle();
    Tween(m_Disc).To("rotation.y", m_Angle, 0.7f, Ease::OutBack);
    // With 0 steps, the tween above still brings a slightly dragged disc back to rest.
    if (steps != 0) {
        ShowTexts(m_Aliens[alien]);
        OnTurn(alien);
    }
}

void Hangar::ShowTexts(const Alien& alien)
{
    SetText(m_Name, alien.Figure->Object().Name());
    SetText(m_Story, alien.Story);
    Tween(m_Light).To("Image.Tint", alien.Tint.WithAlpha(0.5f), 0.4f);
    Tween(m_Health).To("Rect.anchorMax.x", alien.Health, 0.5f);
    Tween(m_Attack).To("Rect.anchorMax.x", alien.Attack, 0.5f);
    Tween(m_Speed).To("Rect.anchorMax.x", alien.Speed, 0.5f);
}

void Hangar::AttackNow()
{
    if (!m_Aliens.empty())
        m_Aliens[m_Shown].Figure->Trigger("Attack");
}

void Hangar::Walk(bool walk)
{
    for (const Alien& alien : m_Aliens)
        alien.Figure->Number("Speed", walk ? 1 : 0);
}

void Hangar::Click(PointerEvent&) { AttackNow(); }

void Hangar::DragBegin(PointerEvent&) { m_Grip = m_Angle; }

void Hangar::Drag(PointerEvent& event)
{
    constexpr float DegreesPerPixel = 0.25f;
    m_Angle = m_Grip - (event.Position.x - event.PressPosition.x) * DegreesPerPixel;
    Tween(m_Disc).To("rotation.y", m_Angle, 0.08f);
}

void Hangar::DragEnd(PointerEvent&)
{
    // Snaps to the alien nearest to the front.
    const int count = static_cast<int>(m_Aliens.size());
    // With 6 aliens a step is 60 degrees, so a drag of 100 rounds to 2 steps. The angle returns to
    // m_Grip first, because Show adds the steps itself.
    const int steps = static_cast<int>(std::lround((m_Angle - m_Grip) / StepAngle()));
    m_Angle = m_Grip;
    Show(((m_Shown + steps) % count + count) % count);
}
