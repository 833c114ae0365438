/*
 * Reads a data sheet from its binary image and writes it back. One set of Layout() functions
 * describes the section header for both directions: Reading and Writing offer the same calls, and
 * the one passed in decides which way the data flows. Each section yields a schema first, because
 * the rows carry no field types and can be read only with it. Read() returns a complete sheet or
 * throws, so a caller never sees half of one.
 */
#include "coreobjects/data_sheet.h"

#include "coreobjects/record_class.h"
#include "coreobjects/server_string.h"

#include <algorithm>
#include <stdexcept>
#include <type_traits>
#include <unordered_set>
#include <utility>

namespace KESTOVA::CoreObjects {

namespace {

// The header of a section.
struct SectionHead
{
    std::string Category;
    CoreSchema::StoreType Type = CoreSchema::StoreType::Static;
    std::vector<std::string> EnumList;
    std::vector<CoreSchemaElement> Elements;
};

// The binary layout, shared by reader and writer.
template <class Codec> void Layout(Codec& codec, std::string& text) { codec.Value(text); }

// The order of these calls is the file format, so a change here affects reader and writer alike.
template <class Codec> void Layout(Codec& codec, CoreSchemaElement& element)
{
    codec.Value(element.Name);
    codec.Value(element.Type);
    codec.Value(element.ElementType);
    codec.Value(element.RefCategory);
    codec.Unused(4 + 4 + 7 + 4);
    codec.Value(element.Index);
    codec.Value(element.DefaultValue);
    codec.Value(element.AppInfo);
}

template <class Codec> void Layout(Codec& codec, SectionHead& head)
{
    codec.Value(head.Category);
    codec.Value(head.Type);
    codec.Unused(4);
    codec.List(head.EnumList, 2);
    codec.Unused(4);
    // The smallest element takes 43 bytes: 2 for each of two empty strings, 4 for each of two
    // types, 19 unused, 4 for the index, 4 for the type code of a null default and 4 for the count
    // of extra values.
    codec.List(head.Elements, 43);
}

struct Reading
{
    ByteReader& Data;

    void Value(std::string& text) { text = CoreObjectExtensions::ReadServerString(Data); }
    void Value(std::uint32_t& number) { number = Data.UInt32(); }
    void Value(CoreValue& value) { value = CoreValue::read(Data); }
    // The code isn't checked against the enumerators, so an unknown one is kept as it is.
    template <class Enum>
    requires std::is_enum_v<Enum>
    void Value(Enum& code) { code = static_cast<Enum>(Data.Int32()); }
    void Value(std::map<std::string, CoreValue>& values)
    {
        // An entry takes at least 6 bytes: 2 for the length of its name and 4 for the type code of
        // its value.
        for (std::size_t count = Data.Count(Data.Int32(), 6); count > 0; --count) {
            std::string name = CoreObjectExtensions::ReadServerString(Data);
            if (!values.emplace(std::move(name), CoreValue::read(Data)).second)
                throw std::runtime_error("a field's extra values name one twice");
        }
    }
    void Unused(std::size_t bytes) { Data.Bytes(bytes); }

    // The minimum size of an entry bounds the count.
    template <class T> void List(std::vector<T>& list, std::size_t minBytes)
    {
        list.resize(Data.Count(Data.Int32(), minBytes));
        for (T& entry : list)
            Layout(*this, entry);
    }
};

struct Writing
{
    ByteWriter& Data;

    void Value(const std::string& text) { CoreObjectExtensions::WriteServerString(Data, text); }
    void Value(std::uint32_t number) { Data.UInt32(number); }
    void Value(const CoreValue& value) { value.write(Data); }
    template <class Enum>
    requires std::is_enum_v<Enum>
    void Value(Enum code) { Data.Int32(static_cast<std::int32_t>(code)); }
    void Value(const std::map<std::string, CoreValue>& values)
    {
        Data.Int32(static_cast<std::int32_t>(values.size()));
        for (const auto& [name, value] : values) {
            Value(name);
            Value(value);
        }
    }
    // Writes zeros, so whatever these bytes held in an image that was read is not preserved.
    void Unused(std::size_t bytes) { Data.Bytes(std::string(bytes, '\0')); }
    // The size matters only to Reading; it is accepted here so that Layout() can make the same
    // call on both.
    template <class T> void List(std::vector<T>& list, std::size_t)
    {
        Data.Int32(static_cast<std::int32_t>(list.size()));
        for (T& entry : list)
            Layout(*this, entry);
    }
};

CoreSchema ReadSchema(ByteReader& reader, const DataSheet::KnownSchemas& known)
{
    SectionHead head;
    Reading codec{reader};
    Layout(codec, head);

    const CoreSchema* const before = known ? known(head.Category) : nullptr;
    // Starting from the known schema, or else from the slots of the category's class, keeps every
    // existing name in its slot. New names are appended after them.
    CoreSchema schema = before ? *before : RecordClass::Of(head.Category).Slots;
    schema.Category = std::move(head.Category);
    schema.Type = head.Type;
    schema.EnumList = std::move(head.EnumList);
    std::unordered_set<std::string> names;
    for (CoreSchemaElement& element : head.Elements) {
        // SetElement() would silently replace the first of two equal names. Its result can't
        // reveal this, since it is also false when an element of the earlier schema is replaced.
        if (!names.insert(element.Name).second)
            throw std::runtime_error(schema.Category + " has the field " + element.Name + " twice");
        schema.SetElement(std::move(element));
    }
    return schema;
}

DataSheet::Row ReadRow(ByteReader& reader, const CoreSchema& schema)
{
    // Each row repeats its category, with a 16-bit length in front. A mismatch shows that the
    // reader is out of step with the data.
    if (reader.Bytes(reader.UInt16()) != schema.Category)
        throw std::runtime_error(schema.Category + " has a row of another category");
    const std::int64_t serial = reader.Int64();
    const std::size_t count = reader.Count(reader.Int32(), 2);
    // Values are matched to elements by position, so a different count would assign them to the
    // wrong fields.
    if (count != schema.Elements().size())
        throw std::runtime_error("a row of " + schema.Category + " has another number of fields than its category");
    return {serial, FieldValues::read(reader, schema, count)};
}

} // namespace

DataSheet DataSheet::Read(std::string_view image, const KnownSchemas& known)
{
    ByteReader reader(image);
    DataSheet sheet;
    std::unordered_set<std::string> categories;
    // A section takes at least 26 bytes: 22 for a header with an empty name and empty lists, and 4
    // for the row count.
    for (std::size_t sections = reader.Count(reader.Int32(), 26); sections > 0; --sections) {
        Section& section = sheet.Sections.emplace_back();
        section.Schema = ReadSchema(reader, known);
        if (!categories.insert(section.Schema.Category).second)
            throw std::runtime_error("the category " + section.Schema.Category + " comes twice");

        // A row takes at least 14 bytes: 2 for the category's length, 8 for the serial and 4 for
        // the field count.
        section.Rows.resize(reader.Count(reader.Int32(), 14));
        std::vector<std::int64_t> serials;
        serials.reserve(section.Rows.size());
        for (Row& row : section.Rows) {
            row = ReadRow(reader, section.Schema);
            serials.push_back(row.Serial);
        }
        // Sorting a separate list finds repeated serials and leaves the rows in sheet order: 5, 2,
        // 5 becomes 2, 5, 5, and the equal neighbours give 5 away.
        std::ranges::sort(serials);
        if (const auto twice = std::ranges::adjacent_find(serials); twice != serials.end())
            throw std::runtime_error(section.Schema.Category + " has the row " + std::to_string(*twice) + " twice");
    }
    return sheet;
}

std::string DataSheet::Write() const
{
    ByteWriter writer;
    writer.Int32(static_cast<std::int32_t>(Sections.size()));
    for (const Section& section : Sections) {
        const CoreSchema& schema = section.Schema;
        // A copy, because Layout() takes references that aren't const, as reading needs them.
        SectionHead head{schema.Category, schema.Type, schema.EnumList, schema.Elements()};
        Writing codec{writer};
        Layout(codec, head);

        writer.Int32(static_cast<std::int32_t>(section.Rows.size()));
        for (const Row& row : section.Rows) {
            CoreID::write(writer, {schema.Category, row.Serial});
            // Fields without a value of their own are filled with the default, since ReadRow()
            // demands one value per element. This happens in a copy, so the sheet stays unchanged,
            // but after reading the image back the row owns those values.
            FieldValues values = row.Values;
            for (std::size_t i = 0; i < schema.Elements().size(); ++i) {
                if (const std::size_t slot = schema.SlotOfElement(i); !values.At(slot))
                    values.Set(slot, schema.Default(slot));
            }
            values.write(writer, schema);
        }
    }
    return writer.Take();
}

} // namespace KESTOVA::CoreObjects
