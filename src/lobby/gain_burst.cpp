#include "lobby/gain_burst.h"

#include "kit/audio/audio_manager.h"
#include "kit/chance.h"

#include <glm/trigonometric.hpp>

REGISTER_COMPONENT(UIGainBurst, "GainBurst");

void UIGainBurst::Emit(int count)
{
    count = std::min(count, m_MaxIcons);
    constexpr float MaxInterval = 0.035f; // All have started within a second.
    for (int i = 0; i < count; ++i)
        Fly(static_cast<float>(i) * std::min(MaxInterval, 1.0f / static_cast<float>(count)));
    AudioManager::PlaySound(m_Sound);
}

void UIGainBurst::Fly(float delay)
{
    constexpr float Arrival = 0.45f;
    SceneObject& piece = Instantiate(m_Piece->Object(), &Object());
    piece.Active(true);
    piece.Scale(Vec3(0));

    // It pops up below, at some distance, and flies in from there.
    const float angle = glm::radians(Chance::Between(200, 340)), distance = Chance::Between(120, 260);
    RectTransform::Of(piece)->AnchoredPosition(Vec2(std::cos(angle), std::sin(angle)) * distance);
    Tween(piece).Scale(Chance::Between(0.7f, 1.1f), 0.25f, Ease::OutBack).Delay(delay);
    Tween(piece)
        .To("Rect.position", Vec2(0), Arrival, Ease::InBack)
        .Delay(delay + 0.3f)
        .OnEnd([this, self = Ref(this), arrived = Ref(piece)] {
            Destroy(arrived.Get());
            if (!self || m_Pulse.Running())
                return;
            m_Pulse = Tween(Object()).Scale(1.25f, 0.08f);
            m_Pulse.PingPong().Loops(2);
        });
}
