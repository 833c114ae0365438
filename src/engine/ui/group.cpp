#include "engine/ui/group.h"

#include "engine/ui/canvas_node.h"

static const RegisterComponent<Group> registered("Group");

void Group::Alpha(float alpha)
{
    if (alpha == m_Alpha)
        return;
    m_Alpha = alpha;
    LookChanged();
}

void Group::Hits(bool hits)
{
    if (hits == m_Hits)
        return;
    m_Hits = hits;
    LookChanged();
}

void Group::Interactable(bool interactable)
{
    if (interactable == m_Interactable)
        return;
    m_Interactable = interactable;
    LookChanged();
}

void Group::LookChanged()
{
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->LookChanged();
}

void Group::Join(CanvasNode& node) { node.Groups = this; }

void SetAlpha(const Ref<Group>& group, float alpha)
{
    if (Group* target = group.Get())
        target->Alpha(alpha);
}
