// A scripted dialogue: when the window opens it plays its ScenarioBase components one after the other, and closes.
//
//   name: MEETING_WINDOW
//   template: window/scenario
//   with: { Steps: { children: [{ Rect: { position: [0, 300] }, ScenarioSay: { StringID: 1600024001 } }] } }
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text/label.h"
#include "ui/windows/generic_window.h"

namespace Guides {

class UIScenarioWindow;

// The speech bubble. Its animator has the states "Show" and "Hide".
class StoryBoard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Bubble", &StoryBoard::m_Bubble);
        type.Field("Text", &StoryBoard::m_ContentText);
    }

    Routine Show(int stringID, Vec3 worldPosition);
    Routine Hide();

private:
    Ref<Animator> m_Bubble;
    Ref<Label> m_ContentText;
};

class ScenarioBase : public Component
{
public:
    virtual Routine Run(Ref<UIScenarioWindow> owner) = 0;
};

// Says a line, at its own place unless another is set, until the player taps. The shipped game doesn't use it.
class ScenarioSay final : public ScenarioBase
{
public:
    static void Describe(auto& type)
    {
        type.Field("TargetRect", &ScenarioSay::m_TargetRect);
        type.Field("StringID", &ScenarioSay::m_StringID);
    }
    Routine Run(Ref<UIScenarioWindow> owner) override;

private:
    Ref<SceneObject> m_TargetRect;
    int m_StringID = 0;
};

class UIScenarioWindow final : public UIGenericWindow, public OnClick
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("StoryBoard", &UIScenarioWindow::m_StoryBoard);
    }

    Guides::StoryBoard& Board() const { return *m_StoryBoard; }
    static Routine WaitForClicked(Ref<UIScenarioWindow> window); // A tap from now on.

    void OnAssignForeground() override;
    void Click(PointerEvent&) override { m_Clicked = true; }

private:
    Routine Run();

    Ref<Guides::StoryBoard> m_StoryBoard;
    bool m_Clicked = false;
};

} // namespace Guides
