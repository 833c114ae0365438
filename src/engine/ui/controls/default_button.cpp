#include "engine/ui/controls/default_button.h"

#include "engine/core/input.h"
#include "engine/graphics/screen.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/screen_point.h"

REGISTER_COMPONENT(DefaultButton, "DefaultButton");

void DefaultButton::OnEnable() { m_EnabledIn = Time::Frame(); }

void DefaultButton::OnUpdate()
{
    const auto& keys = World::Current().Get<Input>().Keys();
    if (std::ranges::find(keys, KeyInput::Key::Enter, &KeyInput::What) == keys.end() || Time::Frame() == m_EnabledIn)
        return;
    Button& button = *Object().Get<Button>();
    const Vec2 center = Object().ToWorld() * Vec4(button.Transform().Area().Center(), 0, 1);
    PointerEvent event;
    event.Position = {center.x, Screen::Size().y - center.y};
    if (const SceneObject* const hit = ObjectAt(event.Position); hit && hit->IsWithin(Object()))
        button.Click(event);
}
