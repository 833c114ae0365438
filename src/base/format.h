// One formatter for log messages and for run-time patterns, such as localized strings.
#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

// One argument of Format(). Everything that has a text form converts to it; strings are borrowed, not copied.
class FormatArg
{
public:
    FormatArg(bool value) : m_Value(value) {}
    FormatArg(std::signed_integral auto value) : m_Value(std::int64_t{value}) {}
    FormatArg(std::unsigned_integral auto value) : m_Value(std::uint64_t{value}) {}
    FormatArg(double value) : m_Value(value) {}
    FormatArg(float value) : m_Value(value) {}
    FormatArg(const char& value) : m_Value(std::string_view(&value, 1)) {}
    FormatArg(std::string_view value) : m_Value(value) {}
    FormatArg(const std::string& value) : m_Value(std::string_view(value)) {}
    FormatArg(const char* value) : m_Value(std::string_view(value ? value : "")) {}
    template <class T> FormatArg(const T* value) = delete; // would convert to bool

    using Value = std::variant<bool, std::int64_t, std::uint64_t, float, double, std::string_view>;
    const Value& Get() const { return m_Value; }

private:
    Value m_Value;
};

// Format() for arguments whose number is known only at run time.
std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

// Replaces {0}, {1}… by the arguments; "{{" and "}}" are braces. A placeholder may name a width (negative:
// left-aligned) and a number format: {0,8}, {0:0.##}, {0:#,##0}, {0:00}, {0:P0}, {0:N2}, {0:F1}, {0:D4}, {0:X8}; see
// number_format.h. Numbers are locale-independent. Patterns come from data, so a malformed or out-of-range placeholder
// is left in the text verbatim.
template <class... Args> std::string Format(std::string_view pattern, const Args&... args)
{
    if constexpr (sizeof...(Args) == 0) {
        return FormatList(pattern, {});
    } else {
        const FormatArg list[] = {FormatArg(args)...};
        return FormatList(pattern, list);
    }
}
