// The fields of a category of records: their types, their defaults, and the slot in which a record holds each value.
#pragma once

#include "coreobjects/core_value.h"
#include "coreobjects/name_map.h"

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

struct CoreSchemaElement
{
    std::string Name;
    CoreValue::Type Type = CoreValue::Type::Null;
    CoreValue::Type ElementType = CoreValue::Type::Null;
    std::string RefCategory; // the category that the field's serials, or its ids without a category, refer to
    std::uint32_t Index = 0;
    CoreValue DefaultValue;
    std::map<std::string, CoreValue> AppInfo;

    // One field's value, without its type.
    CoreValue read(ByteReader& reader) const;
};

class CoreSchema
{
public:
    enum class StoreType : std::int32_t
    {
        Static = 0,
        Dynamic = 1
    };

    static constexpr std::size_t None = -1;

    std::string Category;
    StoreType Type = StoreType::Static;
    std::vector<std::string> EnumList;

    const std::vector<CoreSchemaElement>& Elements() const { return m_Elements; }
    const CoreSchemaElement* getElement(std::string_view name) const;
    std::size_t ElementIndex(std::string_view name) const;

    // Adds the element, or replaces the one of the same name and returns false.
    bool SetElement(CoreSchemaElement element);

    // Declared fields come first, in the order of their class; the others follow. A slot never changes its name.
    std::size_t Slot(std::string_view name) const;
    std::size_t SlotOfElement(std::size_t index) const { return m_SlotOfElement[index]; }

    const CoreValue& Default(std::size_t slot) const
    {
        return slot < m_Defaults.size() ? m_Defaults[slot] : CoreValue::Null;
    }

    // The same names in the same slots, but no elements yet.
    CoreSchema WithoutElements() const;

private:
    struct Field
    {
        std::size_t Slot = None;
        std::size_t Element = None;
    };

    const Field* Find(std::string_view name) const;

    NameMap<Field> m_Fields;
    std::vector<CoreSchemaElement> m_Elements;
    std::vector<std::size_t> m_SlotOfElement;
    std::vector<CoreValue> m_Defaults; // by slot
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::CoreSchema;
using KESTOVA::CoreObjects::CoreSchemaElement;
