// The "held / needed" bar under cards and materials: template lobby/goods/held-bar.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UIHeldBar final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Fill", &UIHeldBar::m_Fill);
        type.Field("Text", &UIHeldBar::m_Text);
        type.Field("EnoughMark", &UIHeldBar::m_EnoughMark);
        type.Field("ShortTint", &UIHeldBar::m_ShortTint);
        type.Field("EnoughTint", &UIHeldBar::m_EnoughTint);
        type.Field("FullTint", &UIHeldBar::m_FullTint);
    }

    // With nothing needed the bar is full and shows the count alone. Without showNeeded it has no mark either.
    void Show(std::int64_t held, std::int64_t needed, bool showNeeded = true);
    void Count(int from, int to, int needed); // Animates the count within a second.

private:
    Ref<Image> m_Fill; // Fills its track from the left.
    Ref<Label> m_Text;
    Ref<SceneObject> m_EnoughMark;
    Color m_ShortTint, m_EnoughTint, m_FullTint;
    Tweening m_Counting;
};
