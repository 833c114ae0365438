// Renders a primitive shape or a procedural mesh, with its material. In templates it is "Mesh".
#pragma once

#include "engine/graphics/renderer.h"

class MeshRenderer final : public Renderer
{
public:
    static void Describe(auto& type)
    {
        type.Property("Shape", &MeshRenderer::Shape, &MeshRenderer::Shape);
        Renderer::Describe(type);
    }

    ::Shape Shape() const { return m_Shape; }
    void Shape(::Shape shape);
    // Replaces the primitive shape.
    void Show(std::shared_ptr<const Mesh> mesh) { m_Mesh = std::move(mesh); }
    const std::shared_ptr<const Mesh>& ShownMesh() const { return m_Mesh; }

    void Draw(std::vector<DrawItem>& items) override;

private:
    ::Shape m_Shape = ::Shape::Box;
    std::shared_ptr<const Mesh> m_Mesh = ShapeMesh(::Shape::Box);
};
