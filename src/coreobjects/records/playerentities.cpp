#include "coreobjects/records/playerentities.h"

namespace CoreObjects {

static const RegisterRecords<AchievementEntity, EventEntity, ItemEntity, LureEntity, LureSpawnEntity, MissionEntity,
                             OutfitSuitEntity, RecommendEntity>
    s_Registered;

} // namespace CoreObjects
