/*
 * Tweens both horizontal anchors of each marker alike, so anchors that start together stay
 * together on the way.
 */
#include "gallery/ease_race.h"

#include "engine/animation/tween.h"

REGISTER_COMPONENT(EaseRace, "EaseRace");

void EaseRace::OnEnable()
{
    for (const Runner& runner : m_Runners)
        for (const char* side : {"Rect.anchorMin.x", "Rect.anchorMax.x"})
            Tween(runner.Marker).To(side, 1, m_Seconds, runner.With).PingPong().Loops();
}
