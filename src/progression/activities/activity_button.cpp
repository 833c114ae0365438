// The town's button for the activity window. It keeps the badges of the tasks current, and the hint at free stones.
#include "engine/core/component.h"
#include "net/client/record_watch.h"
#include "progression/activities/activity_requests.h"

class UIActivityButton final : public Component
{
public:
    static void Describe(auto& type) { type.Method("Open", &UIActivityButton::Open); }

    void Open() { LobbyActivities::ShowActivity(); }

    void OnLateUpdate() override
    {
        if (!m_Records.Changed())
            return;
        LobbyActivities::RefreshBadges();
        LobbyActivities::UpdateSocialMediaAchievementHints();
    }

private:
    RecordWatch m_Records;
};
REGISTER_COMPONENT(UIActivityButton, "ActivityButton");
