#include "battle/engine/fvector3.h"

#include "base/numbers.h"
#include "base/strings.h"

std::optional<FVector3> FVector3::Parse(std::string_view text)
{
    const std::vector<std::string_view> parts = Strings::Split(text, ',');
    if (parts.size() != 3)
        return std::nullopt;
    const auto x = Numbers::ParseReal(parts[0]), y = Numbers::ParseReal(parts[1]), z = Numbers::ParseReal(parts[2]);
    if (!x || !y || !z)
        return std::nullopt;
    return FVector3{FInt32(*x), FInt32(*y), FInt32(*z)};
}
