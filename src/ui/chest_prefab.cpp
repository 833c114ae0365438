#include "ui/chest_prefab.h"

REGISTER_COMPONENT(ChestPrefab, "ChestPrefab");
