/*
 * Gives each engine object a slot in one table and finds it again by index and generation.
 * Destruction raises the slot's generation before the slot is reused, so older handles to it find
 * nothing.
 */
#include "engine/core/ref.h"

namespace {

struct Entry
{
    EngineObject* Object = nullptr;
    // Starts at 1 because a handle with generation 0 is null.
    std::uint32_t Generation = 1;
};

struct Table
{
    std::vector<Entry> Entries;
    std::vector<std::uint32_t> Free;
};

Table& Handles()
{
    static Table* table = new Table; // Never freed: objects may outlive every other static.
    return *table;
}

} // namespace

EngineObject::EngineObject()
{
    Table& table = Handles();
    // A new slot goes through the free list too, so the steps below serve both cases.
    if (table.Free.empty()) {
        table.Free.push_back(static_cast<std::uint32_t>(table.Entries.size()));
        table.Entries.emplace_back();
    }
    m_Handle.Index = table.Free.back();
    table.Free.pop_back();
    m_Handle.Generation = table.Entries[m_Handle.Index].Generation;
    table.Entries[m_Handle.Index].Object = this;
}

EngineObject::~EngineObject()
{
    Table& table = Handles();
    Entry& entry = table.Entries[m_Handle.Index];
    entry.Object = nullptr;
    if (++entry.Generation != 0) // A slot whose generation counter has wrapped is retired.
        table.Free.push_back(m_Handle.Index);
}

EngineObject* EngineObject::Find(Handle handle)
{
    // Must precede the lookup: a null handle has index 0, which is another object's slot or lies
    // outside an empty table.
    if (handle.Generation == 0)
        return nullptr;
    const Entry& entry = Handles().Entries[handle.Index];
    // Once slot 5 has moved from generation 1 to 2, a handle with 5 and 1 gives null even if a new
    // object lives there.
    return entry.Generation == handle.Generation ? entry.Object : nullptr;
}

CopyScope::~CopyScope()
{
    // The originals must still be alive here. Clearing the links keeps a later Counterpart() from
    // returning clones of this pass.
    for (EngineObject* original : m_Originals)
        original->m_Copy = nullptr;
}

void CopyScope::Pair(EngineObject& original, EngineObject& copy)
{
    original.m_Copy = &copy;
    m_Originals.push_back(&original);
}
