#include "map/playable/map_tappable.h"

#include "coreobjects/global_string.h"
#include "kit/audio/audio_trigger.h"
#include "lobby/lobby.h"
#include "map/map_hints.h"
#include "map/map_world.h"
#include "map/town/town_page.h"
#include "map/view/zoom_in.h"

void MapTappable::Click(PointerEvent&)
{
    KSZoomIn& zoom = *KSZoomIn::Instance;
    if (!zoom.ZoomInFlag && zoom.IsIdle() && UILobby::Instance && IsValid())
        // Runs as the lobby's task, so that the mask is removed even if this object is destroyed.
        UILobby::Instance->StartTask(CoWaitPointUp(*this));
}

// Waits a moment, in case the same touch turns the page.
Routine MapTappable::CoWaitPointUp(Ref<MapTappable> tapped)
{
    KSZoomIn::Instance->ZoomInFlag = tapped;
    UILobby::Instance->EnableZoonInMask(true);
    co_await Seconds(0.1);
    UILobby::Instance->EnableZoonInMask(false);
    KSZoomIn::Instance->ZoomInFlag = nullptr;
    if (!tapped || !tapped->Running() || !UITownPage::IsCurrentPage())
        co_return;
    if (AudioTrigger* const sound = tapped->Object().Get<AudioTrigger>())
        sound->Play();
    tapped->EVTPointerUp();
}

bool MapTappable::CheckReach() const
{
    const bool isInReach = KSGameWorld::Instance->Avatar().ZonesAt(Object().WorldPosition()).Circle;
    if (!isInReach)
        ShowMapHint(KSGlobalString::MAP_OUT_OF_RANGE);
    return isInReach;
}
