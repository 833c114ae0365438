#include "server/server_player.h"

#include "engine/core/data_node.h"
#include "server/game_server.h"

namespace {

// The value in the type of its field, which tells whether two are the same.
std::string BytesOf(const CoreValue& value, const CoreSchemaElement& field)
{
    ByteWriter writer;
    value.writeWithType(writer, field.Type);
    return writer.Take();
}

DataNode ToNode(const CoreValue& value)
{
    if (value.type() != CoreValue::Type::CoreIDs)
        return DataNode::MakeText(value.ToString());
    DataNode list = DataNode::MakeList();
    for (const CoreID& id : value.ToCoreIDs())
        list.Add(DataNode::MakeText(id.CombinedID()));
    return list;
}

// What differs from the defaults, by name.
DataNode ToNode(const CoreObject& record)
{
    DataNode fields = DataNode::MakeMap();
    const CoreSchema& schema = record.Schema();
    for (std::size_t i = 0; i < schema.Elements().size(); ++i) {
        const CoreSchemaElement& field = schema.Elements()[i];
        const CoreValue* const value = record.Values().At(schema.SlotOfElement(i));
        if (value && BytesOf(*value, field) != BytesOf(field.DefaultValue, field))
            fields.Add(field.Name, ToNode(*value));
    }
    return fields;
}

} // namespace

ServerPlayer::ServerPlayer(GameServer& server, CoreObjects::Account& account, Files::Path file)
    : Server(server), Account(account), m_File(std::move(file))
{
}

std::vector<const CoreObject*> ServerPlayer::Records() const
{
    std::vector<const CoreObject*> records{&Account};
    for (std::size_t next = 0; next < records.size(); ++next) {
        const CoreSchema& schema = records[next]->Schema();
        for (std::size_t i = 0; i < schema.Elements().size(); ++i) {
            const CoreValue* const value = records[next]->Values().At(schema.SlotOfElement(i));
            if (!value)
                continue;
            for (const CoreID& id : value->ToCoreIDs()) {
                if (id.ID >= 0 || id.Category == CoreObjects::Account::Category) // Of the tables, or another player.
                    continue;
                const CoreObject* const named = Server.Records.getCoreObject(id);
                if (named && std::ranges::find(records, named) == records.end())
                    records.push_back(named);
            }
        }
    }
    return records;
}

void ServerPlayer::AddUpdates(MultiCoreObjectSync& updates)
{
    for (const CoreObject* const record : Records()) {
        const CoreSchema& schema = record->Schema();
        const auto [entry, isNew] = m_Told.try_emplace(record->ID());
        std::vector<std::string>& told = entry->second;
        told.resize(schema.Elements().size());
        CoreObjectSync changes{record->ID(), {}};
        for (std::size_t i = 0; i < told.size(); ++i) {
            const CoreSchemaElement& field = schema.Elements()[i];
            const CoreValue& value = record->getAttribute(field.Name);
            if (std::string bytes = BytesOf(value, field); bytes != told[i]) {
                told[i] = std::move(bytes);
                changes.Fields.emplace_back(field.Name, value);
            }
        }
        if (isNew)
            updates.Add(*record);
        else if (!changes.Fields.empty())
            updates.SyncList.push_back(std::move(changes));
    }
}

void ServerPlayer::Save()
{
    DataNode records = DataNode::MakeMap();
    for (const CoreObject* const record : Records())
        records.Add(record->ID().CombinedID(), ToNode(*record));
    std::string text = records.ToJson();
    if (text != m_Saved && Files::WritePrivate(m_File, text))
        m_Saved = std::move(text);
}
