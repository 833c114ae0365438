// Beats of a training about controls and windows.
#include "engine/ui/controls/control.h"
#include "guide/steps/find_window.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/training_module.h"

namespace Guides {

namespace {

// Lifts one control above the dimming and says what it is for. With ClickOnObject the player has to tap it, which also
// does what it always does; otherwise a tap anywhere will do.
class TrainingUIMarker final : public TrainingModule
{
public:
    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("ClickOnObject", &TrainingUIMarker::m_ClickOnObject);
    }

private:
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        // The player plays on until it can be used and has come to rest.
        do {
            while (!IsReady()) {
                TrainingBehaviour::Instance->BlockRaycast(false);
                co_await NextFrame();
            }
            co_await Seconds(0.3);
        } while (!IsReady());
        TrainingBehaviour::Instance->BlockRaycast(true);
        const Ref<SceneObject> control = m_Locator->GetSingleObject();
        PauseBattle(true);
        m_StoryBoard->Object().Active(true);
        m_StoryBoard->Lift(*control);
        m_StoryBoard->LetTapsThrough(!m_ClickOnObject);
        co_await m_StoryBoard->Show(*this, true, !m_ClickOnObject);
        if (m_ClickOnObject)
            co_await UIGesture::WaitClickedAndDestroy(m_StoryBoard->ShowTouch(*control));
        else
            co_await m_StoryBoard->WaitClick();
        co_await m_StoryBoard->Hide(*this);
        PauseBattle(false);
    }

    bool IsReady() const
    {
        const SceneObject* const object = m_Locator->GetSingleObject();
        const Control* const control = object && m_ClickOnObject ? object->Get<Control>() : nullptr;
        return object && (!control || control->Interactable());
    }

    bool m_ClickOnObject = false;
};
REGISTER_COMPONENT(TrainingUIMarker, "TrainingUIMarker");

// The shipped game doesn't use it.
class TrainingObjectActivity final : public TrainingModule
{
public:
    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("Active", &TrainingObjectActivity::m_Active);
    }

private:
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        std::vector<Ref<SceneObject>> objects;
        m_Locator->GetMultipleObjects(objects);
        for (const Ref<SceneObject>& object : objects)
            object->Active(m_Active);
    }

    bool m_Active = false;
};
REGISTER_COMPONENT(TrainingObjectActivity, "TrainingObjectActivity");

// Opens a window, and goes on when the player has closed it. The shipped game doesn't use it.
class TrainingWindow final : public TrainingModule
{
public:
    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("WindowName", &TrainingWindow::m_WindowName);
    }

private:
    Routine Run() override
    {
        PauseBattle(true);
        const Ref<UIGenericWindow> window = co_await FindWindow(m_WindowName, WindowSource::Load);
        if (window)
            window->Show();
        while (window && window->isDisplayed())
            co_await NextFrame();
        PauseBattle(false);
    }

    std::string m_WindowName;
};
REGISTER_COMPONENT(TrainingWindow, "TrainingWindow");

} // namespace

} // namespace Guides
