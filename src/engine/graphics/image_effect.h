// Post-processing: components on a camera's object that process its rendered image, in component order. Screen-space UI
// is drawn afterwards and stays sharp.
//
//   Camera: {}
//   Bloom: { Threshold: 0.7 }
#pragma once

#include "engine/core/component.h"
#include "engine/graphics/device_copy.h"

#include <optional>

// One built-in post-processing pass, with its parameters.
struct ImagePass
{
    enum class Kind
    {
        Bloom,      // Spread, unused, threshold, intensity.
        Blur,       // Horizontal and vertical spread.
        RadialBlur, // Normalized centre x and y, amount, number of samples.
        EdgeBlur,   // Strength.
        Fxaa,       // No parameters.
        Temporal    // The weight of the previous frames.
    };
    Kind What;
    Vec4 Parameters{0};
};

// Extend it to drive the passes from other fields.
class ImageEffect : public Component, public HasDeviceCopy
{
public:
    virtual std::vector<ImagePass> Passes() const = 0; // Empty: the image is unchanged, at no cost.
};

class Bloom final : public ImageEffect
{
public:
    static void Describe(auto& type)
    {
        type.Field("Threshold", &Bloom::Threshold);
        type.Field("Intensity", &Bloom::Intensity);
        type.Field("Spread", &Bloom::Spread);
    }

    float Threshold = 0.7f; // Pixels brighter than this glow.
    float Intensity = 1;
    float Spread = 1; // 1 reaches about a fiftieth of the image's height.

    std::vector<ImagePass> Passes() const override;
};

class Blur final : public ImageEffect
{
public:
    static void Describe(auto& type) { type.Field("Spread", &Blur::Spread); }

    Vec2 Spread{1, 1}; // Horizontal and vertical, measured as for Bloom.

    std::vector<ImagePass> Passes() const override;
};

// Streaks towards a point, as in a fast zoom.
class RadialBlur final : public ImageEffect
{
public:
    static void Describe(auto& type)
    {
        type.Field("Amount", &RadialBlur::Amount);
        type.Field("Center", &RadialBlur::Center);
        type.Field("Samples", &RadialBlur::Samples);
    }

    float Amount = 0.1f; // The fraction of the distance to the centre that is smeared.
    Vec2 Center{0.5f, 0.5f};
    int Samples = 6;

    std::vector<ImagePass> Passes() const override;
};
