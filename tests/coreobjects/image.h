// Readable binary literals: pairs of hex digits and quoted text, as in "0300'Pet'". Whitespace is ignored.
#pragma once

#include <cctype>
#include <string>
#include <string_view>

inline std::string Image(std::string_view notation)
{
    std::string bytes;
    for (std::size_t at = 0; at < notation.size();) {
        if (notation[at] == '\'') {
            const std::size_t end = notation.find('\'', at + 1);
            bytes += notation.substr(at + 1, end - at - 1);
            at = end + 1;
        } else if (std::isxdigit(static_cast<unsigned char>(notation[at]))) {
            bytes += static_cast<char>(std::stoi(std::string(notation.substr(at, 2)), nullptr, 16));
            at += 2;
        } else {
            ++at;
        }
    }
    return bytes;
}
