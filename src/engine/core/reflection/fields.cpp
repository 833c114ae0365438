#include "engine/core/reflection/fields.h"

const Field* Description::FindField(std::string_view name) const
{
    for (const auto& field : m_Fields)
        if (field->Name() == name)
            return field.get();
    return nullptr;
}

const Method* Description::FindMethod(std::string_view name) const
{
    for (const auto& method : m_Methods)
        if (method->Name() == name)
            return method.get();
    return nullptr;
}

void Description::Read(void* object, const DataNode& map, const ReadContext* context) const
{
    if (map.GetKind() == DataNode::Kind::None)
        return;
    if (map.GetKind() != DataNode::Kind::Map)
        throw DataError(map, "fields with their values were expected");
    DataFaults faults;
    for (const DataNode& item : map.Items())
        faults.Try([&] {
            const Field* field = FindField(item.Key());
            if (!field)
                throw DataError(item, "there is no field '" + item.Key() + "' here");
            try {
                field->Read(object, item, context);
            } catch (const std::invalid_argument& error) { // A setter that refuses the value.
                throw DataError(item, error.what());
            }
        });
    faults.Throw();
}

DataNode Description::Write(const void* object) const
{
    DataNode map = DataNode::MakeMap();
    for (const auto& field : m_Fields)
        map.Add(field->Name(), field->Write(object));
    return map;
}

void Description::Add(std::unique_ptr<::Field> field)
{
    if (FindField(field->Name()))
        throw std::logic_error("a class describes the field " + field->Name() + " twice");
    m_Fields.push_back(std::move(field));
}

void Description::Add(std::unique_ptr<::Method> method) { m_Methods.push_back(std::move(method)); }
