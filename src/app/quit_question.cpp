#include "app/quit_question.h"

#include "app/platform.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"

namespace QuitQuestion {

static std::weak_ptr<void> s_Asked; // Alive until the question is answered, or dropped with its module.

Routine Ask(void (*beforeQuit)())
{
    const auto asked = std::make_shared<int>();
    s_Asked = asked;
    // The game's texts may not be loaded yet.
    const auto answer = co_await UIMessage::Instance->WaitClick2(
        WLLocalization::Get(KSGlobalString::QUITAPP, "Quit Starwatch?"),
        WLLocalization::Get(KSGlobalString::CONFIRM, "Yes"), WLLocalization::Get(KSGlobalString::CANCEL, "No"), false);
    if (answer != UIMessage::BUTTON_1)
        co_return;
    if (beforeQuit)
        beforeQuit();
    Platform::Quit();
}

bool IsAsked() { return !s_Asked.expired(); }

bool Dismiss()
{
    if (!IsAsked())
        return false;
    UIMessage::Instance->Hide();
    return true;
}

} // namespace QuitQuestion
