#include "battle/hud/hud_lookups.h"

#include "app/content/sprite_manager.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/cards.h"
#include "kit/localization.h"

namespace HudLookups {

std::string Text(const CoreIDs& texts) { return texts.empty() ? "" : WLLocalization::Get(texts.First().ID); }

std::string CardName(const CardData* card)
{
    const auto* const record = card ? CoreObjects::Card::Resolve(card->Serial) : nullptr;
    return record ? Text(record->Name()) : "";
}

Asset<Picture> SkillIcon(std::int64_t skill)
{
    const auto* const record = CoreObjects::Skill::Resolve(skill);
    return record ? KSSpriteManager::GetSprite(record->Icon()) : nullptr;
}

} // namespace HudLookups
