// Spawns the aliens without a place near the avatar: those of assigned missions, of events and of lures.
#pragma once

#include "datacenters/mission_lookups.h"
#include "kit/iks_singleton.h"

// Attached to the MapAlien of such a mission. It keeps the alien near the avatar and away from branches.
class KSMission final : public Component
{
public:
    static Vec3 PositionFor(bool isAssigned); // A random point of its ring around the avatar.

    CoreID CID; // The MissionEntity, EventEntity or LureSpawnEntity.

    void OnEnable() override { StartTask(CoStayAroundAvatar()); }

private:
    Routine CoStayAroundAvatar();
};

class KSMissionManager final : public IKSSingleton<KSMissionManager>, public MissionLookups
{
public:
    // Replaces all these aliens by those of the account's unfinished missions. Does nothing without a map.
    static void MissionRefresh();

    bool KeepsAliens = false; // For the tutorial: a refresh waits until this is over.

    void OnEnable() override;

private:
    Routine CoRefresh();
    Routine CoLure();
    void Create(const CoreID& entity);
    void RemoveEndedLureAliens();
    bool IsSpawned(const CoreID& entity) const;

    std::vector<Ref<KSMission>> m_Missions;
    bool m_NeedsRefresh = false;
};
