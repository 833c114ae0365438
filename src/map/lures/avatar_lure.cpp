#include "map/lures/avatar_lure.h"

#include "engine/animation/animator.h"
#include "kit/audio/audio_manager.h"
#include "map/lures/lures.h"
#include "map/map_assets.h"

REGISTER_COMPONENT(KSAvatarLure, "AvatarLure");

Routine KSAvatarLure::CoUseLure()
{
    Destroy(m_Opening.Get());
    const CoreObjects::Lure* const lure = Lures::Current();
    if (!lure)
        co_return;
    AudioManager::PlaySound(m_OpenLureClip);
    m_Opening = MapAssets::SpawnLure(lure->Icon(), *m_LureDummy);
    if (!m_Opening || m_Opening->GetInChildren<Animator>().empty())
        co_return;
    const Ref<Animator> animation = m_Opening->GetInChildren<Animator>().front();
    co_await Until([=] { return !animation || !animation->Playing(); });
    Destroy(m_Opening.Get());
}

void KSAvatarLure::ShowActiveLure()
{
    Destroy(m_Ring.Get());
    if (Lures::SecondsLeft() <= 0)
        return;
    m_Ring = MapAssets::SpawnLure("Agent_" + Lures::Current()->Icon(), *m_MapLureDummy);
    KESTOVA::Coroutines::CoroutineManager::Start(m_CheckState, CoWaitSecondDisable());
}

// Uses wall-clock time: game time stops while the app is paused.
Routine KSAvatarLure::CoWaitSecondDisable()
{
    while (Lures::SecondsLeft() > 0)
        co_await Seconds(1);
    Destroy(m_Ring.Get());
}
