#include "kit/tools/text_tools.h"

#include "base/digest.h"
#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "kit/chance.h"

#include <algorithm>
#include <stdexcept>

namespace KSCoreTools {

std::string TimeFtoS(float milliseconds)
{
    const int time = static_cast<int>(milliseconds);
    return Format("{0:00}:{1:00}:{2:00}", time / 60000, time / 1000 % 60, time % 1000 / 10);
}

bool IsDigits(std::string_view text) { return !text.empty() && text.find_first_not_of("0123456789") == text.npos; }

bool IsCantainChinese(std::string_view text)
{
    return std::ranges::any_of(Strings::ToCodePoints(text),
                               [](char32_t one) { return one >= 0x4e00 && one <= 0x9fff; });
}

std::string NumberToDotString(std::int64_t number, int groupSize, std::string_view separator)
{
    const std::string text = std::to_string(number);
    const std::size_t sign = number < 0; // No separator follows it.
    return text.substr(0, sign) + StringToDotString(text.substr(sign), groupSize, separator);
}

std::string StringToDotString(std::string_view text, int groupSize, std::string_view separator)
{
    std::u32string characters = Strings::ToCodePoints(text);
    for (int at = static_cast<int>(characters.size()) - groupSize; at > 0 && groupSize > 0; at -= groupSize)
        characters.insert(static_cast<std::size_t>(at), Strings::ToCodePoints(separator));
    return Strings::FromCodePoints(characters);
}

static std::string FromUtf16(std::string_view bytes, bool bigEndian)
{
    std::u32string characters;
    for (std::size_t at = 0; at + 1 < bytes.size(); at += 2) {
        const char32_t unit =
            static_cast<std::uint8_t>(bytes[at + !bigEndian]) << 8 | static_cast<std::uint8_t>(bytes[at + bigEndian]);
        const bool endsPair = unit >> 10 == 0x37 && !characters.empty() && characters.back() >> 10 == 0x36;
        if (endsPair)
            characters.back() = 0x10000 + ((characters.back() & 0x3ff) << 10 | (unit & 0x3ff));
        else
            characters += unit;
    }
    return Strings::FromCodePoints(characters);
}

std::string GetTextWithoutBOM(std::string_view bytes)
{
    if (bytes.starts_with("\xff\xfe") || bytes.starts_with("\xfe\xff"))
        return Strings::ValidUtf8(FromUtf16(bytes.substr(2), bytes[0] == '\xfe'));
    return Strings::ValidUtf8(bytes.substr(bytes.starts_with("\xef\xbb\xbf") ? 3 : 0));
}

} // namespace KSCoreTools

std::vector<int> WLExtensions::ToIntArray(const std::vector<std::string>& texts)
{
    std::vector<int> numbers;
    for (const std::string& text : texts) {
        const auto number = Numbers::ParseInt32(text);
        if (!number)
            throw std::invalid_argument(Format("'{0}' is no whole number", text));
        numbers.push_back(*number);
    }
    return numbers;
}

namespace ApplicationUtility {

constexpr std::string_view HexDigits = "0123456789abcdef";

int HexToDecimal(char digit)
{
    return static_cast<int>(std::min(HexDigits.find(Strings::ToLower({&digit, 1})), HexDigits.size() - 1));
}

char DecimalToHexChar(int number) { return HexDigits[static_cast<std::size_t>(std::clamp(number, 0, 15))]; }

Color ParseColor(std::string_view text)
{
    const auto channel = [text](std::size_t at) {
        return static_cast<float>(HexToDecimal(text[at]) * 16 + HexToDecimal(text[at + 1])) / 255;
    };
    return text.size() < 6 ? Color() : Color{channel(0), channel(2), channel(4), 1};
}

std::string CreateUniqueHexID(int length)
{
    std::string id;
    for (int i = 0; i < length; ++i)
        id += DecimalToHexChar(Chance::Below(16));
    return id;
}

std::string GetSHA256(std::string_view data, std::string_view key)
{
    const auto toAscii = [](std::string_view text) {
        std::string ascii;
        for (const char32_t character : Strings::ToCodePoints(text))
            ascii += character < 128 ? static_cast<char>(character) : '?';
        return ascii;
    };
    return Digest::Hex(Digest::HmacSha256(toAscii(key), toAscii(data)));
}

} // namespace ApplicationUtility
