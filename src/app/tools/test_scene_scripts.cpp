// Components for test scenes. No template of the shipped game has them.
#include "engine/ui/controls/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text/label.h"
#include "engine/ui/touches.h"

#include <glm/gtc/quaternion.hpp>

// Shows a test menu's last message.
class MainMenuEvents final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Log", &MainMenuEvents::m_Log);
        type.Method("setLog", &MainMenuEvents::setLog);
    }

    void setLog(std::string text) { SetText(m_Log, text); }

private:
    Ref<Label> m_Log;
};
REGISTER_COMPONENT(MainMenuEvents, "MainMenuEvents");

// Instructions on a button: a tap dismisses them, and a slider replaces them.
class InstructionsButton final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Slider", &InstructionsButton::m_Slider); }

    void OnCreate() override
    {
        if (Button* const button = Object().Get<Button>())
            button->OnClick.Add(*this, [this] { Dismiss(); });
    }

private:
    void Dismiss()
    {
        Object().Get<Button>()->Interactable(false);
        if (m_Slider)
            m_Slider->Margin(m_Slider->Margin() - Vec4(0, RectTransform::Ensure(Object()).Size().y, 0, 0));
        Object().Active(false);
    }

    Ref<RectTransform> m_Slider;
};
REGISTER_COMPONENT(InstructionsButton, "InstructionsButton");

// Moves its object over the ground like a joystick: the farther the pointer is from where it went down, the faster.
class CameraDragController final : public Component
{
public:
    static void Describe(auto& type) { type.Field("DragSpeed", &CameraDragController::m_DragSpeed); }

    void OnUpdate() override
    {
        const std::vector<Touch>& touches = Touches::Current().All();
        if (touches.empty() || touches[0].OverInterface)
            return;
        if (touches[0].Began)
            m_Origin = touches[0].Position;
        const Vec2 offset = (touches[0].Position - m_Origin) * m_DragSpeed * World::Current().Time().Delta;
        const Quat yaw = FromEuler({0, Object().Euler().y, 0});
        Object().Position(Object().Position() + yaw * Vec3(offset.x, 0, -offset.y)); // The screen's y points down.
    }

private:
    float m_DragSpeed = 0.5f;
    Vec2 m_Origin{0, 0};
};
REGISTER_COMPONENT(CameraDragController, "CameraDragController");
