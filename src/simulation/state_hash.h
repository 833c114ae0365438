// A checksum of a battle's state. A mismatch between two simulations means a desync.
#pragma once

#include "simulation/fvector3.h"

#include <cstdint>
#include <type_traits>

class StateHash
{
public:
    // Takes integers, bools, enumerations, FInt32 and FVector3.
    template <class... Values> void Add(const Values&... values) { (AddOne(values), ...); }

    std::uint64_t Value() const { return m_Value; }

private:
    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T>
    void AddOne(T value)
    {
        m_Value = (m_Value ^ static_cast<std::uint64_t>(value)) * 0x9e3779b97f4a7c15;
        m_Value ^= m_Value >> 29;
    }
    void AddOne(FInt32 value) { AddOne(value.RawValue); }
    void AddOne(FVector3 value) { Add(value.x, value.y, value.z); }

    std::uint64_t m_Value = 1;
};
