/*
 * Adds up the counts of the badges named in Flags and shows the mark while the sum is above 0.
 * OnCreate loads the stored counts, and afterwards each event replaces one of them and redraws.
 */
#include "app/badges/notification_badge.h"

#include "base/log.h"
#include "engine/core/scene_object.h"
#include "kit/audio/audio_trigger.h"

REGISTER_COMPONENT(NotificationBadge, "NotificationBadge");

void NotificationBadge::OnCreate()
{
    for (const std::string& name : m_Flags) {
        if (const WLNotification::ENotifyID flag = WLNotification::FromName(name))
            m_Counts[flag] = WLNotification::Check(flag);
        else
            Log::Error("there is no badge " + name);
    }
    WLNotification::OnEVTNotify().Add(*this, [this](WLNotification::ENotifyID flag, int count) {
        if (!m_Counts.contains(flag))
            return;
        AudioTrigger* const sound = Object().Get<AudioTrigger>();
        // The exchange stands before the test of sound, so the new count is kept even without an
        // AudioTrigger. Going from 2 to 3 plays the sound; 3 to 3 or 3 to 0 doesn't.
        if (std::exchange(m_Counts[flag], count) < count && sound)
            sound->Play();
        Show();
    });
    Show();
}

void NotificationBadge::Show()
{
    int total = 0;
    // A count that was never stored is -1 and must not lower the sum: -1 and 2 make 2.
    for (const auto& [flag, count] : m_Counts)
        total += std::max(count, 0);
    SetText(m_CountText, total);
    SetActive(m_Mark, false); // Restarts its animation.
    SetActive(m_Mark, total > 0);
}
