// Serialization: how each type is read from content and stored JSON, written to JSON, and relinked when its object is
// cloned. Your own type takes part by describing its fields (see fields.h) or, for an enumeration, its names.
#pragma once

#include "base/numbers.h"
#include "engine/core/assets/asset.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/reflection/data_node.h"

#include <limits>
#include <optional>
#include <span>

// Resolves the names in a template. Plain data is read without one and can't hold references.
class ReadContext
{
public:
    virtual ~ReadContext() = default;
    virtual SceneObject& FindObject(const DataNode& path) const = 0;
    virtual BoundCall FindCall(const DataNode& node) const = 0;
    virtual std::optional<Color> FindColor(std::string_view name) const = 0;
};

// An enumeration declares its names, from 0 on, beside itself: `inline EnumNames Names(Align) { return {...}; }`
using EnumNames = std::vector<std::string_view>;

template <class T> struct Codec;

// Reads a value, or throws DataError with the file and line.
template <class T> void ReadValue(T& value, const DataNode& node, const ReadContext* context = nullptr)
{
    Codec<T>::Read(value, node, context);
}
template <class T> DataNode WriteValue(const T& value) { return Codec<T>::Write(value); }

// After cloning a tree: remaps references from the originals to their clones.
template <class T> void Relink(T& value)
{
    if constexpr (requires { Codec<T>::Relink(value); })
        Codec<T>::Relink(value);
}

template <> struct Codec<bool>
{
    static void Read(bool& value, const DataNode& node, const ReadContext*);
    static DataNode Write(bool value) { return DataNode::MakePlain(value ? "true" : "false"); }
};

template <std::integral T> struct Codec<T>
{
    static void Read(T& value, const DataNode& node, const ReadContext*)
    {
        const auto number = Numbers::ParseInt64(node.Scalar());
        if (!number || !std::in_range<T>(*number))
            throw DataError(node, "'" + node.Scalar() + "' is no whole number of this range");
        value = static_cast<T>(*number);
    }
    static DataNode Write(T value) { return DataNode::MakePlain(std::to_string(value)); }
};

template <std::floating_point T> struct Codec<T>
{
    static void Read(T& value, const DataNode& node, const ReadContext*)
    {
        const auto number = Numbers::ParseReal(node.Scalar());
        if (!number)
            throw DataError(node, "'" + node.Scalar() + "' is no number");
        value = static_cast<T>(*number);
    }
    static DataNode Write(T value) { return DataNode::MakePlain(Numbers::ToText(value)); }
};

template <> struct Codec<std::string>
{
    static void Read(std::string& value, const DataNode& node, const ReadContext*) { value = node.Scalar(); }
    static DataNode Write(const std::string& value) { return DataNode::MakeText(value); }
};

int ReadEnum(const DataNode& node, const EnumNames& names);
DataNode WriteEnum(int value, const EnumNames& names);

template <class T>
requires std::is_enum_v<T>
struct Codec<T>
{
    static void Read(T& value, const DataNode& node, const ReadContext*)
    {
        value = static_cast<T>(ReadEnum(node, Names(T{})));
    }
    static DataNode Write(T value) { return WriteEnum(static_cast<int>(value), Names(T{})); }
};

// Vectors of a fixed length; a scalar fills all elements.
void ReadNumbers(std::span<float> values, const DataNode& node);
DataNode WriteNumbers(std::span<const float> values);

template <int Count, glm::qualifier Q> struct Codec<glm::vec<Count, float, Q>>
{
    using Vector = glm::vec<Count, float, Q>;
    static void Read(Vector& value, const DataNode& node, const ReadContext*) { ReadNumbers({&value[0], Count}, node); }
    static DataNode Write(const Vector& value) { return WriteNumbers({&value[0], Count}); }
};

// "#rrggbb", "#rrggbbaa", or a colour of the theme, which may be followed by its opacity: "accent 50%".
template <> struct Codec<Color>
{
    static void Read(Color& value, const DataNode& node, const ReadContext* context);
    static DataNode Write(const Color& value);
};

template <class T> struct Codec<std::vector<T>>
{
    static void Read(std::vector<T>& value, const DataNode& node, const ReadContext* context)
    {
        if (node.GetKind() != DataNode::Kind::List)
            throw DataError(node, "a list was expected");
        value = std::vector<T>(node.Items().size());
        for (std::size_t i = 0; i < value.size(); ++i)
            ReadValue(value[i], node.Items()[i], context);
    }
    static DataNode Write(const std::vector<T>& value)
    {
        DataNode list = DataNode::MakeList();
        for (const T& item : value)
            list.Add(WriteValue(item));
        return list;
    }
    static void Relink(std::vector<T>& value)
    {
        for (T& item : value)
            ::Relink(item);
    }
};

// The object that a path in content names or, with `fits`, its first matching component.
EngineObject& FindTarget(const DataNode& path, const ReadContext* context, bool (*fits)(EngineObject&));

// A path inside the template: "Panel/Title", or a unique suffix of one.
template <class T> struct Codec<Ref<T>>
{
    static void Read(Ref<T>& value, const DataNode& node, const ReadContext* context)
    {
        if constexpr (std::is_same_v<T, SceneObject>)
            value = static_cast<T&>(FindTarget(node, context, nullptr));
        else
            value = dynamic_cast<T&>(FindTarget(
                node, context, [](EngineObject& component) { return dynamic_cast<T*>(&component) != nullptr; }));
    }
    static DataNode Write(const Ref<T>&) { return {}; }
    static void Relink(Ref<T>& value) { value = CopyScope::Counterpart(value); }
};

template <class T> struct Codec<Asset<T>>
{
    static void Read(Asset<T>& value, const DataNode& node, const ReadContext*)
    {
        value = LoadAsset<T>(node.Scalar(), &node);
    }
    static DataNode Write(const Asset<T>& value) { return value ? DataNode::MakeText(value->Name()) : DataNode(); }
};

// One call or a list of them: "Window.Close", or { Call: Window.SelectPage, With: 2 }.
template <class... Args> struct Codec<Event<Args...>>
{
    static void Read(Event<Args...>& value, const DataNode& node, const ReadContext* context)
    {
        if (!context)
            throw DataError(node, "calls can only stand in a template");
        value.Bound.clear();
        for (const DataNode& call : node.ItemsOrSelf())
            value.Bound.push_back(context->FindCall(call));
    }
    static DataNode Write(const Event<Args...>&) { return {}; }
    static void Relink(Event<Args...>& value)
    {
        for (BoundCall& call : value.Bound) {
            call.Target = CopyScope::Counterpart(call.Target);
            if (auto* object = std::get_if<Ref<SceneObject>>(&call.With))
                *object = CopyScope::Counterpart(*object);
        }
    }
};
