#include "map/map_access.h"

#include "map/location/gps_interface.h"
#include "map/playable/playable_branch.h"
#include "map/reports/place_reports.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(KSMapsExt, "MapsExt");

GpsInterface& KSMapsExt::GpsInterface() { return *Instance->m_GpsInterface; }
KSDynamicMapsService& KSMapsExt::DynamicMapsService() { return *Instance->m_DynamicMapsService; }
KSPlayableLocationsService& KSMapsExt::PlayableLocationsService() { return *Instance->m_PlayableLocationsService; }

SceneObject& KSMapsExt::RootOf(EPlayableLocationsType kind)
{
    const Ref<SceneObject> roots[] = {Instance->m_BranchRoot, Instance->m_SupplyRoot, Instance->m_AlienRoot};
    return *roots[static_cast<int>(kind)];
}

LatLng KSMapsExt::GetLatLng() { return GpsInterface().CurrentLatLng(); }
Vec3 KSMapsExt::ToScene(LatLng position) { return DynamicMapsService().ToScene(position); }
LatLng KSMapsExt::ToLatLng(Vec3 point) { return DynamicMapsService().ToLatLng(point); }

bool KSMapsExt::IsMapInFront()
{
    const UIGenericWindow* const top = UIWindowManager::Instance ? UIWindowManager::Instance->TopWindow() : nullptr;
    const bool isAsked = UIMessage::Instance && UIMessage::Instance->isShown();
    return UITownPage::IsCurrentPage() && !(top && top->isDisplayed()) && !isAsked;
}

void KSMapsExt::UnlockAllBranchFTUE() { Instance->StartTask(Instance->CoUnlockBranches()); }

Routine KSMapsExt::CoUnlockBranches()
{
    const std::vector<KSPlayableBranch*> found = m_BranchRoot->GetInChildren<KSPlayableBranch>(true);
    const std::vector<Ref<KSPlayableBranch>> branches(found.begin(), found.end());
    for (const Ref<KSPlayableBranch>& branch : branches) {
        if (branch)
            branch->FTUEUnlock();
        co_await Seconds(0.1);
    }
}
