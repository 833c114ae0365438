// The macros that declare record classes. One line declares a field: the getter, the setter, the schema with its
// defaults that the packer writes, and the form in the server's updates all come from it.
//
//     // One loading tip.
//     class GameTip : public CoreObject
//     {
//         RECORD(GameTip)
//         FIELD(int, Arena)            // lowest arena at which it is shown
//         FIELD(std::string, Prefab)   // its image; empty: none
//         FIELD(ETipType, Type)        // the panel that shows it
//         FIELD(int, Weight, 1)        // a third entry is the default, otherwise 0, false or empty
//         FIELD(CoreIDs, Card, "Card") // for ids it is the category that they belong to
//         FIELD(int, StringID, "String")                 // the same for a number that is a serial; 0 or less: none
//         FIELD(std::string, Skills, SerialsOf("Skill")) // and for a text, "101 205" or "Skill:101"
//         FIELDS(4, int, CardLv, "Card{0}Lv", 1)         // Card1Lv to Card4Lv, read by tip->CardLv(3)
//     };
//
// Types are int, std::int64_t, double, bool, std::string, CoreIDs and any enum class; enums accept numbers without an
// enumerator. Fields are read by tip->Arena() and written by tip->Arena(3); GameTip::Resolve(12) finds a record. To add
// a class: declare it in a header under records/, and name it in that header's .cpp file:
//
//     REGISTER_RECORDS(GameTip, GmConfig);
//
// Keep one declaration to a line, comment included: fields are found by their lines.
#pragma once

#include "base/format.h"
#include "base/unique_name.h"
#include "coreobjects/core_object.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace KESTOVA::CoreObjects {

// Reflection data of a record class.
struct RecordClass
{
    CoreSchema Declared; // every field with its default, in the order of the declaration
    CoreSchema Slots;    // the same without elements, which come from the data sheet
    std::unique_ptr<CoreObject> (*Make)();

    // A category without a class has plain records.
    static const RecordClass& Of(std::string_view category);
    static std::vector<std::string_view> Categories();
    static void Register(std::string_view category, CoreSchema declared, std::unique_ptr<CoreObject> (*make)());
};

// The category whose records a field refers to.
struct SerialsOf
{
    explicit SerialsOf(const char* category) : Name(category) {}
    const char* Name;
};

namespace Declaration {

constexpr int MaxLines = 500;

// Tag dispatch by line number: a call with a line's tag resolves to that line's field or, as the tags derive from each
// other, to the next field below it. This enumerates a class's fields without a second list.
template <int Number> struct Line : Line<Number + 1>
{
};
template <> struct Line<MaxLines>
{
};
template <int Number> struct Found
{
    static constexpr int Next = Number + 1;
};

template <class T> constexpr CoreValue::Type StoredType()
{
    using enum CoreValue::Type;
    if constexpr (std::is_same_v<T, std::int32_t>)
        return Int;
    else if constexpr (std::is_same_v<T, std::int64_t>)
        return Long;
    else if constexpr (std::is_same_v<T, double>)
        return Real;
    else if constexpr (std::is_same_v<T, bool>)
        return Boolean;
    else if constexpr (std::is_same_v<T, std::string>)
        return String;
    else if constexpr (std::is_same_v<T, CoreObjects::CoreIDs>)
        return CoreValue::Type::CoreIDs;
    else if constexpr (std::is_enum_v<T>)
        return UInt;
}

// Adds a field to the schema. Returns its slot.
int Field(CoreSchema& schema, CoreSchemaElement element);

template <class T> int Field(CoreSchema& schema, std::string name, T defaultValue = {})
{
    CoreSchemaElement element;
    element.Name = std::move(name);
    element.Type = StoredType<T>();
    element.DefaultValue = std::move(defaultValue);
    return Field(schema, std::move(element));
}

template <class T> int Field(CoreSchema& schema, std::string name, SerialsOf category)
{
    CoreSchemaElement element;
    element.Name = std::move(name);
    element.Type = StoredType<T>();
    element.RefCategory = category.Name;
    element.DefaultValue = T();
    return Field(schema, std::move(element));
}

template <class T, std::size_t Size>
requires std::is_same_v<T, CoreObjects::CoreIDs> || std::is_integral_v<T>
int Field(CoreSchema& schema, std::string name, const char (&category)[Size])
{
    return Field<T>(schema, std::move(name), SerialsOf(category));
}

// Numbered fields in consecutive slots. Returns the first slot.
template <class T, class... Rest> int Fields(CoreSchema& schema, int count, const char* names, const Rest&... rest)
{
    const int first = Field<T>(schema, Format(names, 1), rest...);
    for (int number = 2; number <= count; ++number)
        Field<T>(schema, Format(names, number), rest...);
    return first;
}

template <class Record, int From = 0> void AllFields(CoreSchema& schema)
{
    if constexpr (requires { Record::DeclareField(Line<From>(), schema); }) {
        using Found = decltype(Record::DeclareField(Line<From>(), schema));
        Record::DeclareField(Line<From>(), schema);
        AllFields<Record, Found::Next>(schema);
    }
}

CoreObject* Resolve(std::string_view category, std::int64_t serial);

} // namespace Declaration

template <class... Records> struct RegisterRecords
{
    RegisterRecords() { (Register<Records>(), ...); }

private:
    template <class Record> static void Register()
    {
        CoreSchema schema;
        Declaration::AllFields<Record>(schema);
        RecordClass::Register(Record::Category, std::move(schema),
                              []() -> std::unique_ptr<CoreObject> { return std::make_unique<Record>(); });
    }
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::RecordClass;
using KESTOVA::CoreObjects::RegisterRecords;
using KESTOVA::CoreObjects::SerialsOf;

#define RECORD(CLASS) RECORD_OF_CATEGORY(CLASS, #CLASS)

// For a class whose category is not its name, such as a template. Its registration fills s_SlotOfLine.
#define RECORD_OF_CATEGORY(CLASS, CATEGORY)                                                                            \
private:                                                                                                               \
    static inline std::array<std::uint16_t, KESTOVA::CoreObjects::Declaration::MaxLines> s_SlotOfLine;                 \
                                                                                                                       \
public:                                                                                                                \
    static constexpr std::string_view Category = CATEGORY;                                                             \
    static constexpr int FirstLine = __LINE__ + 1;                                                                     \
    static CLASS* Resolve(std::int64_t serial)                                                                         \
    {                                                                                                                  \
        return dynamic_cast<CLASS*>(KESTOVA::CoreObjects::Declaration::Resolve(Category, serial));                     \
    }

#define FIELD(TYPE, NAME, ...)                                                                                         \
    TYPE NAME() const { return ReadField<TYPE>(s_SlotOfLine[__LINE__ - FirstLine]); }                                  \
    void NAME(TYPE value) { WriteField<TYPE>(s_SlotOfLine[__LINE__ - FirstLine], std::move(value)); }                  \
    DECLARE_FIELD(Field<TYPE>(schema, #NAME __VA_OPT__(, ) __VA_ARGS__))

// COUNT fields that are named alike, with numbers from 1. Any other number reads as 0, false or empty.
#define FIELDS(COUNT, TYPE, NAME, NAMES, ...)                                                                          \
    TYPE NAME(int number) const                                                                                        \
    {                                                                                                                  \
        if (number < 1 || number > COUNT)                                                                              \
            return {};                                                                                                 \
        return ReadField<TYPE>(s_SlotOfLine[__LINE__ - FirstLine] + number - 1);                                       \
    }                                                                                                                  \
    DECLARE_FIELD(Fields<TYPE>(schema, COUNT, NAMES __VA_OPT__(, ) __VA_ARGS__))

#define DECLARE_FIELD(DECLARATION)                                                                                     \
    static auto DeclareField(KESTOVA::CoreObjects::Declaration::Line<__LINE__ - FirstLine>, CoreSchema& schema)        \
        ->KESTOVA::CoreObjects::Declaration::Found<__LINE__ - FirstLine>                                               \
    {                                                                                                                  \
        s_SlotOfLine[__LINE__ - FirstLine] = KESTOVA::CoreObjects::Declaration::DECLARATION;                           \
        return {};                                                                                                     \
    }

// Registers record classes under their categories.
#define REGISTER_RECORDS(...) static const RegisterRecords<__VA_ARGS__> UNIQUE_NAME(s_Registered)
