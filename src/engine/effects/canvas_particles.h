// Shows the particle system of its object on a canvas: in tree order, and faded and clipped like any graphic.
#pragma once

#include "engine/effects/particle_system.h"
#include "engine/ui/graphic.h"

class UIParticles final : public Graphic
{
public:
    UIParticles() { Hits(false); }

    // Overrides the system's texture until it is reset to null: the icon of a reward that flies away.
    void OverrideSprite(Asset<Texture> sprite);

    void Build(GraphicMesh& mesh) override;
    Asset<Texture> Shown() const override;
    bool Additive() const override;

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    Ref<ParticleSystem> m_System;
    Asset<Texture> m_Override;
    bool m_HasQuads = false;
};
