// Shows a mark, and the number on it, while the counts of some badges add up to more than 0. It is attached to the
// button that the mark belongs to:
//
//   NotificationBadge: { Flags: [Achievement, Daily, Newbie], Mark: Badge, Count: Badge/Count }
//   children: [{ template: controls/badge }]
//
// An AudioTrigger on the same object plays when a count has risen.
#pragma once

#include "app/badges/badge_counts.h"
#include "engine/ui/text/label.h"

#include <map>

class NotificationBadge final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Flags", &NotificationBadge::m_Flags);
        type.Field("Mark", &NotificationBadge::m_Mark);
        type.Field("Count", &NotificationBadge::m_CountText);
    }

    void OnCreate() override;

private:
    void Show();

    std::vector<std::string> m_Flags; // names of WLNotification::ENotifyID
    Ref<SceneObject> m_Mark;
    Ref<Label> m_CountText; // optional
    std::map<WLNotification::ENotifyID, int> m_Counts;
};
