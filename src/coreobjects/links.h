// Follows the links between records of one category.
#pragma once

#include "coreobjects/core_object_manager.h"

#include <algorithm>
#include <unordered_set>
#include <vector>

// Breadth-first from the record. Each is visited once, so a cycle in the data does no harm.
template <class Record>
std::vector<Record*> FollowLinks(Record& first, CoreObjectManager& store = CoreObjectManager::Current())
{
    std::vector<Record*> reached{&first};
    std::unordered_set<const Record*> seen{&first};
    for (std::size_t i = 0; i < reached.size(); ++i) {
        for (const std::int64_t serial : reached[i]->Links()) {
            Record* const next = serial < 0 ? nullptr : store.getCoreObject<Record>(first.ID().Category, serial);
            if (next && seen.insert(next).second)
                reached.push_back(next);
        }
    }
    return reached;
}

// Whether the record is part of a cycle.
inline bool IsInLoop(CoreObject& record, CoreObjectManager& store = CoreObjectManager::Current())
{
    return std::ranges::any_of(FollowLinks(record, store), [&](const CoreObject* reached) {
        return std::ranges::count(reached->Links(), record.SerialNumber()) > 0;
    });
}
