/*
 * Turns the bytes of a tile into layers of features and back. Decoding unzips if needed, collects
 * a layer's key and value tables along with its undecoded features, then resolves each feature's
 * tags and geometry against the finished tables. Damage found on the way is thrown as an exception
 * and ends in Decode() as nullopt, so a caller gets no partly read tile. Encoding writes each
 * layer with one fixed key table and coordinates rounded to 1/4096 of a tile.
 */
#include "geo/vector_tile.h"

#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>
#define ZLIB_CONST
#include <zlib.h>

#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace Geo {

namespace {

using protozero::pbf_reader;
using protozero::pbf_writer;
using Wire = protozero::pbf_wire_type;
using PackedNumbers = protozero::iterator_range<pbf_reader::const_uint32_iterator>;

// The field numbers and commands of the format.
enum : protozero::pbf_tag_type
{
    TileLayer = 3,
    LayerName = 1,
    LayerFeature = 2,
    LayerKey = 3,
    LayerValue = 4,
    LayerExtent = 5,
    LayerVersion = 15,
    FeatureTags = 2,
    FeatureType = 3,
    FeatureGeometry = 4,
    ValueText = 1,
    ValueFloat = 2,
    ValueDouble = 3,
    ValueInt = 4,
    ValueUnsigned = 5,
    ValueSigned = 6
};
enum : std::uint32_t
{
    MoveTo = 1,
    LineTo = 2,
    ClosePath = 7
};
constexpr std::uint32_t DefaultExtent = 4096;

// The order here is also the order of the keys that WriteLayer() writes, with NumberProperties
// after it: "name" gets index 2, "rank" 4. Both name keys share one member, so the later of them
// in a feature's tags wins when reading.
constexpr std::pair<std::string_view, std::string TileFeature::*> TextProperties[] = {
    {"class", &TileFeature::Class},
    {"brunnel", &TileFeature::Brunnel},
    {"name", &TileFeature::Name},
    {"name:latin", &TileFeature::Name}};
constexpr std::pair<std::string_view, float TileFeature::*> NumberProperties[] = {
    {"rank", &TileFeature::Rank}, {"render_height", &TileFeature::Height}};

// Switching on number and wire type together sends a known field with an unexpected wire type to
// the default branch, where it is skipped instead of misread.
constexpr std::uint32_t Field(protozero::pbf_tag_type tag, Wire wire = Wire::length_delimited)
{
    return protozero::tag_and_type(tag, wire);
}

void Require(bool condition)
{
    if (!condition)
        throw std::runtime_error("damaged tile");
}

std::string Gunzip(std::string_view bytes)
{
    constexpr std::size_t MaxSize = 32 << 20; // Real tiles stay below 2 MB.
    z_stream stream{};
    stream.next_in = reinterpret_cast<const Bytef*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string plain;
    // Adding 16 to the window bits makes zlib expect a gzip header and trailer.
    int status = inflateInit2(&stream, 16 + MAX_WBITS);
    // The limit is checked before growing. Sizes run 64 KB, 192 KB, 448 KB and so on, so the last
    // buffer can be almost twice MaxSize. Truncated input leaves the loop with an error status
    // once inflate() can't progress.
    while (status == Z_OK && plain.size() < MaxSize) {
        plain.resize(plain.size() * 2 + 65536);
        // Resizing may move the buffer, so the output pointer is computed anew from what has been
        // written so far.
        stream.next_out = reinterpret_cast<Bytef*>(plain.data() + stream.total_out);
        stream.avail_out = static_cast<uInt>(plain.size() - stream.total_out);
        status = inflate(&stream, Z_NO_FLUSH);
    }
    plain.resize(stream.total_out);
    // The stream is released before the check below, which may throw.
    inflateEnd(&stream);
    Require(status == Z_STREAM_END);
    return plain;
}

struct PropertyValue
{
    std::string_view Text;
    double Number = 0;
};

// Keys and texts are views into the tile's bytes, which must outlive the tables. Features copy
// what they keep.
struct LayerTables
{
    std::vector<std::string_view> Keys;
    std::vector<PropertyValue> Values;
    std::uint32_t Extent = DefaultExtent;
};

std::string_view ReadText(pbf_reader& message)
{
    const protozero::data_view view = message.get_view();
    return {view.data(), view.size()};
}

PropertyValue ReadPropertyValue(pbf_reader message)
{
    PropertyValue value;
    while (message.next())
        switch (message.tag_and_type()) {
        case Field(ValueText):
            value.Text = ReadText(message);
            break;
        case Field(ValueFloat, Wire::fixed32):
            value.Number = message.get_float();
            break;
        case Field(ValueDouble, Wire::fixed64):
            value.Number = message.get_double();
            break;
        case Field(ValueInt, Wire::varint):
        case Field(ValueUnsigned, Wire::varint):
            value.Number = static_cast<double>(message.get_int64());
            break;
        case Field(ValueSigned, Wire::varint):
            value.Number = static_cast<double>(message.get_sint64());
            break;
        default:
            message.skip();
        }
    // The negated comparison also catches NaN, for which every comparison is false. A value of 2e9
    // becomes 0, as does an infinite one.
    if (!(std::abs(value.Number) < 1e9)) // NaN too.
        value.Number = 0;
    return value;
}

std::uint32_t TakeNumber(PackedNumbers& numbers)
{
    Require(!numbers.empty());
    const std::uint32_t number = numbers.front();
    numbers.drop_front();
    return number;
}

void ReadProperties(TileFeature& feature, PackedNumbers tags, const LayerTables& tables)
{
    while (!tags.empty()) {
        // An index outside its table throws from at(), and a key without a value fails in
        // TakeNumber(); both reject the tile. Keys that neither property list has are ignored.
        const std::string_view key = tables.Keys.at(TakeNumber(tags));
        const PropertyValue& value = tables.Values.at(TakeNumber(tags));
        for (const auto& [name, member] : TextProperties)
            if (key == name)
                // Capped, as any number of features could share one long string.
                feature.*member = value.Text.substr(0, 256);
        for (const auto& [name, member] : NumberProperties)
            if (key == name)
                feature.*member = static_cast<float>(value.Number);
    }
}

std::vector<TilePath> ReadPaths(PackedNumbers commands, std::uint32_t extent)
{
    std::vector<TilePath> paths;
    // The cursor runs on from one path to the next, as each step is relative to the point before
    // it. With 64 bits, the sum of many 32-bit steps doesn't overflow.
    std::int64_t x = 0, y = 0;
    while (!commands.empty()) {
        // The low three bits are the command and the rest its count: 9 is one MoveTo, 26 is three
        // LineTo.
        const std::uint32_t word = TakeNumber(commands), command = word & 7;
        // It has no coordinates to take, and a ring is kept without repeating its first point.
        if (command == ClosePath)
            continue;
        Require(command == MoveTo || (command == LineTo && !paths.empty()));
        // A huge count can't run away, since TakeNumber() throws once the numbers run out. A
        // MoveTo with a count of 3 starts three paths, which is how several points are stored.
        for (std::uint32_t count = word >> 3; count > 0; --count) {
            x += protozero::decode_zigzag32(TakeNumber(commands));
            y += protozero::decode_zigzag32(TakeNumber(commands));
            if (command == MoveTo)
                paths.emplace_back();
            paths.back().push_back(TilePoint(x, y) / static_cast<float>(extent));
        }
    }
    return paths;
}

// Nullopt for an unknown geometry type.
std::optional<TileFeature> ReadFeature(pbf_reader message, const LayerTables& tables)
{
    TileFeature feature;
    std::uint32_t type = 0;
    while (message.next())
        switch (message.tag_and_type()) {
        case Field(FeatureTags):
            ReadProperties(feature, message.get_packed_uint32(), tables);
            break;
        case Field(FeatureType, Wire::varint):
            type = message.get_uint32();
            break;
        case Field(FeatureGeometry):
            feature.Paths = ReadPaths(message.get_packed_uint32(), tables.Extent);
            break;
        default:
            message.skip();
        }
    // A feature without a type field still has 0 here and is dropped without rejecting the tile.
    if (type < 1 || type > 3)
        return std::nullopt;
    feature.Type = static_cast<TileFeature::Geometry>(type);
    return feature;
}

void ReadLayer(VectorTile& tile, pbf_reader message)
{
    std::string name;
    LayerTables tables;
    std::vector<pbf_reader> features; // The key and value tables may follow the features.
    while (message.next())
        switch (message.tag_and_type()) {
        case Field(LayerName):
            name = message.get_string();
            break;
        case Field(LayerFeature):
            features.push_back(message.get_message());
            break;
        case Field(LayerKey):
            tables.Keys.push_back(ReadText(message));
            break;
        case Field(LayerValue):
            tables.Values.push_back(ReadPropertyValue(message.get_message()));
            break;
        case Field(LayerExtent, Wire::varint):
            tables.Extent = message.get_uint32();
            break;
        default:
            message.skip();
        }
    // ReadPaths() divides by the extent. It is checked only now because the field may come
    // anywhere in the layer.
    Require(tables.Extent > 0);
    for (const pbf_reader& encoded : features)
        if (auto feature = ReadFeature(encoded, tables))
            tile.Add(name, std::move(*feature));
}

std::vector<std::uint32_t> WritePaths(const TileFeature& feature)
{
    std::vector<std::uint32_t> commands;
    int x = 0, y = 0;
    const auto step = [&](int& cursor, float to) {
        // Steps are taken between rounded positions, so rounding errors don't add up along a path.
        // From 0, x = 0.5 gives 2048, and a following 0.50025 gives 2049, a step of 1.
        const int next = static_cast<int>(std::lround(to * DefaultExtent));
        commands.push_back(protozero::encode_zigzag32(next - cursor));
        cursor = next;
    };
    for (const TilePath& path : feature.Paths) {
        for (std::size_t i = 0; i < path.size(); ++i) {
            // A path of four points gets 9 before the first and 26, three LineTo, before the
            // second. A single point needs no LineTo.
            if (i <= 1)
                commands.push_back(i == 0 ? 1 << 3 | MoveTo
                                          : static_cast<std::uint32_t>(path.size() - 1) << 3 | LineTo);
            step(x, path[i].x);
            step(y, path[i].y);
        }
        if (feature.Type == TileFeature::Geometry::Polygons)
            commands.push_back(1 << 3 | ClosePath);
    }
    return commands;
}

void WriteLayer(pbf_writer layer, const std::string& name, const std::vector<TileFeature>& features)
{
    layer.add_uint32(LayerVersion, 2);
    layer.add_string(LayerName, name);
    layer.add_uint32(LayerExtent, DefaultExtent);
    for (const auto& [key, member] : TextProperties)
        layer.add_string(LayerKey, key.data(), key.size());
    for (const auto& [key, member] : NumberProperties)
        layer.add_string(LayerKey, key.data(), key.size());

    // The index of the next value in the layer. It runs on across features, as they share one
    // table; equal values are written again rather than reused.
    std::uint32_t valueCount = 0;
    for (const TileFeature& feature : features) {
        std::vector<std::uint32_t> tags;
        std::uint32_t keyIndex = 0;
        for (const auto& [key, member] : TextProperties) {
            // Empty texts and zeros are left out and read back as the defaults. The key index
            // advances all the same, to stay in step with the keys above.
            if (!(feature.*member).empty()) {
                pbf_writer(layer, LayerValue).add_string(ValueText, feature.*member);
                tags.insert(tags.end(), {keyIndex, valueCount++});
            }
            ++keyIndex;
        }
        for (const auto& [key, member] : NumberProperties) {
            if (feature.*member != 0) {
                pbf_writer(layer, LayerValue).add_float(ValueFloat, feature.*member);
                tags.insert(tags.end(), {keyIndex, valueCount++});
            }
            ++keyIndex;
        }
        const std::vector<std::uint32_t> commands = WritePaths(feature);
        // Opened only after the feature's values are written, because the layer can't take other
        // fields while a nested message is open.
        pbf_writer message(layer, LayerFeature);
        message.add_packed_uint32(FeatureTags, tags.begin(), tags.end());
        message.add_enum(FeatureType, static_cast<int>(feature.Type));
        message.add_packed_uint32(FeatureGeometry, commands.begin(), commands.end());
    }
}

} // namespace

std::optional<VectorTile> VectorTile::Decode(std::string_view bytes)
try {
    // Declared out here because the readers and the tables' views point into it until the last
    // layer is read.
    std::string plain;
    if (bytes.starts_with("\x1f\x8b"))
        bytes = plain = Gunzip(bytes);
    VectorTile tile;
    // Top-level fields with other numbers are skipped. Empty input has no fields at all, which
    // gives an empty tile.
    for (pbf_reader message(bytes.data(), bytes.size()); message.next(TileLayer);) {
        Require(message.wire_type() == Wire::length_delimited);
        ReadLayer(tile, message.get_message());
    }
    return tile;
} catch (const std::exception&) {
    return std::nullopt;
}

// Layers come out in the order of their names, whatever order they were added in.
std::string VectorTile::Encode() const
{
    std::string bytes;
    pbf_writer tile(bytes);
    for (const auto& [name, features] : m_Layers)
        WriteLayer(pbf_writer(tile, TileLayer), name, features);
    return bytes;
}

// The span points into the tile: it holds until the tile goes away or a feature is added to that
// layer.
std::span<const TileFeature> VectorTile::Layer(std::string_view name) const
{
    const auto layer = m_Layers.find(name);
    return layer == m_Layers.end() ? std::span<const TileFeature>() : layer->second;
}

} // namespace Geo
