// The HUD's icons and texts for simulation objects.
#pragma once

#include "battle/engine/battle_tables.h"
#include "coreobjects/core_id.h"
#include "engine/graphics/texture.h"

namespace HudLookups {

std::string Text(const CoreIDs& texts); // the first one
std::string CardName(const CardData* card);
Asset<Picture> SkillIcon(std::int64_t skill);

} // namespace HudLookups
