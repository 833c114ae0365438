#include "map/capture_alien.h"

#include "kit/content_names.h"
#include "map/aliens/map_alien.h"
#include "map/aliens/mission_aliens.h"
#include "map/aliens/playable_alien.h"

void CaptureAlien::Assign(MapAlien& alien)
{
    AlienOnMap = alien;
    CardData = alien.CardData();
    LatLng = alien.Latlng();
    Level = alien.Level();
    IsQATools = alien.PlaceID() == KSGlobalDefine::QA_TOOLS_KEYWORD;
    if (IsQATools)
        return;
    IsCreateByMission = alien.Object().Get<KSMission>() != nullptr;
    if (IsCreateByMission) {
        MissionCID = alien.MissionID();
    } else if (const auto* const holder = alien.Object().GetInParents<KSPlayableAlien>()) {
        CellID = holder->Place()->CellID;
        PlaceID = holder->Place()->ID;
        PlaceAlienCID = alien.MissionID();
    }
}
