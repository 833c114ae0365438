#include "engine/animation/gradient.h"

#include "engine/core/vectors.h"

Gradient::Gradient(std::vector<Key> keys) : m_Keys(std::move(keys))
{
    if (m_Keys.empty())
        throw std::logic_error("a gradient needs a key");
}

Color Gradient::At(float position) const
{
    const auto next = std::ranges::upper_bound(m_Keys, position, {}, &Key::Position);
    if (next == m_Keys.begin())
        return next->Value;
    const Key& from = *(next - 1);
    if (next == m_Keys.end())
        return from.Value;
    return Mix(from.Value, next->Value, (position - from.Position) / (next->Position - from.Position));
}

void Codec<Gradient>::Read(Gradient& value, const DataNode& node, const ReadContext* context)
{
    const bool placed = node.GetKind() == DataNode::Kind::Map;
    const std::span<const DataNode> items = placed ? std::span(node.Items()) : node.ItemsOrSelf();
    if (items.empty())
        throw DataError(node, "a gradient needs a colour");
    const auto steps = static_cast<double>(std::max<std::size_t>(items.size() - 1, 1));
    std::vector<Gradient::Key> keys;
    for (const DataNode& item : items) {
        const std::optional<double> position =
            placed ? Numbers::ParseReal(item.Key()) : static_cast<double>(keys.size()) / steps;
        if (!position || (!keys.empty() && static_cast<float>(*position) <= keys.back().Position))
            throw DataError(item, "'" + item.Key() + "' is no position after the key before it");
        keys.push_back({static_cast<float>(*position), {}});
        ReadValue(keys.back().Value, item, context);
    }
    value = Gradient(std::move(keys));
}

DataNode Codec<Gradient>::Write(const Gradient& value)
{
    DataNode map = DataNode::MakeMap();
    for (const Gradient::Key& key : value.Keys())
        map.Add(Numbers::ToText(key.Position), WriteValue(key.Value));
    return map;
}
