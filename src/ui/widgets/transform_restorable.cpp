#include "ui/widgets/transform_restorable.h"

#include "engine/ui/rect_transform.h"

REGISTER_COMPONENT(TransformRestorable, "TransformRestorable");

void TransformRestorable::StoreAndSetParent(SceneObject& parent)
{
    SceneObject& object = Object();
    m_RestoreParent = object.Parent();
    m_RestoreSiblingIndex = object.SiblingIndex();
    m_RestorePosition = object.Position();
    m_RestoreRotation = object.Rotation();
    m_RestoreScale = object.Scale();
    if (const RectTransform* const rect = RectTransform::Of(object)) {
        m_AnchoredPosition = rect->AnchoredPosition();
        m_SizeDelta = rect->SizeDelta();
    }
    object.Parent(&parent, true);
}

void TransformRestorable::RestoreAndDestroy()
{
    SceneObject& object = Object();
    object.Parent(m_RestoreParent.Get());
    object.SiblingIndex(m_RestoreSiblingIndex);
    object.Position(m_RestorePosition);
    object.Rotation(m_RestoreRotation);
    object.Scale(m_RestoreScale);
    if (RectTransform* const rect = RectTransform::Of(object)) {
        rect->AnchoredPosition(m_AnchoredPosition);
        rect->SizeDelta(m_SizeDelta);
    }
    Destroy(this);
}
