/*
 * Shows whether a supply point is ready, and opens its window when the camera has arrived. The
 * time stored in the place's reward drives this: each Refresh() compares it with the clock, so the
 * cooldown needs no timer of its own. From the tap until the camera is back, the effects stay
 * hidden.
 */
#include "map/playable/playable_supply.h"

#include "datacenters/game_config.h"
#include "engine/animation/animator.h"
#include "engine/graphics/renderer.h"
#include "lobby/lobby.h"
#include "map/map_hints.h"
#include "map/playable/supply_window.h"

REGISTER_COMPONENT(KSPlayableSupply, "PlayableSupply");

// Without a reward the time is 0, which counts as not on cooldown, so IsValid() tests the reward
// as well.
std::int64_t KSPlayableSupply::LaunchTime() const { return Place()->Reward ? Place()->Reward->Custom.IntValue : 0; }
bool KSPlayableSupply::Launch() const { return LaunchTime() > Time::UtcSeconds(); }

void KSPlayableSupply::Refresh(const AgentZones& before)
{
    if (Zones().Supply && !before.Supply && !Place()->Reward)
        RequestData();
    const bool showsEffect = !Launch() && !m_IsZoomed;
    SetActive(m_VFX1, showsEffect && Zones().Circle);
    SetActive(m_VFX2, showsEffect && !Zones().Circle);

    const auto remaining = static_cast<float>(LaunchTime() - Time::UtcSeconds());
    const int recovery = std::max(KSGameConfigDataCenter::GConfig().SupplyRecover(), 1);
    // Falls from 1 to 0 during the cooldown: with a recovery of 300 seconds and 75 left it is
    // 0.25, which makes "Hit" 0.2.
    const float shade = std::clamp(remaining / static_cast<float>(recovery), 0.0f, 1.0f);
    // The animator and the renderers are touched only when the shade has changed.
    if (shade != std::exchange(m_Shade, shade)) {
        m_Animator->Number("ToLaunch", Launch());
        SetOnRenderers(*m_Supply, "Hit", shade * 0.8f); // Towards the gray that the model has as its hit colour.
    }
}

bool KSPlayableSupply::IsValid()
{
    constexpr int RecoveringText = 1000403;
    if (!CheckReach())
        return false;
    const bool isReady = Place()->Reward && !Launch();
    if (!isReady)
        ShowMapHint(Launch() ? RecoveringText : NoDataText);
    return isReady;
}

void KSPlayableSupply::EVTPointerUp()
{
    ZoomIn();
    m_IsZoomed = true;
    m_Animator->Number("ToStart", 1);
}

void KSPlayableSupply::OnCompleteByZoomIn() { UILobby::Instance->PostWork(CoShowWindow(*this)); }

Routine KSPlayableSupply::CoShowWindow(Ref<KSPlayableSupply> supply)
{
    if (supply && supply->IsValid()) // The slot may have waited for the answer to an earlier pick-up here.
        co_await ShowWindow<KSUISupply>("SUPPLY_UI", supply->Place());
}

void KSPlayableSupply::OnStartByZoomOut() { m_Animator->Number("ToStart", 0); }
