#include "map/aliens/playable_alien.h"

#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "map/aliens/alien_visibility.h"
#include "map/map_access.h"
#include "map/view/zoom_in.h"

REGISTER_COMPONENT(KSPlayableAlien, "PlayableAlien");

namespace {

constexpr int DefaultAppear = 100, DefaultLife = 300; // Seconds, for a mission without a card.
constexpr int RefetchDelay = 20;                      // After the due date, in case the server's clock is behind.

} // namespace

void KSPlayableAlien::Visible(bool visible)
{
    if (visible && !Visible())
        MapAlien::PlaySpawnSignal();
    m_AlienRoot->Active(visible);
}

void KSPlayableAlien::Refresh(const AgentZones& before)
{
    if (Zones().View && !before.View && !Place()->Alien)
        RequestData();
    if (m_Alien && Zones().AlienCulling != before.AlienCulling) {
        KSPlayableVisibilityController& controller = *KSPlayableVisibilityController::Instance;
        Zones().AlienCulling ? controller.AddVisible(*this) : controller.RemoveVisible(*this);
    }
    const auto& draw = Place()->Alien;
    if (draw && !draw->CoreIDs.empty() && KSMapsExt::IsMapInFront() && KSZoomIn::Instance->IsIdle())
        FollowDraw(*draw);
}

void KSPlayableAlien::FollowDraw(const CGameData& draw)
{
    const CoreID& missionID = draw.CoreIDs.front();
    if (draw.DueDate != std::exchange(m_DurDate, draw.DueDate)) {
        Unload();
        m_WasLoaded = false;
        m_Card = MissionLookups::DisplayAlien(missionID);
        m_Window = SpawnDrawing::AlienWindow::Of(m_DurDate, m_Card ? m_Card->Appear() : DefaultAppear,
                                                 m_Card ? m_Card->Life() : DefaultLife);
        m_RefetchAt = m_DurDate + RefetchDelay;
    }

    const std::int64_t now = Time::UtcSeconds();
    if (now < m_NextCheck)
        return;
    const bool isCaught = !draw.Custom.CIDs.empty() && draw.Custom.CIDs.front() == missionID;
    if (isCaught || now > m_Window.Disappear)
        Unload();
    else if (now >= m_Window.Appear && Zones().AlienCulling && !std::exchange(m_WasLoaded, true))
        Load(missionID);

    if (now >= m_RefetchAt && Zones().View) {
        m_RefetchAt = now + RefetchDelay;
        RequestData();
    }
}

void KSPlayableAlien::Load(const CoreID& missionID)
{
    m_NextCheck =
        Time::UtcSeconds() + static_cast<std::int64_t>(KSGameConfigDataCenter::GConfig().CreateAlienInterval_Mission());
    if (!m_Card)
        return;
    const int level =
        MissionLookups::GetMissionTargetLevel(MissionLookups::GetMission(missionID), DataCenter::Account());
    m_Alien = MapAlien::Spawn({m_Card, level, missionID, Place()->ID}, *m_AlienRoot);
    if (m_Alien)
        KSPlayableVisibilityController::Instance->AddVisible(*this);
}

void KSPlayableAlien::Unload()
{
    const Ref<MapAlien> alien = std::exchange(m_Alien, nullptr);
    if (!alien)
        return;
    if (KSPlayableVisibilityController::Instance)
        KSPlayableVisibilityController::Instance->RemoveVisible(*this);
    Destroy(&alien->Object());
}
