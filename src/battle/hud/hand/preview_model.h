// Turns a unit's model into a ghost that shows where the unit will stand: it holds still, in one material, without
// glows and sparks.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/graphics/material.h"

class KSPreviewModel final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Material", &KSPreviewModel::m_PreviewMaterial); }

    void Material(Asset<SharedMaterial> material) { m_PreviewMaterial = std::move(material); }

    void OnFirstFrame() override;

private:
    Asset<SharedMaterial> m_PreviewMaterial; // Null: the model keeps its look.
};
