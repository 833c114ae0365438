// A thread-safe queue between a producer and a consumer.
#pragma once

#include <deque>
#include <mutex>
#include <optional>

template <class T> class SharedQueue
{
public:
    void Push(T value)
    {
        const std::lock_guard lock(m_Mutex);
        m_Values.push_back(std::move(value));
    }
    std::optional<T> Pop()
    {
        const std::lock_guard lock(m_Mutex);
        if (m_Values.empty())
            return std::nullopt;
        std::optional<T> first = std::move(m_Values.front());
        m_Values.pop_front();
        return first;
    }
    bool Empty() const
    {
        const std::lock_guard lock(m_Mutex);
        return m_Values.empty();
    }

private:
    mutable std::mutex m_Mutex;
    std::deque<T> m_Values;
};
