#include "ui/windows/message_box.h"

#include "base/format.h"
#include "coreobjects/global_string.h"
#include "engine/ui/pointers.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(UIMessage, "Message");

void UIMessage::Init()
{
    for (std::size_t i = 0; i < m_Buttons.size(); ++i)
        m_Buttons[i].Button->OnClick.Add(*this, [this, i] { Clicked(i == 0 ? BUTTON_1 : BUTTON_2); });
}

// The dialog

void UIMessage::Show(std::string_view content, std::string_view buttonContent) { Show2(content, buttonContent, {}); }

void UIMessage::Show2(std::string_view content, std::string_view buttonContent, std::string_view buttonContent2)
{
    Present({std::string(content), {std::string(buttonContent), std::string(buttonContent2)}});
}

int UIMessage::Present(const Message& message)
{
    SetText(m_Content, message.Content);
    SetSprite(m_DialogImage, message.Picture);
    SetActive(m_DialogImage, message.Picture != nullptr);
    m_Dialog->Show(true);
    m_isShown = true;
    ++m_Message;
    World::Current().Get<Pointers>().ReplacePressed(); // A double-click doesn't also answer the next question.
    ShowButtons({});
    if (!message.IsNotice)
        StartTask(CoShowButtons(message, m_Message));
    return m_Message;
}

// A task of the box, so that the buttons come even if nobody waits for an answer any more.
Routine UIMessage::CoShowButtons(Message message, int id)
{
    if (message.Buttons == Message{}.Buttons)
        message.Buttons[0] = WLLocalization::Get(KSGlobalString::CONFIRM, "OK");
    if (message.ButtonDelay > 0)
        co_await RealSeconds(message.ButtonDelay);
    if (m_Message == id)
        ShowButtons(message);
}

void UIMessage::ShowButtons(const Message& message)
{
    for (std::size_t i = 0; i < m_Buttons.size(); ++i) {
        SetText(m_Buttons[i].Caption, message.Buttons[i]);
        SetActive(m_Buttons[i].Button, !message.Buttons[i].empty());
    }
    SetActive(m_ButtonRow, message.Buttons != Message{}.Buttons);
}

void UIMessage::Clicked(ButtonClicked button)
{
    if (!m_isShown)
        return; // It is fading out.
    m_Answer = {m_Message, button};
    Hide();
}

void UIMessage::Hide()
{
    ++m_Message; // Cancels a delayed message.
    m_isShown = false;
    m_Dialog->Show(false);
}

bool UIMessage::Dismiss()
{
    if (!m_isShown || !m_ButtonRow->Active())
        return false;
    Hide();
    return true;
}

void UIMessage::Hide(int message)
{
    if (message == m_Message)
        Hide();
}

// Notices

WaitNotice::WaitNotice(std::string_view content, float delaySeconds) : m_Message(std::make_shared<int>(0))
{
    UIMessage& box = *UIMessage::Instance;
    box.StartTask(box.CoShowNotice(m_Message, std::string(content), delaySeconds));
}

WaitNotice::~WaitNotice()
{
    if (UIMessage::Instance && *m_Message != 0)
        UIMessage::Instance->Hide(*m_Message);
}

Routine UIMessage::CoShowNotice(std::weak_ptr<int> notice, std::string content, float delay)
{
    const int before = m_Message;
    if (delay > 0)
        co_await RealSeconds(delay);
    if (const auto id = notice.lock(); id && m_Message == before)
        *id = Present({.Content = content, .IsNotice = true});
}

// Messages to wait for

Routine UIMessage::Show(std::string_view content, float seconds, bool waitOthers)
{
    return CoShow(*this, std::string(content), seconds, waitOthers);
}

RoutineOf<UIMessage::ButtonClicked> UIMessage::WaitClick(std::string_view content, std::string_view buttonContent,
                                                         bool waitOthers)
{
    return WaitClick(content, buttonContent, 0, waitOthers);
}

RoutineOf<UIMessage::ButtonClicked> UIMessage::WaitClick(std::string_view content, std::string_view buttonContent,
                                                         float showButtonDelay, bool waitOthers)
{
    return CoAsk(*this, {std::string(content), {std::string(buttonContent)}, nullptr, showButtonDelay}, waitOthers);
}

RoutineOf<UIMessage::ButtonClicked> UIMessage::WaitClick2(std::string_view content, std::string_view buttonContent,
                                                          std::string_view buttonContent2, bool waitOthers)
{
    return WaitClick2(content, buttonContent, buttonContent2, nullptr, waitOthers);
}

RoutineOf<UIMessage::ButtonClicked> UIMessage::WaitClick2(std::string_view content, std::string_view buttonContent,
                                                          std::string_view buttonContent2, Asset<Texture> picture,
                                                          bool waitOthers)
{
    return CoAsk(*this, {std::string(content), {std::string(buttonContent), std::string(buttonContent2)}, picture},
                 waitOthers);
}

RoutineOf<UIMessage::ButtonClicked> UIMessage::WaitClick2(std::string_view content, std::string_view buttonContent,
                                                          std::string_view buttonContent2, float showButtonDelay,
                                                          bool waitOthers)
{
    return CoAsk(
        *this,
        {std::string(content), {std::string(buttonContent), std::string(buttonContent2)}, nullptr, showButtonDelay},
        waitOthers);
}

// Of several waiters, the first shows its message and the others keep waiting.
Routine UIMessage::CoWaitForOthers(Ref<UIMessage> box)
{
    while (box && box->m_isShown)
        co_await NextFrame();
}

Routine UIMessage::CoShow(Ref<UIMessage> box, std::string content, float seconds, bool waitOthers)
{
    if (waitOthers)
        co_await CoWaitForOthers(box);
    if (!box)
        co_return;
    const WaitNotice notice(content);
    co_await RealSeconds(seconds);
}

// Hidden with the task that asks it.
struct UIMessage::Question
{
    ~Question()
    {
        if (Box)
            Box->Hide(Message);
    }
    Ref<UIMessage> Box;
    int Message;
};

RoutineOf<UIMessage::ButtonClicked> UIMessage::CoAsk(Ref<UIMessage> box, Message message, bool waitOthers)
{
    if (waitOthers)
        co_await CoWaitForOthers(box);
    if (!box)
        co_return NONE;
    const int shown = box->Present(message);
    const Question question{!message.Buttons[1].empty() ? box : nullptr, shown};
    while (box && box->m_Message == shown)
        co_await NextFrame();
    co_return box && box->m_Answer.Message == shown ? box->m_Answer.Button : NONE;
}

// The hint

void UIMessage::PopHint(std::string_view hintContent, float durationSecs, HintKind kind)
{
    if (kind == Refusal)
        AudioManager::PlaySound(m_RefusalSound);
    SetText(m_HintText, hintContent);
    SetActive(m_HintGroup, true);
    ShowHint(0);
    m_HintLife.Stop();
    m_HintLife = Tween(*this).Value(
        0.0f, 1.0f, durationSecs, [this](float life) { ShowHint(life); }, Ease::Linear);
    m_HintLife.Unscaled().OnEnd([this] { SetActive(m_HintGroup, false); });
}

void UIMessage::HideHint()
{
    m_HintLife.Stop();
    SetActive(m_HintGroup, false);
}

void UIMessage::ShowHint(float life)
{
    constexpr float Out = 430, In = 400;
    const float come = m_HintCurve.At(life);
    m_HintGroup->Alpha(come);
    m_HintGroup->Transform().AnchoredPosition({0, Out + (In - Out) * Eased(Ease::Smooth, come)});
}

// The download

namespace {

int Percent(float value) { return static_cast<int>(std::nearbyint(std::clamp(value, 0.0f, 1.0f) * 100)); }

} // namespace

void UIMessage::fillAmount(float value)
{
    m_ProgressiveFill->AnchorMax({std::clamp(value, 0.0f, 1.0f), 1});
    SetText(m_ProgressiveInfoText, Format("{0}%", Percent(value)));
}

void UIMessage::fillAmountAndShowPullSize(float value, std::int64_t pullSize)
{
    constexpr double Megabyte = 1 << 20;
    const double megabytes = static_cast<double>(std::max<std::int64_t>(pullSize, 1)) / Megabyte;
    fillAmount(value);
    SetText(m_ProgressiveInfoText, Format("{0}% {1:0.##}MB/{2:0.##}MB", Percent(value), megabytes * value, megabytes));
}

void UIMessage::SetVis_Recommand_WIFI(bool visible)
{
    constexpr int Advice = 1091057;
    SetText(m_Recommand_WifiText, WLLocalization::Get(Advice, "We recommend that you use a Wifi connection"));
    SetActive(m_Recommand_WifiText, visible);
}
