// Compile-time reflection of aggregates: `ForEachField(value, visit)` calls `visit(field)` in declaration order.
#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

namespace Fields {

// Converts to any type, to count the fields of an aggregate.
struct AnyField
{
    template <class T> operator T() const;
};

template <class T, std::size_t... Index> constexpr bool Takes(std::index_sequence<Index...>)
{
    return requires { T{(static_cast<void>(Index), AnyField())...}; };
}

constexpr std::size_t MaxFields = 16;

template <class T, std::size_t Number = MaxFields> constexpr std::size_t Count()
{
    static_assert(std::is_aggregate_v<T>, "only plain structs can be taken apart");
    if constexpr (Number == MaxFields)
        static_assert(!Takes<T>(std::make_index_sequence<MaxFields + 1>()), "the struct has too many fields");
    if constexpr (Number == 0 || Takes<T>(std::make_index_sequence<Number>()))
        return Number;
    else
        return Count<T, Number - 1>();
}

} // namespace Fields

// One structured binding for each field count: the language has no loop over fields.
#define FIELDS_OF(number, ...)                                                                                         \
    if constexpr (count == number) {                                                                                   \
        auto& [__VA_ARGS__] = value;                                                                                   \
        [&](auto&... field) { (visit(field), ...); }(__VA_ARGS__);                                                     \
    }

template <class T, class Visit> constexpr void ForEachField(T& value, Visit visit)
{
    constexpr std::size_t count = Fields::Count<std::remove_const_t<T>>();
    FIELDS_OF(1, a)
    FIELDS_OF(2, a, b)
    FIELDS_OF(3, a, b, c)
    FIELDS_OF(4, a, b, c, d)
    FIELDS_OF(5, a, b, c, d, e)
    FIELDS_OF(6, a, b, c, d, e, f)
    FIELDS_OF(7, a, b, c, d, e, f, g)
    FIELDS_OF(8, a, b, c, d, e, f, g, h)
    FIELDS_OF(9, a, b, c, d, e, f, g, h, i)
    FIELDS_OF(10, a, b, c, d, e, f, g, h, i, j)
    FIELDS_OF(11, a, b, c, d, e, f, g, h, i, j, k)
    FIELDS_OF(12, a, b, c, d, e, f, g, h, i, j, k, l)
    FIELDS_OF(13, a, b, c, d, e, f, g, h, i, j, k, l, m)
    FIELDS_OF(14, a, b, c, d, e, f, g, h, i, j, k, l, m, n)
    FIELDS_OF(15, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o)
    FIELDS_OF(16, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p)
}

#undef FIELDS_OF
