/*
 * Turns a clip's YAML into tracks and timed events, and binds those to the objects under a root.
 * Decode() keeps the parsed text in the clip because tracks and events point at its nodes.
 * ReadTrack() and ReadEvents() also note the latest key, from which Finish() settles the length. A
 * BoundClip then resolves each track and event, keeping its lists parallel to the clip's.
 */
#include "engine/animation/clip.h"

#include "engine/core/reflection/tree_context.h"

#include <algorithm>

std::shared_ptr<Clip> Clip::Decode(std::string yaml, const std::string& name)
{
    const auto clip = std::make_shared<Clip>();
    clip->m_Content = DataNode::FromYaml(yaml, std::string(Folder) + "/" + name + std::string(Ending));
    for (const DataNode& item : clip->m_Content.Items()) {
        const std::string& key = item.Key();
        if (key == "length")
            ReadValue(clip->m_Length, item);
        else if (key == "loop")
            ReadValue(clip->m_Loops, item);
        else if (key == "tracks")
            for (const DataNode& track : item.Items())
                clip->ReadTrack(track);
        else if (key == "events")
            clip->ReadEvents(item);
        else
            throw DataError(item, "a clip has no '" + key + "'");
    }
    // The length and the loop flag may stand after the tracks, so whatever depends on them waits
    // until here.
    clip->Finish();
    return clip;
}

void Clip::ReadTrack(const DataNode& node)
{
    const TreeContext colors;
    Track track{FieldPath::Parse(node.Key(), node), &node, {}, {}};
    const Field& field = *track.Path.Field;
    std::vector<CurveKey> keys;
    std::vector<Field::Numbers> values;
    const auto add = [&](const CurveKey& key, const DataNode& value) {
        keys.push_back(key);
        // A field without channels gets discrete steps. Otherwise a path to the whole field reads
        // all of its numbers, and a path to a single channel reads one number into slot 0.
        if (field.Channels() == 0)
            track.Steps.push_back({key.Time, field.ReadSetter(value, &colors)});
        else if (track.Path.Channel < 0)
            values.push_back(field.ReadNumbers(value, &colors));
        else
            ReadValue(values.emplace_back()[0], value);
    };
    // The default key puts the value at time 0. A list also lands here, as only a map holds keys.
    if (node.GetKind() != DataNode::Kind::Map)
        add({}, node); // One value for the whole clip.
    else
        for (const DataNode& value : node.Items())
            add(CurveKey::Parse(value, keys), value);
    if (keys.empty())
        throw DataError(node, "a track needs a value");

    // The channels share times, easings and slopes, so the same keys are refilled for each curve.
    // Keys with the values (1, 2) and (3, 4) give one curve from 1 to 3 and one from 2 to 4.
    for (int channel = 0; channel < track.Path.Channels(); ++channel) {
        for (std::size_t i = 0; i < keys.size(); ++i)
            keys[i].Value = values[i][channel];
        track.Curves.emplace_back(keys);
    }
    m_LastKey = std::max(m_LastKey, keys.back().Time);
    m_Tracks.push_back(std::move(track));
}

void Clip::ReadEvents(const DataNode& node)
{
    std::vector<CurveKey> keys;
    for (const DataNode& calls : node.Items()) {
        // Parse() rejects a time that isn't later than the one before, which keeps the events
        // sorted. Calls under one key share its time.
        keys.push_back(CurveKey::Parse(calls, keys));
        for (const DataNode& call : calls.ItemsOrSelf())
            m_Events.push_back({keys.back().Time, &call});
        m_LastKey = std::max(m_LastKey, keys.back().Time);
    }
}

void Clip::Finish()
{
    // Without a length the clip ends at its last key. m_LastKey is never below 0, so a negative
    // length fails the next check.
    if (m_Length == 0)
        m_Length = m_LastKey;
    if (m_Length < m_LastKey)
        throw DataError(m_Content, "the clip has keys beyond its length");
    if (!m_Loops)
        return;
    for (Track& track : m_Tracks)
        for (Curve& curve : track.Curves)
            if (curve.Keys().front().Time == 0 && curve.Keys().back().Time == m_Length)
                curve = Curve(curve.Keys(), Curve::Wrap::Loop); // Loops seamlessly.
}

Field::Numbers Clip::Track::At(float time) const
{
    Field::Numbers numbers{};
    for (std::size_t i = 0; i < Curves.size(); ++i)
        numbers[i] = Curves[i].At(time);
    return numbers;
}

BoundClip::BoundClip(Asset<Clip> clip, SceneObject& root, const ClipMask& mask) : Source(std::move(clip))
{
    const auto bind = [this](auto& list, auto find) {
        // The empty entry goes in first, so a failed lookup still takes up its index and entry i
        // keeps matching track or event i.
        list.emplace_back();
        try {
            list.back() = find();
        } catch (const DataError& error) {
            Faults.emplace_back(error.what());
        }
    };
    for (const Clip::Track& track : Source->Tracks())
        bind(Fields, [&] { return AnimatedField(track.Path, root, *track.Where); });
    for (AnimatedField& field : Fields) {
        const auto covers = [target = field.Target()](const ClipMaskPart& part) {
            return target && part.Object &&
                   (part.Recursive ? target->IsWithin(*part.Object) : target == part.Object.Get());
        };
        // A masked field is cleared, not erased, to keep the indices. Parts without an object
        // cover nothing, so a mask made up of those excludes all fields. Events ignore the mask.
        if (!mask.empty() && std::ranges::none_of(mask, covers))
            field = {};
    }
    const TreeContext context(&root);
    for (const Clip::Event& event : Source->Events())
        bind(Calls, [&] { return context.FindCall(*event.Call); });
}
