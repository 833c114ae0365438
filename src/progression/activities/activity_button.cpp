// The town's button for the activity window. It keeps the badges of the tasks current, and hints at the free stones
// that visiting the game's pages brings.
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "engine/core/scene_object.h"
#include "net/client/record_watch.h"
#include "progression/activities/activity_requests.h"

class UIActivityButton final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("FreeGemsHint", &UIActivityButton::m_FreeGemsHint);
        type.Method("Open", &UIActivityButton::Open);
    }

    void Open() { LobbyActivities::ShowActivity(); }

    void OnLateUpdate() override
    {
        if (!m_Records.Changed())
            return;
        LobbyActivities::RefreshBadges();
        UpdateSocialMediaAchievementHints();
    }

private:
    void UpdateSocialMediaAchievementHints()
    {
        constexpr int TutorialOver = 500;
        const CoreObjects::Account& account = DataCenter::Account();
        if (account.Tutorial_Steps() >= TutorialOver)
            SetActive(m_FreeGemsHint, !KSGameTools::HasDoneAllSocialMediaAchievements(account));
    }

    Ref<SceneObject> m_FreeGemsHint;
    RecordWatch m_Records;
};
REGISTER_COMPONENT(UIActivityButton, "ActivityButton");
