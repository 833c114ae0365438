/*
 * Sends questions, notes, hints and a simulated download to the shared message box, a bubble to
 * the tapped object, and the order count to a number tween. The two sequences that wait are
 * coroutines handed to the CoroutineManager instead of being started on this component.
 */
#include "gallery/window_show.h"

#include "engine/animation/tween.h"
#include "kit/coroutines.h"
#include "ui/windows/message_box.h"

#include <algorithm>

REGISTER_COMPONENT(WindowShow, "WindowShow");

using KESTOVA::Coroutines::CoroutineManager;

// They keep running if the page is left.
void WindowShow::Ask() { CoroutineManager::Start(Ref<EngineObject>(*this), CoAsk()); }
void WindowShow::Download() { CoroutineManager::Start(Ref<EngineObject>(*this), CoDownload()); }

Routine WindowShow::CoAsk()
{
    // Waits for the click; only the second button leads to the follow-up message.
    const auto answer = co_await UIMessage::Instance->WaitClick2("Grumm wants to drive the ship.\nShall he?", "Never",
                                                                 "He may try", false);
    if (answer == UIMessage::BUTTON_2)
        co_await UIMessage::Instance->WaitClick("There was a moon here a minute ago.", "Oh", false);
}

void WindowShow::Note()
{
    UIMessage::Instance->Show("The hangar is closed until Scorch has found his other horn.", "Understood");
}

void WindowShow::Hint(std::string text) { UIMessage::Instance->PopHint(text, 2); }

Routine WindowShow::CoDownload()
{
    constexpr float Seconds = 4;
    constexpr std::int64_t Size = 48'000'000;
    const Ref<UIMessage> box = UIMessage::Instance;
    box->SetVis_Recommand_WIFI(true);
    box->displayProgressive(true);
    // Nothing is loaded: the part just follows the clock from 0 to 1 over 4 s.
    co_await Tween(box).Value(
        0.0f, 1.0f, Seconds, [box](float part) { box->fillAmountAndShowPullSize(part, Size); }, Ease::InOutSine);
    box->displayProgressive(false);
}

void WindowShow::Explain(Ref<SceneObject> tapped)
{
    m_Bubble->Show(*RectTransform::Of(*tapped), "A bubble stands next to what was tapped, and goes with the next tap.");
}

void WindowShow::Order(int more)
{
    // m_Ordered takes the clamped result at once, and the old value is only the tween's start: 95
    // plus 10 counts from 95 to 99.
    const int before = std::exchange(m_Ordered, std::clamp(m_Ordered + more, 1, 99));
    UINumberTween::Begin(m_Count->Object(), static_cast<float>(before), static_cast<float>(m_Ordered))->Play();
}
