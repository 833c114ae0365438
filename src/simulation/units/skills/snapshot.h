// A copy of a list of pointers, to iterate while the list may change: a cast can lead to almost anything, another cast
// of the same skill included. Short lists are copied without an allocation.
#pragma once

#include <algorithm>
#include <array>
#include <span>
#include <vector>

template <class T> class Snapshot
{
public:
    explicit Snapshot(const std::vector<T*>& list) : Snapshot(list, [](const T*) { return true; }) {}

    template <class Accept> Snapshot(const std::vector<T*>& list, Accept accept)
    {
        if (list.size() > m_Short.size())
            m_Long.resize(list.size());
        T** const first = m_Long.empty() ? m_Short.data() : m_Long.data();
        m_Items = {first, std::copy_if(list.begin(), list.end(), first, accept)};
    }
    Snapshot(const Snapshot&) = delete;

    auto begin() const { return m_Items.begin(); }
    auto end() const { return m_Items.end(); }
    std::span<T* const> All() const { return m_Items; }

private:
    std::array<T*, 64> m_Short;
    std::vector<T*> m_Long;
    std::span<T* const> m_Items;
};
