// The models and icons that the decks of a battle can bring onto the field, preloaded before it starts and cached until
// it ends.
#pragma once

#include "coreobjects/core_id.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/texture.h"

#include <map>

struct BattleSetup;
namespace CoreObjects {
class Card;
}

class BattleAssets
{
public:
    // Yields a frame now and then, so that the loading screen keeps moving. The set-up must outlive it.
    Routine LoadAll(const BattleSetup* setup);

    // A unit's model. One that wasn't preloaded is loaded on demand.
    Asset<Template> GetPrefab(std::int64_t unit);
    // The portrait of a "Unit", the icon of a "Card", "Skill" or "Buff"; null when it has none or no deck leads to it.
    Asset<Picture> GetSprite(const CoreID& id) const;

private:
    void LoadCard(const CoreObjects::Card& card);
    void LoadSkill(const CoreObjects::Card& card);
    void LoadEffect(std::int64_t skill);
    void LoadBuff(std::int64_t effect);

    std::map<std::int64_t, Asset<Template>> m_Prefabs;
    std::map<CoreID, Asset<Picture>> m_Sprites;
};
