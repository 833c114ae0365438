#include "ui/widgets/chroma.h"

REGISTER_COMPONENT(UIChroma, "Chroma");

void UIChroma::chroma(bool chroma)
{
    m_Chroma = chroma;
    for (const auto& component : Object().Components())
        if (Graphic* graphic = dynamic_cast<Graphic*>(component.get()))
            graphic->Gray(!chroma);
}
