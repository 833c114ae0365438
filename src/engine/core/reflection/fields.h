// Reflection: the fields and methods that content may set and call, declared once in a static member function.
//
//   class Spinner : public Component
//   {
//   public:
//       static void Describe(auto& type)
//       {
//           type.Field("Speed", &Spinner::m_Speed);
//           type.Method("Stop", &Spinner::Stop);
//       }
//
// Templates, copying, animation tracks, control bindings and stored JSON all use it. A class that extends another
// described one calls that one's Describe(type) first. Plain structs used as fields are described the same way.
#pragma once

#include "engine/core/reflection/animated_value.h"
#include "engine/core/reflection/codec.h"

#include <bit>

class Field
{
public:
    explicit Field(std::string_view name) : m_Name(name) {}
    virtual ~Field() = default;
    const std::string& Name() const { return m_Name; }

    // The object is of the class that was described.
    virtual void Read(void* object, const DataNode& node, const ReadContext* context) const = 0;
    virtual DataNode Write(const void* object) const = 0;
    virtual void Copy(const void* from, void* to) const = 0;

    // For animation: a value from content, parsed once to be set many times.
    using Setter = std::function<void(void* object)>;
    virtual Setter ReadSetter(const DataNode& node, const ReadContext* context) const = 0;

    // For animation: the value as numbers, if it has channels.
    using Numbers = AnimatedNumbers;
    virtual int Channels() const = 0;
    virtual Numbers ReadNumbers(const DataNode& node, const ReadContext* context) const = 0;
    virtual Numbers GetNumbers(const void* object) const = 0;
    virtual void SetNumbers(void* object, const Numbers& numbers) const = 0;

private:
    std::string m_Name;
};

class Method
{
public:
    explicit Method(std::string_view name) : m_Name(name) {}
    virtual ~Method() = default;
    const std::string& Name() const { return m_Name; }

    // The event's own argument is used when the method takes one and content gives none.
    virtual void Call(void* object, const Argument& argument) const = 0;
    virtual bool TakesArgument() const = 0;
    virtual Argument ReadArgument(const DataNode& node, const ReadContext* context) const = 0;

private:
    std::string m_Name;
};

class Description
{
public:
    const std::vector<std::unique_ptr<::Field>>& Fields() const { return m_Fields; }
    const ::Field* FindField(std::string_view name) const;
    const ::Method* FindMethod(std::string_view name) const;

    // Sets the fields that the map names; an unknown one is an error.
    void Read(void* object, const DataNode& map, const ReadContext* context) const;
    DataNode Write(const void* object) const;

protected:
    void Add(std::unique_ptr<::Field> field);
    void Add(std::unique_ptr<::Method> method);

private:
    std::vector<std::unique_ptr<::Field>> m_Fields;
    std::vector<std::unique_ptr<::Method>> m_Methods;
};

// What a field does depends only on the type of its value, so that classes share this code; how the value is reached in
// an object is left to MemberField and PropertyField.
template <class Value> class FieldOf : public Field
{
public:
    using Field::Field;

    void Read(void* object, const DataNode& node, const ReadContext* context) const override
    {
        Value value = Get(object); // Fields that content leaves out keep their values.
        ReadValue(value, node, context);
        Set(object, std::move(value));
    }
    DataNode Write(const void* object) const override { return WriteValue<Value>(Get(object)); }
    void Copy(const void* from, void* to) const override
    {
        Value value = Get(from);
        ::Relink(value);
        Set(to, std::move(value));
    }

    Setter ReadSetter(const DataNode& node, const ReadContext* context) const override
    {
        Value value{};
        ReadValue(value, node, context);
        return [this, value](void* object) { Set(object, value); };
    }
    int Channels() const override { return ChannelsOf<Value>(); }
    Numbers ReadNumbers(const DataNode& node, const ReadContext* context) const override
    {
        Value value{};
        ReadValue(value, node, context);
        return ToNumbers(value);
    }
    Numbers GetNumbers(const void* object) const override { return ToNumbers(Get(object)); }
    void SetNumbers([[maybe_unused]] void* object, [[maybe_unused]] const Numbers& numbers) const override
    {
        if constexpr (Animated<Value>)
            Set(object, FromNumbers<Value>(numbers));
    }

protected:
    virtual Value Get(const void* object) const = 0;
    virtual void Set(void* object, Value value) const = 0;
};

// A member is reached by its place in the object, so that all members of one type share this code.
template <class Value> class MemberField final : public FieldOf<Value>
{
public:
    template <class T>
    MemberField(std::string_view name, Value T::*member)
        : FieldOf<Value>(name), m_Offset(std::bit_cast<std::ptrdiff_t>(member)) // Which it is for GCC and Clang.
    {
    }

private:
    Value& In(const void* object) const
    {
        return *reinterpret_cast<Value*>(static_cast<char*>(const_cast<void*>(object)) + m_Offset);
    }
    Value Get(const void* object) const override { return In(object); }
    void Set(void* object, Value value) const override { In(object) = std::move(value); }

    std::ptrdiff_t m_Offset;
};

// From a described object to its base class that declares a property or method. Classes that extend the same one share
// its code.
using ToOwner = void* (*)(void* object);

template <class Value, class Owner, class Getter, class Setter> class PropertyField final : public FieldOf<Value>
{
public:
    PropertyField(std::string_view name, Getter get, Setter set, ToOwner toOwner)
        : FieldOf<Value>(name), m_Get(get), m_Set(set), m_ToOwner(toOwner)
    {
    }

private:
    Owner& Of(const void* object) const { return *static_cast<Owner*>(m_ToOwner(const_cast<void*>(object))); }
    Value Get(const void* object) const override { return (Of(object).*m_Get)(); }
    void Set(void* object, Value value) const override { (Of(object).*m_Set)(std::move(value)); }

    Getter m_Get;
    Setter m_Set;
    ToOwner m_ToOwner;
};

template <class Owner, class... Taken> class MethodOf final : public Method
{
public:
    MethodOf(std::string_view name, void (Owner::*method)(Taken...), ToOwner toOwner)
        : Method(name), m_Method(method), m_ToOwner(toOwner)
    {
    }
    void Call(void* object, [[maybe_unused]] const Argument& argument) const override
    {
        (static_cast<Owner*>(m_ToOwner(object))->*m_Method)(As<std::decay_t<Taken>>(argument)...);
    }
    bool TakesArgument() const override { return sizeof...(Taken) > 0; }
    Argument ReadArgument([[maybe_unused]] const DataNode& node,
                          [[maybe_unused]] const ReadContext* context) const override
    {
        Argument read;
        (..., (read = Read<std::decay_t<Taken>>(node, context)));
        return read;
    }

private:
    template <class Value> static Value As(const Argument& argument)
    {
        const Value* value = std::get_if<Value>(&argument);
        return value ? *value : Value{};
    }
    template <class Value> static Value Read(const DataNode& node, const ReadContext* context)
    {
        Value value{};
        ReadValue(value, node, context);
        return value;
    }

    void (Owner::*m_Method)(Taken...);
    ToOwner m_ToOwner;
};

template <class T> class DescriptionOf : public Description
{
public:
    DescriptionOf() { T::Describe(*this); }

    // These make no unique_ptr of the field's own type, which would take longer to compile than the rest.

    // A plain member. A component is notified of external changes in OnFieldChanged().
    template <class Value, class Owner> void Field(std::string_view name, Value Owner::*member)
    {
        Value T::*const inDescribed = member;
        Add(std::unique_ptr<::Field>(new MemberField<Value>(name, inDescribed)));
    }

    // A value with a getter and a setter of the same name: `type.Property("Tint", &Image::Tint, &Image::Tint)`.
    template <class Got, class Taken, class Owner>
    void Property(std::string_view name, Got (Owner::*get)() const, void (Owner::*set)(Taken))
    {
        using Property = PropertyField<std::decay_t<Got>, Owner, decltype(get), decltype(set)>;
        Add(std::unique_ptr<::Field>(new Property(name, get, set, To<Owner>)));
    }

    // It takes at most one argument.
    template <class Owner, class... Taken> void Method(std::string_view name, void (Owner::*method)(Taken...))
    {
        Add(std::unique_ptr<::Method>(new MethodOf<Owner, Taken...>(name, method, To<Owner>)));
    }

private:
    template <class Owner> static void* To(void* object) { return static_cast<Owner*>(static_cast<T*>(object)); }
};

template <class T> const Description& DescriptionFor()
{
    static const DescriptionOf<T> description;
    return description;
}

template <class T>
concept Described = requires(DescriptionOf<T>& type)
{
    T::Describe(type);
};

// A described struct is a map of its fields.
template <Described T> struct Codec<T>
{
    static void Read(T& value, const DataNode& node, const ReadContext* context)
    {
        DescriptionFor<T>().Read(&value, node, context);
    }
    static DataNode Write(const T& value) { return DescriptionFor<T>().Write(&value); }
    static void Relink(T& value)
    {
        for (const auto& field : DescriptionFor<T>().Fields())
            field->Copy(&value, &value);
    }
};

// For external data: unknown keys are ignored.
template <Described T> void ReadKnown(T& value, const DataNode& node)
{
    for (const auto& field : DescriptionFor<T>().Fields())
        if (const DataNode* known = node.Find(field->Name()))
            field->Read(&value, *known, nullptr);
}
