#include "lobby/goods/new_items.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/account_cache.h"
#include "net/client/session.h"

#include <map>

namespace KSNewType {

namespace {

struct Tracker
{
    Ref<EngineObject> Owner;
    std::map<CoreID, int> InBackpack;
};

Tracker& GetTracker() { return WLClient::Session::Current().Get<Tracker>(); }

} // namespace

bool IsStarted() { return bool(GetTracker().Owner); }

void Start(Ref<EngineObject> owner)
{
    if (IsStarted())
        return;
    GetTracker().Owner = owner;
    KSGameTools::OnBackpackCache.Add(owner, RefreshCountInBackpack);
    RefreshCountInBackpack();
}

void RefreshCountInBackpack()
{
    auto& counts = GetTracker().InBackpack;
    for (const auto* const card : ResolveAll<CoreObjects::CardEntity>(DataCenter::Account().CardBackpack()))
        counts[card->ID()] = card->Count();
    for (const auto* const item : ResolveAll<CoreObjects::ItemEntity>(DataCenter::Account().ItemBackpack()))
        counts[item->ID()] = item->Count();

    // Items held at the first count on a device aren't new.
    if (StoredSettings::Has(KSGlobalDefine::SAVEKEY_NEW_TYPE_STARTED))
        return;
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_NEW_TYPE_STARTED, 0);
    for (const auto& [entity, count] : counts)
        EraseNewItemFlags(entity);
}

bool HasItem(const CoreID& entity) { return GetTracker().InBackpack.contains(entity); }

int GetCount(const CoreID& entity) { return HasItem(entity) ? GetTracker().InBackpack[entity] : 0; }

bool IsNewItemFlags(const CoreID& entity) { return entity != CoreID() && StoredSettings::Int(ToItemKey(entity)) == 0; }

void EraseNewItemFlags(const CoreID& entity)
{
    if (!IsNewItemFlags(entity))
        return;
    StoredSettings::SetInt(ToItemKey(entity), 1);
    StoredSettings::Save();
}

std::string ToItemKey(const CoreID& entity) { return "NewItem:" + entity.CombinedID(); }

} // namespace KSNewType
