/*
 * Plays a dialogue window's steps in turn and then closes it. Each line shows the shared bubble at
 * its place, waits for a tap on the window and hides the bubble again before the next step begins.
 */
#include "guide/window/scenario_window.h"

#include "kit/animation_tasks.h"
#include "kit/localization.h"

namespace Guides {

REGISTER_COMPONENT(StoryBoard, "StoryBoard");
REGISTER_COMPONENT(ScenarioSay, "ScenarioSay");
REGISTER_COMPONENT(UIScenarioWindow, "ScenarioWindow");

Routine StoryBoard::Show(int stringID, Vec3 worldPosition)
{
    SetActive(m_Bubble, true);
    // With the ID 0 the bubble only becomes active: it keeps its text and place, and the animation
    // is skipped.
    if (stringID == 0)
        co_return;
    m_Bubble->Object().WorldPosition(worldPosition);
    SetText(m_ContentText, WLLocalization::Get(stringID));
    const std::string state = "Show";
    co_await WLAnimator::PlayUntilStateChangedOrEnd(m_Bubble, state);
}

Routine StoryBoard::Hide()
{
    const Ref<Animator> bubble = m_Bubble;
    const std::string state = "Hide";
    co_await WLAnimator::PlayUntilStateChangedOrEnd(bubble, state);
    SetActive(bubble, false);
}

Routine ScenarioSay::Run(Ref<UIScenarioWindow> owner)
{
    const SceneObject& place = m_TargetRect ? *m_TargetRect : Object();
    co_await owner->Board().Show(m_StringID, place.WorldPosition());
    co_await UIScenarioWindow::WaitForClicked(owner);
    co_await owner->Board().Hide();
}

void UIScenarioWindow::OnAssignForeground()
{
    UIGenericWindow::OnAssignForeground();
    // Each call plays the script from its first step, so a task from an earlier call has to end
    // first; both would drive the same bubble.
    StopTasks();
    StartTask(Run());
}

Routine UIScenarioWindow::Run()
{
    co_await Until([this] { return !isAnimating(); });
    for (ScenarioBase* const step : Object().GetInChildren<ScenarioBase>())
        co_await step->Run(*this);
    Close();
}

Routine UIScenarioWindow::WaitForClicked(Ref<UIScenarioWindow> window)
{
    // Forgets taps made while the bubble was still appearing, which would otherwise skip the line
    // at once.
    window->m_Clicked = false;
    co_await Until([=] { return window->m_Clicked; });
}

} // namespace Guides
