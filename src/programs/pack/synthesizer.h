// Synthesizes sounds from a few lines of text, content/sounds/ui/reward.yaml:
//
//   Layers:
//     - Notes: [C5, E5, G5+C6]      # one after the other, or together; "-" is a rest, a number is a pitch in Hz
//       Every: 0.08                 # seconds from one note to the next
//       Length: 0.3
//       Wave: Triangle
//       Fall: 0.1                   # decay half-life in seconds, like a plucked string
//     - Wave: Noise                 # a hiss that gets duller
//       Length: 0.2
//       LowPass: [6000, 500]
//       Volume: 0.2
//   Echo: [0.12, 0.3]               # delay in seconds, and feedback
//
// `Loop: true` wraps the tail after the last note around to the start. `Volume: 1` is for a short sound that comes
// alone, such as a tap.
#pragma once

#include "engine/core/reflection/fields.h"

struct SoundLayer
{
    enum class Shape
    {
        Sine,
        Triangle,
        Square,
        Saw,
        Noise
    };

    static void Describe(auto& type)
    {
        type.Field("Notes", &SoundLayer::Notes);
        type.Field("Every", &SoundLayer::Every);
        type.Field("Repeat", &SoundLayer::Repeat);
        type.Field("Start", &SoundLayer::Start);
        type.Field("Length", &SoundLayer::Length);
        type.Field("Volume", &SoundLayer::Volume);
        type.Field("Wave", &SoundLayer::Wave);
        type.Field("Slide", &SoundLayer::Slide);
        type.Field("Tune", &SoundLayer::Tune);
        type.Field("Attack", &SoundLayer::Attack);
        type.Field("Fall", &SoundLayer::Fall);
        type.Field("Release", &SoundLayer::Release);
        type.Field("LowPass", &SoundLayer::LowPass);
        type.Field("HighPass", &SoundLayer::HighPass);
    }

    std::vector<std::string> Notes{"A4"};
    float Every = 0.25f;
    int Repeat = 1;
    float Start = 0;
    float Length = 0.25f; // Per note, in seconds.
    float Volume = 0.5f;
    Shape Wave = Shape::Sine;
    float Slide = 0; // Pitch slide over the note, in semitones.
    float Tune = 0;  // Detune in semitones. Two slightly detuned layers sound fuller.
    float Attack = 0.004f;
    float Fall = 0; // Decay half-life in seconds; 0: no decay.
    float Release = 0.03f;
    Vec2 LowPass{0, 0}; // The cutoff in Hz at the note's start and end; 0: no filter.
    Vec2 HighPass{0, 0};
};
inline EnumNames Names(SoundLayer::Shape) { return {"Sine", "Triangle", "Square", "Saw", "Noise"}; }

struct SoundRecipe
{
    static void Describe(auto& type)
    {
        type.Field("Layers", &SoundRecipe::Layers);
        type.Field("Echo", &SoundRecipe::Echo);
        type.Field("Loop", &SoundRecipe::Loop);
        type.Field("Volume", &SoundRecipe::Volume);
    }

    std::vector<SoundLayer> Layers;
    Vec2 Echo{0, 0};
    bool Loop = false;
    float Volume = 0.5f; // Of the whole sound. In a battle many add up, and the music is heard through them.
};

// Returns a WAV file. Throws on an unknown note name.
std::string Synthesize(const SoundRecipe& recipe);
