// The states and transitions of an animator. See animator.h for the syntax.
#pragma once

#include "engine/animation/clip.h"

// "end" (of the clip), the name of a trigger, or a number compared: "Speed > 0.5", "Stage = 2".
struct AnimatorCondition
{
    enum class Kind
    {
        Never,
        End,
        Trigger,
        Above,
        Below,
        Equal
    };
    Kind What = Kind::Never;
    std::string Name; // The name of the trigger or the number.
    float Value = 0;
};

struct AnimatorExit
{
    std::string State;
    AnimatorCondition When;
};

struct AnimatorState
{
    static void Describe(auto& type)
    {
        type.Field("Clip", &AnimatorState::Source);
        type.Field("Speed", &AnimatorState::Speed);
        type.Field("When", &AnimatorState::When);
        type.Field("Next", &AnimatorState::Next);
        type.Field("Layer", &AnimatorState::Layer);
        type.Field("Weight", &AnimatorState::Weight);
        type.Field("Mask", &AnimatorState::Mask);
    }

    std::string Name;
    Asset<Clip> Source; // Null: the pose is kept.
    float Speed = 1;
    AnimatorCondition When;         // Any-state transition: entered as soon as this holds.
    std::vector<AnimatorExit> Next; // The first whose condition holds is taken.
    int Layer = 0;                  // Above 0 it plays over the current state instead of replacing it,
    float Weight = 1;               // with this weight.
    ClipMask Mask = {};
};

struct AnimatorStates
{
    const AnimatorState* Find(std::string_view name) const;
    AnimatorState* Find(std::string_view name) { return const_cast<AnimatorState*>(std::as_const(*this).Find(name)); }

    std::vector<AnimatorState> List;
};

// Read-only: these are never serialized.
template <> struct Codec<AnimatorCondition>
{
    static void Read(AnimatorCondition& value, const DataNode& node, const ReadContext*);
    static DataNode Write(const AnimatorCondition&) { return {}; }
};
template <> struct Codec<std::vector<AnimatorExit>>
{
    static void Read(std::vector<AnimatorExit>& value, const DataNode& node, const ReadContext*);
    static DataNode Write(const std::vector<AnimatorExit>&) { return {}; }
};
template <> struct Codec<AnimatorStates>
{
    static void Read(AnimatorStates& value, const DataNode& node, const ReadContext* context);
    static DataNode Write(const AnimatorStates&) { return {}; }
    static void Relink(AnimatorStates& value)
    {
        for (AnimatorState& state : value.List)
            ::Relink(state.Mask);
    }
};
