// The map object of a place that carries aliens. It shows the rolled alien during its time window, unless the player
// has caught it, and requests a reroll when one is due.
#pragma once

#include "map/aliens/map_alien.h"
#include "map/playable/playable.h"

class KSPlayableAlien final : public KSPlayable
{
public:
    static void Describe(auto& type)
    {
        KSPlayable::Describe(type);
        type.Field("AlienRoot", &KSPlayableAlien::m_AlienRoot);
    }

    const Ref<MapAlien>& Alien() const { return m_Alien; } // Null while there is no alien.

    // Only the visibility controller sets it.
    bool Visible() const { return m_AlienRoot->Active(); }
    void Visible(bool visible);

    void Unload();

    void OnDestroy() override { Unload(); }

private:
    void Refresh(const AgentZones& before) override;
    bool IsValid() override { return false; } // The alien itself handles taps.
    void FollowDraw(const CGameData& draw);
    void Load(const CoreID& missionID);

    Ref<SceneObject> m_AlienRoot;
    Ref<MapAlien> m_Alien;

    // The due date of the last roll handled.
    std::int64_t m_DurDate = 0;
    const CoreObjects::Card* m_Card = nullptr;
    SpawnDrawing::AlienWindow m_Window;
    bool m_WasLoaded = false;
    std::int64_t m_RefetchAt = 0;
    std::int64_t m_NextCheck = 0; // A roll that was shown is left alone for a while.
};
