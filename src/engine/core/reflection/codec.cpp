/*
 * Converts content nodes to booleans, enum values, numbers, colours and object references, and
 * writes several of these back. Text that doesn't fit raises a DataError for its node. Named
 * colours and references are looked up through the ReadContext; without one, colours can only be
 * given in hex and references are refused.
 */
#include "engine/core/reflection/codec.h"

#include "base/digest.h"
#include "base/strings.h"
#include "engine/core/scene_object.h"

#include <charconv>
#include <cmath>

void Codec<bool>::Read(bool& value, const DataNode& node, const ReadContext*)
{
    if (node.Scalar() != "true" && node.Scalar() != "false")
        throw DataError(node, "'" + node.Scalar() + "' is neither true nor false");
    value = node.Scalar() == "true";
}

// The position in the list becomes the enum's value, so the names must follow the enumerators in
// order, counting from 0. On failure the message lists the known names.
int ReadEnum(const DataNode& node, const EnumNames& names)
{
    const auto found = std::find(names.begin(), names.end(), node.Scalar());
    if (found != names.end())
        return static_cast<int>(found - names.begin());
    std::string known;
    for (const std::string_view name : names)
        known += (known.empty() ? "" : ", ") + std::string(name);
    throw DataError(node, "'" + node.Scalar() + "' is none of " + known);
}

DataNode WriteEnum(int value, const EnumNames& names) { return DataNode::MakeText(std::string(names.at(value))); }

void ReadNumbers(std::span<float> values, const DataNode& node)
{
    // One number stands for all components: 2 read into three values gives 2, 2, 2. The span must
    // not be empty, as its first element is used to parse.
    if (node.IsScalar()) {
        ReadValue(values[0], node);
        std::fill(values.begin(), values.end(), values[0]);
        return;
    }
    // A list must match the length exactly; neither missing nor surplus numbers are accepted.
    if (node.Items().size() != values.size())
        throw DataError(node, std::to_string(values.size()) + " numbers were expected");
    for (std::size_t i = 0; i < values.size(); ++i)
        ReadValue(values[i], node.Items()[i]);
}

DataNode WriteNumbers(std::span<const float> values)
{
    DataNode list = DataNode::MakeList();
    for (const float value : values)
        list.Add(WriteValue(value));
    return list;
}

namespace {

std::optional<Color> FromHex(std::string_view text)
{
    // A '#' with six or eight digits, the last two of eight being alpha.
    if (text.size() != 7 && text.size() != 9)
        return std::nullopt;
    // Alpha starts at 1 and stays so when only six digits are given.
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 0; i < (text.size() - 1) / 2; ++i) {
        const char* digits = text.data() + 1 + 2 * i;
        unsigned value = 0;
        // Parsing stops at the first character that isn't a hex digit, so both must have been
        // consumed: '1G' is refused, not read as 1.
        if (std::from_chars(digits, digits + 2, value, 16).ptr != digits + 2)
            return std::nullopt;
        parts[i] = static_cast<float>(value) / 255;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

} // namespace

void Codec<Color>::Read(Color& value, const DataNode& node, const ReadContext* context)
{
    const std::vector<std::string_view> parts = Strings::Split(node.Scalar(), ' ');
    std::optional<Color> color;
    if (parts[0].starts_with('#'))
        color = FromHex(parts[0]);
    else if (context)
        color = context->FindColor(parts[0]);
    // A percentage scales the alpha that the colour already has: '#FF000080 50%' gives 128 / 255 *
    // 0.5, about 0.25. One that can't be parsed clears the colour, so that the check below throws.
    if (color && parts.size() == 2 && parts[1].ends_with('%')) {
        const auto percent = Numbers::ParseReal(parts[1].substr(0, parts[1].size() - 1));
        color = percent ? std::optional(color->WithAlpha(color->A * static_cast<float>(*percent) / 100)) : std::nullopt;
    }
    if (!color || parts.size() > 2)
        throw DataError(node, "'" + node.Scalar() + "' is no colour");
    // Assigned last, so a failed read leaves the old colour in place.
    value = *color;
}

DataNode Codec<Color>::Write(const Color& value)
{
    std::string bytes;
    // Clamped first, since a channel outside 0 to 1 wouldn't fit its byte. 0.5 becomes 127.5 and
    // rounds to 128. Alpha is written even when it is 1.
    for (const float part : {value.R, value.G, value.B, value.A})
        bytes += static_cast<char>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
    return DataNode::MakeText("#" + Digest::Hex(bytes));
}

EngineObject& FindTarget(const DataNode& path, const ReadContext* context, bool (*fits)(EngineObject&))
{
    if (!context)
        throw DataError(path, "references can only stand in a template");
    SceneObject& object = context->FindObject(path);
    // Without a test the object itself is the target. Otherwise the first component that passes is
    // taken, so with several of one kind their order decides.
    if (!fits)
        return object;
    for (const auto& component : object.Components())
        if (fits(*component))
            return *component;
    throw DataError(path, "'" + path.Scalar() + "' has no component of the kind that belongs here");
}
