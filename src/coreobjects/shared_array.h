// An immutable, reference-counted array: one allocation and one pointer.
#pragma once

#include <atomic>
#include <cstddef>
#include <memory>
#include <new>
#include <span>
#include <utility>

namespace KESTOVA::CoreObjects {

// Shares one heap block between copies: a head with the owner count and the size, then the
// elements. Copying adds an owner, moving hands the pointer over, and the last owner to go
// destroys the elements and frees the block. An empty array has no block, so its pointer is null.
template <class T> class SharedArray
{
public:
    SharedArray() = default;
    // Moves the elements out of the span.
    explicit SharedArray(std::span<T> elements) : SharedArray(elements.size())
    {
        std::uninitialized_move_n(elements.data(), elements.size(), Data());
    }
    explicit SharedArray(std::span<const T> elements) : SharedArray(elements.size())
    {
        std::uninitialized_copy_n(elements.data(), elements.size(), Data());
    }
    SharedArray(const SharedArray& other) : m_Head(other.m_Head)
    {
        // Relaxed is enough: the source already holds a share, so the count can't reach zero
        // meanwhile.
        if (m_Head)
            m_Head->Owners.fetch_add(1, std::memory_order_relaxed);
    }
    SharedArray(SharedArray&& other) noexcept : m_Head(std::exchange(other.m_Head, nullptr)) {}
    // The parameter is already a copy or a moved value. After the swap its destructor releases the
    // old block, which also makes self-assignment work.
    SharedArray& operator=(SharedArray other) noexcept
    {
        std::swap(m_Head, other.m_Head);
        return *this;
    }
    ~SharedArray()
    {
        // fetch_sub returns the count before the subtraction, so 1 means the last owner. The
        // acquire-release order makes the other owners' accesses happen before the destruction.
        if (m_Head && m_Head->Owners.fetch_sub(1, std::memory_order_acq_rel) == 1) {
            std::destroy_n(Data(), m_Head->Size);
            ::operator delete(m_Head);
        }
    }

    std::span<const T> Elements() const { return {Data(), m_Head ? m_Head->Size : 0}; }

private:
    // The elements follow it.
    struct alignas(std::max_align_t) Head
    {
        std::atomic<std::size_t> Owners;
        std::size_t Size;
    };

    explicit SharedArray(std::size_t size)
    {
        if (size > 0)
            m_Head = new (::operator new(sizeof(Head) + size * sizeof(T))) Head{1, size};
    }
    T* Data() const { return m_Head ? reinterpret_cast<T*>(m_Head + 1) : nullptr; }

    Head* m_Head = nullptr;
};

} // namespace KESTOVA::CoreObjects
