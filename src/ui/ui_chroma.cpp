#include "ui/ui_chroma.h"

static const RegisterComponent<UIChroma> registered("Chroma");

void UIChroma::chroma(bool chroma)
{
    m_Chroma = chroma;
    for (const auto& component : Object().Components())
        if (Graphic* graphic = dynamic_cast<Graphic*>(component.get()))
            graphic->Gray(!chroma);
}
