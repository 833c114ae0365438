// Atmosphere: a gradient sky dome and distance fog.
#pragma once

#include "engine/graphics/renderer.h"

// A dome that stays centred on the rendering camera. Tint colours all of it, for the time of day.
class Sky final : public Renderer
{
public:
    static void Describe(auto& type)
    {
        Renderer::Describe(type);
        type.Field("Zenith", &Sky::Zenith);
        type.Field("Horizon", &Sky::Horizon);
        type.Field("Ground", &Sky::Ground);
    }

    Sky();

    Color Zenith{0.2f, 0.42f, 0.86f, 1};
    Color Horizon{0.74f, 0.86f, 1, 1};
    Color Ground{0.74f, 0.86f, 1, 1}; // Below the horizon.

    void Face(const Camera& camera) override;
    void Draw(std::vector<DrawItem>& items) override;

private:
    void Rebuild();

    std::shared_ptr<Mesh> m_Dome;
    std::array<Color, 3> m_BuiltWith;
    Mat4 m_AroundCamera{1};
};

// On a camera's object: what it sees fades linearly into the colour, unless its material isn't Fogged.
class Fog final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Color", &Fog::Color);
        type.Field("Start", &Fog::Start);
        type.Field("End", &Fog::End);
    }

    ::Color Color{0.74f, 0.86f, 1, 1}; // Its alpha is the density at End and beyond.
    float Start = 50;                  // Metres in front of the camera.
    float End = 300;
};
