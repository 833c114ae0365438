/*
 * Reads a point from three numbers separated by commas; the count of parts is checked before any
 * is parsed.
 */
#include "simulation/fvector3.h"

#include "base/strings.h"

#include <stdexcept>

FVector3 FVector3::Parse(std::string_view text)
{
    const std::vector<std::string_view> parts = Strings::Split(text, ',');
    if (parts.size() != 3)
        throw std::invalid_argument("'" + std::string(text) + "' is no point");
    return {FInt32::Parse(parts[0]), FInt32::Parse(parts[1]), FInt32::Parse(parts[2])};
}
