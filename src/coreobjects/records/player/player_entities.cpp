#include "coreobjects/records/player/player_entities.h"

namespace CoreObjects {

REGISTER_RECORDS(AchievementEntity, EventEntity, ItemEntity, LureEntity, LureSpawnEntity, MissionEntity,
                 OutfitSuitEntity, RecommendEntity);

} // namespace CoreObjects
