// Parses a window or image size from the command line.
#pragma once

#include "base/numbers.h"
#include "engine/core/math.h"

#include <stdexcept>
#include <string>

// "540x960"; throws when it is anything else.
inline Vec2 ParseSize(const std::string& text)
{
    const std::size_t cross = text.find('x');
    const auto width = Numbers::ParseInt32(text.substr(0, cross));
    const auto height = Numbers::ParseInt32(text.substr(cross == std::string::npos ? text.size() : cross + 1));
    if (!width || !height || *width < 1 || *height < 1)
        throw std::invalid_argument("'" + text + "' is no size like 540x960");
    return {*width, *height};
}
