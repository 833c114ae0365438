// Draws items with as few calls to the device as their order allows: equal ones that follow each other go as one.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/render/shaders.h"

#include <span>

class DrawList
{
public:
    enum class Pass
    {
        Shadow,  // Depth alone, for the shadow map.
        Solid,   // In any order: depth decides what hides what.
        Blended, // As they come, behind solid bodies that are nearer.
        Screen   // As they come, over everything.
    };

    DrawList();
    void Draw(std::span<const DrawItem> items, Pass pass, const ShaderProgram::View& view);

private:
    void ReadValuesFrom(std::size_t firstItem) const;

    const ShaderProgram& ProgramFor(const Material& material, Pass pass) const;

    ShaderProgram m_Lit{ShaderProgram::Kind::Lit};
    ShaderProgram m_Flat{ShaderProgram::Kind::Flat};
    ShaderProgram m_Shadow{ShaderProgram::Kind::Shadow};
    Gl::Buffer m_Values;
    Gl::Sampler m_Repeating, m_Ending;
    Picture m_White{1, 1};
};
