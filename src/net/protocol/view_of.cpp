#include "net/protocol/view_of.h"

#include <stdexcept>

namespace {

using KESTOVA::CoreObjects::CoreObjectExtensions::ReadServerString;
using KESTOVA::CoreObjects::CoreObjectExtensions::WriteServerString;

// Without a schema the view's length is unknown, so the whole message is lost.
const CoreSchema& SchemaOf(const CoreObject& view, const CoreObjectManager& records)
{
    const std::string& category = view.Schema().Category;
    const CoreSchema* const schema = records.getSchema(category);
    if (!schema)
        throw std::runtime_error("a view is of the unknown category " + category);
    return *schema;
}

} // namespace

void ReadView(MessageReader& reader, CoreObject& view)
{
    const CoreSchema& schema = SchemaOf(view, reader.Records);
    for (std::int32_t left = reader.Int32(); left > 0; --left) {
        const std::string name = ReadServerString(reader);
        const CoreSchemaElement* const element = schema.getElement(name);
        if (!element)
            throw std::runtime_error("a view has the unknown field " + schema.Category + "." + name);
        // Floats are 32 bits here, not 64 as in a data sheet.
        CoreValue value =
            element->Type == CoreValue::Type::Real ? CoreValue::Real32(reader.Real32()) : element->read(reader);
        if (!value.isNull())
            view.setAttribute(name, std::move(value));
    }
}

void WriteView(MessageWriter& writer, const CoreObject& view)
{
    std::vector<std::pair<const CoreSchemaElement*, const CoreValue*>> fields;
    for (const CoreSchemaElement& element : SchemaOf(view, writer.Records).Elements())
        if (const CoreValue* const value = view.getOwnAttribute(element.Name))
            fields.emplace_back(&element, value);

    writer.Int32(static_cast<std::int32_t>(fields.size()));
    for (const auto& [element, value] : fields) {
        WriteServerString(writer, element->Name);
        if (element->Type == CoreValue::Type::Real)
            writer.Real32(static_cast<float>(value->ToReal()));
        else
            value->writeWithType(writer, element->Type);
    }
}
