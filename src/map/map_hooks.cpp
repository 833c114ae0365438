#include "map/map_hooks.h"

#include "map/map_hints.h"

void MapHooks::ShowComingSoon() { ShowMapHint(1091190); }
