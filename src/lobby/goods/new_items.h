// The new-item tracker: how many of each card and item the player held before the last grant, so that rewards can count
// up from there, and which of them are still unseen. Ids are those of CardEntity and ItemEntity records.
#pragma once

#include "coreobjects/core_id.h"
#include "engine/core/ref.h"

namespace KSNewType {

// Snapshots the counts now, and at every KSGameTools::AccountCache(true) while the owner lives. Later calls are
// ignored.
void Start(Ref<EngineObject> owner);
bool IsStarted();
void RefreshCountInBackpack();

bool HasItem(const CoreID& entity); // Whether it was held at the last snapshot.
int GetCount(const CoreID& entity);

bool IsNewItemFlags(const CoreID& entity);
void EraseNewItemFlags(const CoreID& entity);
std::string ToItemKey(const CoreID& entity);

} // namespace KSNewType
