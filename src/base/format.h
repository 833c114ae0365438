// One formatter for log messages and for patterns that arrive at run time, such as texts of the data sheet.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

// One argument of Format(). Everything that has a text form converts to it.
class FormatArg
{
public:
    FormatArg(bool value) : m_Value(value) {}
    FormatArg(std::signed_integral auto value) : m_Value(std::int64_t{value}) {}
    FormatArg(std::unsigned_integral auto value) : m_Value(std::uint64_t{value}) {}
    FormatArg(double value) : m_Value(value) {}
    FormatArg(float value) : m_Value(value) {}
    FormatArg(std::string_view value) : m_Value(value) {}
    FormatArg(const std::string& value) : m_Value(std::string_view(value)) {}
    FormatArg(const char* value) : m_Value(std::string_view(value ? value : "")) {}

    using Value = std::variant<bool, std::int64_t, std::uint64_t, float, double, std::string_view>;
    const Value& Get() const { return m_Value; }

private:
    Value m_Value;
};

namespace Detail {
std::string Format(std::string_view pattern, const FormatArg* args, std::size_t count);
}

// Replaces {0}, {1}… by the arguments; "{{" and "}}" are braces. A place may name a width and a number format:
// {0,8}, {0:0.##}, {0:#,##0}, {0:00}, {0:P0}, {0:N2}, {0:F1}, {0:D4}, {0:X8}. Numbers look the same on every device. A
// pattern comes from data: what is malformed, or names an argument that is not there, stays in the text as it stands.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args)
{
    if constexpr (sizeof...(Args) == 0) {
        return Detail::Format(pattern, nullptr, 0);
    } else {
        const FormatArg list[] = {FormatArg(args)...};
        return Detail::Format(pattern, list, sizeof...(Args));
    }
}
