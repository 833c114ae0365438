// A sparse view of something that isn't the player's own: a record outside the store, with those fields only that the
// server has filled (coreobjects/records/player/views.h):
//
//   std::vector<ViewOf<CoreObjects::GuildView>> guilds;
//   Show(guilds[0]->Name());
//
// On the wire it is the number of fields, then for each its name and its value. Only the schema gives the value's type,
// and so where the next field begins.
#pragma once

#include "net/protocol/codec.h"

#include <memory>

void ReadView(MessageReader& reader, CoreObject& view);
void WriteView(MessageWriter& writer, const CoreObject& view);

// Copies share the record.
template <class Record> class ViewOf
{
public:
    const Record* operator->() const { return m_Record.get(); }
    const Record& operator*() const { return *m_Record; }
    Record* operator->() { return m_Record.get(); }
    Record& operator*() { return *m_Record; }

    static ViewOf Unpack(MessageReader& reader)
    {
        ViewOf view;
        ReadView(reader, *view);
        return view;
    }
    void Pack(MessageWriter& writer) const { WriteView(writer, *m_Record); }

private:
    std::shared_ptr<Record> m_Record =
        std::dynamic_pointer_cast<Record>(std::shared_ptr(CoreObjectManager::Instance().createProxy(Record::Category)));
};
