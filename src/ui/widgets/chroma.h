// Desaturates the graphic on its object: a card that the player doesn't own.
#pragma once

#include "engine/ui/graphic.h"

class UIChroma final : public Component
{
public:
    static void Describe(auto& type) { type.Property("Chroma", &UIChroma::chroma, &UIChroma::chroma); }

    bool chroma() const { return m_Chroma; } // True: normal colours.
    void chroma(bool chroma);

    void OnCreate() override { chroma(m_Chroma); }

private:
    bool m_Chroma = true;
};
