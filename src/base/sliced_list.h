// A non-owning view of a range of a list. Unlike std::span it is clamped to the list, and stays valid when the list
// grows. Its length is fixed; writes pass through. The shipped game doesn't use it.
#pragma once

#include <algorithm>
#include <vector>

template <class T> class SlicedList
{
public:
    SlicedList(std::vector<T>& list, std::size_t start, std::size_t count)
        : m_List(&list), m_Offset(std::min(start, list.size())), m_Count(std::min(count, list.size() - m_Offset))
    {
    }

    std::size_t Count() const { return m_Count; }
    T& operator[](std::size_t index) const { return m_List->at(m_Offset + index); }

    // Clamped if the list has shrunk.
    auto begin() const { return At(m_Offset); }
    auto end() const { return At(m_Offset + m_Count); }

    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    int IndexOf(const T& element) const // -1 if the slice doesn't contain it.
    {
        const auto found = std::find(begin(), end(), element);
        return found == end() ? -1 : static_cast<int>(found - begin());
    }
    void CopyTo(std::vector<T>& target, std::size_t index) const
    {
        for (const T& element : *this)
            target.at(index++) = element;
    }

private:
    auto At(std::size_t index) const
    {
        return m_List->begin() + static_cast<std::ptrdiff_t>(std::min(index, m_List->size()));
    }

    std::vector<T>* m_List;
    std::size_t m_Offset, m_Count;
};
