#include "engine/ui/controls/control.h"

#include "engine/ui/canvas_node.h"
#include "engine/ui/group.h"

void Control::Interactable(bool interactable)
{
    if (std::exchange(m_Interactable, interactable) == interactable)
        return;
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->LookChanged();
}

bool Control::Usable() const
{
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (const Group* group = object->Get<Group>(); group && group->Running() && !group->Interactable())
            return false;
    return m_Interactable && Running();
}

void Control::Join(CanvasNode& node) { node.Controls = this; }

void SetInteractable(const Ref<Control>& control, bool interactable)
{
    if (Control* target = control.Get())
        target->Interactable(interactable);
}
