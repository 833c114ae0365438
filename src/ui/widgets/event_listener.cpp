#include "ui/widgets/event_listener.h"

#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(UIEventListener, "EventListener");

UIEventListener& UIEventListener::Get(SceneObject& object)
{
    return KSCoreTools::GetAddComponent<UIEventListener>(object);
}

void UIEventListener::Call(VoidDelegate callback)
{
    if (callback)
        callback(Object());
}
