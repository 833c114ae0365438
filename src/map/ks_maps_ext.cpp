#include "map/ks_maps_ext.h"

#include "map/location/gps_interface.h"
#include "map/playable/ks_playable_branch.h"
#include "map/reports/ks_playable_locations_service.h"
#include "map/tiles/ks_dynamic_maps_service.h"
#include "map/town/ui_town_page.h"
#include "ui/windows/ui_window_manager.h"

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
    return UITownPage::IsCurrentPage() && !(top && top->isDisplayed());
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
