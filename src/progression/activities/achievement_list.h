// The tabs of ACTIVITY_WINDOW: the achievements, or the tasks of one type. A tab fills itself when it is shown and
// refreshes with the player's records from then on.
#pragma once

#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/ui/controls/list_view.h"
#include "lobby/goods/countdown.h"
#include "net/client/record_watch.h"

namespace CoreObjects {
inline EnumNames Names(EAchievementType) { return {"Once", "Daily", "Newbie"}; }
} // namespace CoreObjects

// Needs a ListView on the same object, whose cells are the row and, for tasks, a header.
class UIAchievementList : public Component
{
public:
    static void Describe(auto& type) { type.Field("Type", &UIAchievementList::m_Type); }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

protected:
    virtual void Assign();

    std::vector<const CoreObjects::AchievementEntity*> m_Entities; // As shown.

private:
    CoreObjects::EAchievementType m_Type = CoreObjects::EAchievementType::Once;
    RecordWatch m_Records;
};

// Also counts down to the daily reset, and fetches the new tasks then.
class UIDaily final : public UIAchievementList
{
public:
    static void Describe(auto& type)
    {
        UIAchievementList::Describe(type);
        type.Field("Countdown", &UIDaily::m_Countdown);
    }

    void OnCreate() override;
    void OnDisable() override { m_RefreshTime = 0; }

private:
    void Assign() override;
    Routine CoFetchNewTasks();

    Ref<UICountdown> m_Countdown;
    int m_RefreshTime = 0; // What the countdown was started for.
};
