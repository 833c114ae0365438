// ACCOUNT_UPGRADE_UI, the level-up window. The lobby checks for a new level after its start, after each reveal and
// after a card's level-up.
#pragma once

#include "engine/audio/sound.h"
#include "ui/windows/animated_window.h"

class KSUIAccountUpgrade final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Level", &KSUIAccountUpgrade::m_Lv);
        type.Field("Sound", &KSUIAccountUpgrade::m_Sound);
        type.Field("Counter", &KSUIAccountUpgrade::m_ExpLabel);
        type.Field("CounterDelay", &KSUIAccountUpgrade::m_ExpDelay);
        type.Field("CounterDuration", &KSUIAccountUpgrade::m_ExpDuration);
        type.Field("ActionPoints", &KSUIAccountUpgrade::m_APLabel);
        type.Field("ActionPointsDelay", &KSUIAccountUpgrade::m_APDelay);
        type.Field("ActionPointsDuration", &KSUIAccountUpgrade::m_APDuration);
    }

    void Assign(); // Call once it is shown.

private:
    Routine CoCountLevel(int level);
    Routine CoCountActionPoints(int before, int after);

    Ref<Label> m_Lv, m_ExpLabel, m_APLabel;
    Asset<Sound> m_Sound;
    float m_ExpDelay = 3, m_ExpDuration = 1, m_APDelay = 1, m_APDuration = 0.5f; // Seconds.
};

// Runs in the lobby's slot. Shows the window after the delay if the level has risen since the player last closed it,
// else plays the strip's effect for new experience. Completes when the window has closed.
Routine CoShowAccountUpgradeUI(float delay);
