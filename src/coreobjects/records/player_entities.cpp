#include "coreobjects/records/player_entities.h"

namespace CoreObjects {

static const RegisterRecords<AchievementEntity, EventEntity, ItemEntity, LureEntity, LureSpawnEntity, MissionEntity,
                             OutfitSuitEntity, RecommendEntity>
    s_Registered;

} // namespace CoreObjects
