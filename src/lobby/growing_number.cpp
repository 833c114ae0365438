#include "lobby/growing_number.h"

#include "app/tools/number_text.h"
#include "kit/animation_tasks.h"

#include <cmath>

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(UIGrowingNumber, "GrowingNumber");

void UIGrowingNumber::Show(int number)
{
    m_Count.Reset();
    Object().Scale(Vec3(1));
    Write(number);
}

void UIGrowingNumber::Write(int number)
{
    m_Shown = number;
    SetText(Ref(Object().Get<Label>()), KSGameTools::NumberText(number));
}

bool UIGrowingNumber::CountTo(int number, float delay)
{
    const bool differs = number != m_Shown;
    if (number <= m_Shown)
        Show(number);
    else if (!m_Count || number != m_Goal) { // A count that is already heading to this number keeps running.
        m_Goal = number;
        CoroutineManager::Start(m_Count, CoCount(number, delay));
    }
    return differs;
}

Routine UIGrowingNumber::CoCount(int number, float delay)
{
    constexpr float SmoothTime = 0.25f;
    co_await Seconds(delay);
    const int before = m_Shown;
    if (m_Burst)
        m_Burst->Emit(number - before);
    const WLAnimator::Show show = [this, before, number](float done) {
        Write(before + static_cast<int>(std::lround(static_cast<double>(number - before) * done)));
        Object().Scale(Vec3(1.5f - 0.5f * done));
    };
    co_await WLAnimator::TweenNumber(0, 1, SmoothTime, show);
}
