// The game's own settings for the engine's post-processing passes. Each is attached to a camera's object.
// The shipped game doesn't use them.
#pragma once

#include "engine/graphics/image_effect.h"

class KSMobileBloom : public ImageEffect
{
public:
    static void Describe(auto& type)
    {
        type.Field("Threshold", &KSMobileBloom::m_Threshhold);
        type.Field("Intensity", &KSMobileBloom::m_Intensity);
    }

    std::vector<ImagePass> Passes() const final;

private:
    virtual float Spread() const { return 0; }

    float m_Threshhold = 0.25f;
    float m_Intensity = 0.75f;
};

class KSBloom final : public KSMobileBloom
{
public:
    static void Describe(auto& type)
    {
        KSMobileBloom::Describe(type);
        type.Field("BlurSize", &KSBloom::m_BlurSize);
        type.Field("HighResolution", &KSBloom::m_IsHighResolution);
    }

private:
    float Spread() const override { return m_BlurSize * (m_IsHighResolution ? 1 : 0.5f); }

    float m_BlurSize = 1;
    bool m_IsHighResolution = false;
};

class KSBlur final : public ImageEffect
{
public:
    static void Describe(auto& type)
    {
        type.Field("DownSample", &KSBlur::m_DownSample);
        type.Field("BlurSize", &KSBlur::m_BlurSize);
    }

    std::vector<ImagePass> Passes() const override;

private:
    int m_DownSample = 1; // Each step halves the spread.
    Vec2 m_BlurSize{3, 3};
};
