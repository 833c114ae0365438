#include "battle/session/battle_assets.h"

#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/records/battle/buffs.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "engine/core/world.h"
#include "kit/localization.h"
#include "simulation/battle_setup.h"
#include "simulation/battle_tables.h"

Routine BattleAssets::LoadAll(const BattleSetup* setup)
{
    constexpr double SecondsPerFrame = 0.4;
    std::vector<std::int64_t> serials{BattleTables::GuardianCardID};
    for (const BattleSetup::Player& player : setup->Players) {
        for (const CoreObjects::ScriptedCard& card : player.Deck) {
            serials.push_back(card.Card);
            if (const auto* const record = ResolveID<CoreObjects::Card>({"Card", card.Card}))
                serials.push_back(record->SPCard());
        }
        for (const CoreObjects::ScriptedCard& card : player.Starters)
            serials.push_back(card.Card);
    }

    const Clock& clock = World::Current().GetClock();
    double resumed = clock.RealTime();
    for (const std::int64_t serial : serials) {
        const CoreID id{"Card", serial};
        if (const auto* const card = ResolveID<CoreObjects::Card>(id)) {
            LoadCard(*card);
            LoadSkill(*card);
        }
        if (clock.RealTime() - resumed > SecondsPerFrame) {
            co_await NextFrame();
            resumed = clock.RealTime();
        }
    }
}

Asset<Template> BattleAssets::GetPrefab(std::int64_t unit)
{
    const auto [entry, isNew] = m_Prefabs.try_emplace(unit);
    if (isNew && !(entry->second = Cast::Model(unit)))
        Log::Error(Format("Load AI {0} Failed", unit));
    return entry->second;
}

Asset<Picture> BattleAssets::GetSprite(const CoreID& id) const
{
    const auto found = m_Sprites.find(id);
    return found != m_Sprites.end() ? found->second : nullptr;
}

void BattleAssets::LoadCard(const CoreObjects::Card& card)
{
    const std::string prefabs = card.Prefabs();
    for (const std::string_view id : Strings::Split(prefabs, ' ')) {
        // A projectile has no model of its own: it looks like its shooter's element.
        const std::int64_t unit = Numbers::ParseInt64(id).value_or(-1);
        if (unit >= 1 && !ResolveID<CoreObjects::Projectile>({"Projectile", unit}))
            GetPrefab(unit);
    }
}

void BattleAssets::LoadSkill(const CoreObjects::Card& card)
{
    const CoreID unitID{"Unit", card.CallID()};
    const auto* const unit = ResolveID<CoreObjects::Unit>(unitID);
    if (!unit)
        return;
    GetPrefab(unitID.ID);
    m_Sprites[unitID] = Cast::Portrait(card.SerialNumber());
    m_Sprites[{"Card", card.SerialNumber()}] = KSSpriteManager::GetSprite(card.Icon());
    LoadEffect(card.SpecialAbilityID());
    for (const int skill : unit->Skills())
        LoadEffect(skill);
}

void BattleAssets::LoadEffect(std::int64_t skill)
{
    const CoreID id{"Skill", skill};
    const auto* const record = ResolveID<CoreObjects::Skill>(id);
    if (!record || m_Sprites.contains(id)) // Skills can lead back to themselves.
        return;
    m_Sprites[id] = KSSpriteManager::GetSprite(record->Icon());
    for (const int number : {1, 2, 3})
        LoadBuff(record->EffectID(number));
    LoadEffect(record->TriggeredSkill());
    LoadEffect(record->ComboSkill());
}

void BattleAssets::LoadBuff(std::int64_t effect)
{
    constexpr int GivesBuffs = 2;
    const auto* const record = ResolveID<CoreObjects::Effect>({"Effect", effect});
    if (!record || record->EffectType() != GivesBuffs)
        return;
    for (const int column : {1, 3, 5}) {
        const CoreID id{"Buff", Numbers::ParseInt64(record->EffectCond(column)).value_or(0)};
        if (const auto* const buff = ResolveID<CoreObjects::Buff>(id)) {
            m_Sprites[id] = KSSpriteManager::GetSprite(buff->Icon());
            LoadEffect(buff->EndTriggeredSkill());
        }
    }
}
