#include "base/format.h"

#include "base/number_format.h"
#include "base/numbers.h"
#include "base/strings.h"

#include <cstdlib>
#include <optional>

namespace {

// Caps the padding, so that a bad width from data can't exhaust memory.
constexpr int MAX_WIDTH = 1000;

struct Placeholder
{
    std::size_t m_Argument = 0;
    int m_Width = 0;
    std::string_view m_Format = {};
    std::size_t m_Length = 0;
};

// Parses the placeholder at the start of the text, braces included.
std::optional<Placeholder> ParsePlaceholder(std::string_view text)
{
    const std::size_t end = text.find('}');
    if (end == text.npos)
        return std::nullopt;
    const std::string_view body = text.substr(1, end - 1);
    const std::string_view head = body.substr(0, body.find(':'));
    const std::string_view index = head.substr(0, head.find(','));

    const std::optional<std::uint32_t> argument = Numbers::ParseUInt32(index);
    if (!argument)
        return std::nullopt;
    Placeholder placeholder{.m_Argument = *argument, .m_Length = end + 1};
    if (index.size() < head.size()) {
        const std::optional<int> width = Numbers::ParseInt32(head.substr(index.size() + 1));
        if (!width || *width > MAX_WIDTH || *width < -MAX_WIDTH)
            return std::nullopt;
        placeholder.m_Width = *width;
    }
    if (head.size() < body.size())
        placeholder.m_Format = body.substr(head.size() + 1);
    return placeholder;
}

struct ArgText
{
    std::string_view m_Format;

    std::optional<std::string> operator()(bool value) const { return value ? "True" : "False"; }
    std::optional<std::string> operator()(std::string_view value) const { return std::string(value); }
    std::optional<std::string> operator()(auto value) const { return FormatNumber(value, m_Format); }
};

std::string Padded(std::string text, int width)
{
    const int missing = std::abs(width) - static_cast<int>(Strings::ToCodePoints(text).size());
    if (missing > 0)
        text.insert(width > 0 ? 0 : text.size(), missing, ' ');
    return text;
}

std::optional<std::string> FormatPlaceholder(const Placeholder& placeholder, std::span<const FormatArg> args)
{
    if (placeholder.m_Argument >= args.size())
        return std::nullopt;
    std::optional<std::string> text = std::visit(ArgText{placeholder.m_Format}, args[placeholder.m_Argument].Get());
    if (text && placeholder.m_Width != 0)
        text = Padded(std::move(*text), placeholder.m_Width);
    return text;
}

} // namespace

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args)
{
    std::string result;
    while (!pattern.empty()) {
        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            result += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        if (pattern[0] == '{') {
            const std::optional<Placeholder> placeholder = ParsePlaceholder(pattern);
            const std::optional<std::string> text = placeholder ? FormatPlaceholder(*placeholder, args) : std::nullopt;
            if (text) {
                result += *text;
                pattern.remove_prefix(placeholder->m_Length);
                continue;
            }
        }
        result += pattern[0];
        pattern.remove_prefix(1);
    }
    return result;
}
