// Batching: consecutive items with the same mesh and state are drawn by one instanced call.
//
// The clip area of an Unlit item lowers what stands near a point instead: it holds the point's world x and z, a radius,
// and the part of the height that is left there. The mesh's normals tell where each piece stands: the middle in x and
// z, the radius in y.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/render/shaders.h"

#include <map>
#include <span>

class DrawList
{
public:
    enum class Pass
    {
        Shadow,  // Depth alone, for the shadow map.
        Solid,   // Opaque, in any order, with depth test and write.
        Blended, // In the given order, with depth test.
        Screen   // In the given order, without depth test.
    };

    explicit DrawList(bool isSoftware);
    void Draw(std::span<const DrawItem> items, Pass pass, const ShaderProgram::View& view);

private:
    void ReadValuesFrom(std::size_t firstItem) const;

    std::map<ShaderProgram::Variant, ShaderProgram> m_Programs; // Compiled at first use.
    Gl::Buffer m_Values;
    Gl::Sampler m_Repeating, m_Ending;
};
