#include "ui/widgets/number_tween.h"

#include "base/format.h"

#include <cmath>
#include <utility>

REGISTER_COMPONENT(UINumberTween, "NumberTween");

UINumberTween* UINumberTween::Begin(SceneObject& object, float from, float to, std::string_view format)
{
    const auto tweens = object.GetInChildren<UINumberTween>(true);
    return Begin1(tweens.empty() ? nullptr : tweens[0], from, to, format, nullptr);
}

UINumberTween* UINumberTween::Begin1(UINumberTween* tween, float from, float to, std::string_view format,
                                     Callback callback)
{
    if (!tween)
        return nullptr;
    tween->m_Count.Stop();
    tween->m_From = from;
    tween->m_To = to;
    tween->m_StrFormat = format;
    tween->m_Callback = nullptr;
    tween->Show(from);
    tween->m_Callback = std::move(callback);
    return tween;
}

void UINumberTween::Play()
{
    m_Count.Stop();
    m_Count = Tween(*this).Value(
        0.0f, 1.0f, m_Duration,
        [this](float life) {
            const float way = Eased(Ease::Smooth, std::clamp(m_Curve.At(life), 0.0f, 1.0f));
            Show(life < 1 ? std::nearbyint((m_From + (m_To - m_From) * way) * 10) / 10 : m_To, life == 1);
        },
        Ease::Linear);
    m_Count.Unscaled();
}

void UINumberTween::Show(float number, bool last)
{
    SetText(m_Text ? m_Text : Object().Get<Label>(), Format(m_StrFormat, number));
    // The callback may start the next count, with a callback of its own.
    if (const Callback callback = last ? std::exchange(m_Callback, nullptr) : m_Callback)
        callback(number);
}
