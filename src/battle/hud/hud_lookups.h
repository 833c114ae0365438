// The HUD's icons and texts for simulation objects.
#pragma once

#include "coreobjects/core_id.h"
#include "engine/graphics/texture.h"
#include "simulation/battle_tables.h"

namespace HudLookups {

std::string Text(const CoreIDs& texts); // the first one
std::string CardName(const CardData* card);
Asset<Picture> SkillIcon(std::int64_t skill);

} // namespace HudLookups
