#include "map/aliens/mission_aliens.h"

#include "coreobjects/records/player/player_entities.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "map/aliens/map_alien.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_assets.h"
#include "map/map_world.h"
#include "map/playable/playable_branch.h"
#include "map/tiles/tile_streaming.h"
#include "map/view/zoom_in.h"

#include <glm/geometric.hpp>

using CoreObjects::LureSpawnEntity;
using CoreObjects::MissionEntity;

REGISTER_COMPONENT(KSMissionManager, "MissionManager");

namespace {

bool IsUnfinished(const CoreID& entityID)
{
    const auto* const entity = entityID == CoreID::Empty ? nullptr : ResolveID<MissionEntity>(entityID);
    const auto* const mission = entity ? CoreObjects::Mission::Resolve(entity->Template()) : nullptr;
    return mission && entity->Count() < mission->Count();
}

// A spawn that the player has caught is no longer in the account's list.
bool IsLureSpawnPresent(const CoreID& id, std::int64_t now)
{
    const CoreIDs listed = DataCenter::Account().LureSpawns();
    const auto* const spawn = std::ranges::count(listed, id) ? ResolveID<LureSpawnEntity>(id) : nullptr;
    return spawn && !spawn->Mission().empty() && spawn->Spawn() <= now && now < spawn->Expire();
}

bool IsMapReady()
{
    return KSGameWorld::Instance && KSGameWorld::Instance->IsStarted() && KSMapsExt::GpsInterface().FirstMove();
}

} // namespace

Vec3 KSMission::PositionFor(bool isAssigned)
{
    constexpr float BranchRadius = 12;
    const auto branches = KSMapsExt::RootOf(EPlayableLocationsType::Branch).GetInChildren<KSPlayableBranch>();
    const KSMoveAvatar& avatar = KSGameWorld::Instance->Avatar();
    for (int tries = 1;; ++tries) {
        const Vec3 point =
            isAssigned ? avatar.RandomPositionAround(0.5f, 0.6f) : avatar.RandomPositionAround(0.2f, 0.3f);
        const auto covers = [&](const KSPlayable* branch) {
            return glm::distance(branch->Position(), point) < BranchRadius;
        };
        if (tries == 10 || std::ranges::none_of(branches, covers))
            return KSMapsExt::DynamicMapsService().OnSurface(point);
    }
}

// An alien that was left behind follows once the player has stopped.
Routine KSMission::CoStayAroundAvatar()
{
    const auto squaredDistance = [this] {
        return std::pow(KSGameWorld::Instance->Avatar().DistanceTo(Object().Position()), 2.0f);
    };
    while (true) {
        co_await Seconds(2);
        if (KSGameWorld::Instance->Avatar().ZonesAt(Object().Position()).Circle)
            continue;
        float before = 0;
        do {
            before = squaredDistance();
            co_await Seconds(3);
        } while (std::abs(squaredDistance() - before) >= 100 || !KSZoomIn::Instance->IsIdle());
        Object().Position(PositionFor(CID.Category == CoreObjects::Mission::Category));
        Object().Get<MapAlien>()->PlayPopup();
        MapAlien::PlaySpawnSignal();
    }
}

void KSMissionManager::MissionRefresh()
{
    if (Instance)
        Instance->m_NeedsRefresh = true;
}

void KSMissionManager::OnEnable()
{
    StartTask(CoRefresh());
    StartTask(CoLure());
}

Routine KSMissionManager::CoRefresh()
{
    while (true) {
        co_await Until(
            [this] { return m_NeedsRefresh && !KeepsAliens && IsMapReady() && KSZoomIn::Instance->IsIdle(); });
        m_NeedsRefresh = false;
        for (const Ref<KSMission>& mission : std::exchange(m_Missions, {}))
            if (mission)
                Destroy(&mission->Object());
        for (const CoreID& id : DataCenter::Account().MissionAssignBackpack())
            if (IsUnfinished(id))
                Create(id);
        for (const CoreID& id : DataCenter::Account().MissionEventBackpack())
            if (const auto* const event = ResolveID<CoreObjects::EventEntity>(id);
                event && IsUnfinished(event->Mission().First()))
                Create(id);
    }
}

Routine KSMissionManager::CoLure()
{
    while (true) {
        co_await Seconds(1);
        co_await Until([] { return IsMapReady() && KSMapsExt::IsMapInFront() && KSZoomIn::Instance->IsIdle(); });
        RemoveEndedLureAliens();
        const std::int64_t now = Time::UtcSeconds();
        const CoreIDs spawns = DataCenter::Account().LureSpawns();
        for (const CoreID& id : spawns)
            if (!IsSpawned(id) && IsLureSpawnPresent(id, now)) {
                Create(id);
                co_await Seconds(KSGameConfigDataCenter::GConfig().CreateAlienInterval_Lure());
            }
    }
}

void KSMissionManager::Create(const CoreID& entity)
{
    using CoreObjects::EMissionType;
    const CoreObjects::Mission* const mission = GetMission(entity);
    const CoreObjects::Card* const card = mission ? DisplayAlien(mission->ID()) : nullptr;
    if (!card)
        return;
    MapAlien* const alien = MapAlien::Spawn({card, GetMissionTargetLevel(mission, DataCenter::Account()), entity},
                                            KSGameWorld::Instance->AlienRoot(),
                                            KSMission::PositionFor(mission->Type() == EMissionType::Assign));
    if (!alien)
        return;
    m_Missions.emplace_back(alien->Object().Add<KSMission>())->CID = entity;
    MapAlien::PlaySpawnSignal();
    if (mission->Type() == EMissionType::Lure)
        MapAssets::Spawn("LureMark", alien->Body());
}

void KSMissionManager::RemoveEndedLureAliens()
{
    std::erase_if(m_Missions, [](const Ref<KSMission>& mission) {
        const bool hasEnded = mission && mission->CID.Category == LureSpawnEntity::Category &&
                              !IsLureSpawnPresent(mission->CID, Time::UtcSeconds());
        if (hasEnded)
            Destroy(&mission->Object());
        return hasEnded || !mission;
    });
}

bool KSMissionManager::IsSpawned(const CoreID& entity) const
{
    return std::ranges::any_of(m_Missions,
                               [&](const Ref<KSMission>& mission) { return mission && mission->CID == entity; });
}
