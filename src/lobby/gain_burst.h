// Icons of what the player gains fly to its counter.
#pragma once

#include "engine/animation/tween.h"
#include "engine/audio/sound.h"
#include "engine/ui/image.h"

// Sits at the counter, beside its static icon.
class UIGainBurst final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Piece", &UIGainBurst::m_Piece);
        type.Field("Sound", &UIGainBurst::m_Sound);
        type.Field("MaxIcons", &UIGainBurst::m_MaxIcons);
        type.Method("Emit", &UIGainBurst::Emit);
    }

    void Emit(int count); // The number of icons is capped.
    void Icon(Asset<Texture> icon) { SetSprite(Ref(m_Piece->Object().Get<Image>()), std::move(icon)); }

private:
    void Fly(float delay);

    Ref<RectTransform> m_Piece; // The inactive prototype, cloned for each icon.
    Asset<Sound> m_Sound;
    int m_MaxIcons = 14;
    Tweening m_Pulse;
};
