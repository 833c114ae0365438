// Object pools, which lend scratch lists and maps without allocating:
//
//   const auto nearby = ListPool<Unit*>::Borrow(); // Empty; returned to the pool at the end of the scope.
//   nearby->push_back(unit);
//
// The shipped game doesn't use them.
#pragma once

#include "base/log.h"

#include <deque>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

namespace KESTOVA {

// Owns its elements, and holds as many as were ever in use at once.
template <class T> class ObjectPool
{
public:
    using Action = std::function<void(T&)>;

    explicit ObjectPool(Action onGet = nullptr, Action onRelease = nullptr)
        : m_ActionOnGet(std::move(onGet)), m_ActionOnRelease(std::move(onRelease))
    {
    }
    ObjectPool(const ObjectPool&) = delete;
    ObjectPool& operator=(const ObjectPool&) = delete;

    // The element that was released last, or a new one.
    T& Get()
    {
        if (m_Stack.empty())
            m_Stack.push_back(&m_All.emplace_back());
        T& element = *m_Stack.back();
        m_Stack.pop_back();
        if (m_ActionOnGet)
            m_ActionOnGet(element);
        return element;
    }

    // Exactly once for each Get().
    void Release(T& element)
    {
        if (!m_Stack.empty() && m_Stack.back() == &element)
            return Log::Error("Internal error. Trying to destroy object that is already released to pool.");
        if (m_ActionOnRelease)
            m_ActionOnRelease(element);
        m_Stack.push_back(&element);
    }

    struct Releaser
    {
        ObjectPool* Pool;
        void operator()(T* element) const { Pool->Release(*element); }
    };
    using Lease = std::unique_ptr<T, Releaser>;
    Lease Borrow() { return Lease(&Get(), Releaser{this}); }

    int countAll() const { return static_cast<int>(m_All.size()); }
    int countInactive() const { return static_cast<int>(m_Stack.size()); }
    int countActive() const { return countAll() - countInactive(); }

private:
    std::deque<T> m_All; // A deque, so that addresses are stable.
    std::vector<T*> m_Stack;
    Action m_ActionOnGet, m_ActionOnRelease;
};

// One pool for each container type and thread. Containers come out empty and keep their capacity.
template <class Container> struct ContainerPool
{
    static Container& Get() { return Pool().Get(); }
    static Container& Get(std::size_t capacity)
    {
        Container& container = Get();
        container.reserve(capacity);
        return container;
    }
    static void Release(Container& container) { Pool().Release(container); }
    static typename ObjectPool<Container>::Lease Borrow() { return Pool().Borrow(); }

    static ObjectPool<Container>& Pool()
    {
        thread_local ObjectPool<Container> pool(nullptr, [](Container& container) { container.clear(); });
        return pool;
    }
};

template <class T> using ListPool = ContainerPool<std::vector<T>>;
template <class Key, class Value> using MapPool = ContainerPool<std::unordered_map<Key, Value>>;

} // namespace KESTOVA

using KESTOVA::ListPool;
using KESTOVA::MapPool;
using KESTOVA::ObjectPool;
