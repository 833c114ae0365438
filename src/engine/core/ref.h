// Weak, generation-checked handles to scene objects and components.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <vector>

// What a Ref can point to. Destroying it makes every Ref to it read as null.
class EngineObject
{
public:
    virtual ~EngineObject();
    EngineObject(const EngineObject&) = delete;
    EngineObject& operator=(const EngineObject&) = delete;

protected:
    EngineObject();

private:
    template <class T> friend class Ref;
    friend class CopyScope;

    struct Handle
    {
        std::uint32_t Index = 0;
        std::uint32_t Generation = 0; // 0 means null.
    };
    static EngineObject* Find(Handle handle);

    Handle m_Handle;
    EngineObject* m_Copy = nullptr; // Its clone, while its tree is being cloned.
};

struct UnsetReference : std::logic_error
{
    UnsetReference() : std::logic_error("an unset reference was used") {}
};

// A field that refers to another object is always a Ref, never a raw pointer. Dereferencing a null Ref throws.
template <class T> class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Handle(target ? static_cast<const EngineObject*>(target)->m_Handle : EngineObject::Handle{}) {}
    Ref(T& target) : Ref(&target) {}
    template <class Derived>
    requires(!std::is_same_v<Derived, T> && std::is_convertible_v<Derived*, T*>) Ref(const Ref<Derived>& other)
        : Ref(static_cast<T*>(other.Get()))
    {
    }

    T* Get() const { return static_cast<T*>(EngineObject::Find(m_Handle)); }
    explicit operator bool() const { return EngineObject::Find(m_Handle) != nullptr; }
    T& operator*() const
    {
        T* target = Get();
        if (!target)
            throw UnsetReference();
        return *target;
    }
    T* operator->() const { return &**this; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    EngineObject::Handle m_Handle;
};

// While a tree is being cloned: maps each original to its clone, so that references inside the tree can be remapped. No
// other code runs meanwhile, so one scope at a time is enough.
class CopyScope
{
public:
    CopyScope() = default;
    ~CopyScope();
    CopyScope(const CopyScope&) = delete;
    CopyScope& operator=(const CopyScope&) = delete;

    void Pair(EngineObject& original, EngineObject& copy);

    // The target's clone; references to outside the cloned tree are unchanged.
    template <class T> static Ref<T> Counterpart(const Ref<T>& reference)
    {
        T* target = reference.Get();
        EngineObject* copy = target ? static_cast<EngineObject*>(target)->m_Copy : nullptr;
        return copy ? Ref<T>(static_cast<T*>(copy)) : reference;
    }

private:
    std::vector<EngineObject*> m_Originals;
};
