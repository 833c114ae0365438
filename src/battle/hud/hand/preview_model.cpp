#include "battle/hud/hand/preview_model.h"

#include "engine/animation/animator.h"
#include "engine/graphics/renderer.h"

REGISTER_COMPONENT(KSPreviewModel, "PreviewModel");

void KSPreviewModel::OnFirstFrame()
{
    for (Animator* const part : Object().GetInChildren<Animator>(true)) {
        if (part->PlayingClip())
            part->Play(part->PlayingClip(), 0, 1); // Its last pose.
        part->Speed(0);
    }
    if (!m_PreviewMaterial)
        return;
    for (Renderer* const renderer : Object().GetInChildren<Renderer>(true)) {
        renderer->Enabled(renderer->Blend == Blend::Opaque);
        renderer->Override = m_PreviewMaterial;
    }
}
