/*
 * Holds settings for a subtree and reports each real change to the object's RectTransform, if it
 * has one. Join enters the group in its canvas node.
 */
#include "engine/ui/group.h"

#include "engine/ui/canvas_node.h"

REGISTER_COMPONENT(Group, "Group");

void Group::Alpha(float alpha)
{
    if (std::exchange(m_Alpha, alpha) != alpha)
        LookChanged();
}

void Group::Hits(bool hits)
{
    if (std::exchange(m_Hits, hits) != hits)
        LookChanged();
}

void Group::Interactable(bool interactable)
{
    if (std::exchange(m_Interactable, interactable) != interactable)
        LookChanged();
}

void Group::LookChanged()
{
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->LookChanged();
}

void Group::Join(CanvasNode& node) { node.Groups = this; }

void Group::Show(bool show)
{
    Alpha(show ? 1 : 0);
    Hits(show);
    Interactable(show);
}
