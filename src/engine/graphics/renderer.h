// Base of the world-space drawables with one material: meshes, particles, lines, the sky.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/graphics/drawing.h"

// It is its own material, so that templates, clips and tweens reach the parameters directly: "Mesh.Dissolve".
class Renderer : public Drawable, public Material
{
public:
    static void Describe(auto& type)
    {
        Material::Describe(type);
        type.Field("Material", &Renderer::Override);
    }

    // Overrides its own material until it is reset to null.
    Asset<SharedMaterial> Override;

    const Material& ShownMaterial() const { return Override ? static_cast<const Material&>(*Override) : *this; }
};

// Sets a material parameter by name on every renderer on and below the object: hit flashes, dissolving.
template <class Value> void SetOnRenderers(const SceneObject& object, std::string_view name, const Value& value)
{
    for (Renderer* renderer : object.GetInChildren<Renderer>(true))
        renderer->Set(name, value);
}
