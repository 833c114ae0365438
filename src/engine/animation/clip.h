// A keyframed animation clip under content/clips. Its tracks drive fields of an object and its descendants.
#pragma once

#include "engine/animation/animated_field.h"
#include "engine/animation/curve.h"

class Clip final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "clips", Ending = ".yaml";
    static std::shared_ptr<Clip> Decode(std::string yaml, const std::string& name);

    Clip() = default;
    Clip(const Clip&) = delete; // Its tracks point into its own text.
    Clip& operator=(const Clip&) = delete;

    float Length() const { return m_Length; } // In seconds.
    bool Loops() const { return m_Loops; }

    struct Step
    {
        float Time = 0;
        Field::Setter Set;
    };
    struct Track
    {
        FieldPath Path;
        const DataNode* Where = nullptr; // Its source location in the clip's file.
        std::vector<Curve> Curves;       // One for each of the field's channels,
        std::vector<Step> Steps;         // or the discrete keys of a field that can't be interpolated.

        Field::Numbers At(float time) const;
    };
    const std::vector<Track>& Tracks() const { return m_Tracks; }

    struct Event
    {
        float Time = 0;
        const DataNode* Call = nullptr;
    };
    const std::vector<Event>& Events() const { return m_Events; } // Sorted by time.

private:
    void ReadTrack(const DataNode& node);
    void ReadEvents(const DataNode& node);
    void Finish();

    DataNode m_Content;
    float m_LastKey = 0;
    float m_Length = 0;
    bool m_Loops = false;
    std::vector<Track> m_Tracks;
    std::vector<Event> m_Events;
};

// An animation mask: the objects that a clip may move, such as the upper body. Empty: all.
struct ClipMaskPart
{
    static void Describe(auto& type)
    {
        type.Field("Object", &ClipMaskPart::Object);
        type.Field("Recursive", &ClipMaskPart::Recursive);
    }
    Ref<SceneObject> Object;
    bool Recursive = true; // Includes its descendants.
};
using ClipMask = std::vector<ClipMaskPart>;

// A clip bound to the objects that it animates. Missing targets are skipped and logged.
struct BoundClip
{
    BoundClip(Asset<Clip> clip, SceneObject& root, const ClipMask& mask = {});

    Asset<Clip> Source;
    std::vector<AnimatedField> Fields; // One for each track; unset where the mask excludes it.
    std::vector<BoundCall> Calls;      // One for each event.
    std::vector<std::string> Faults;   // With file and line.
};
