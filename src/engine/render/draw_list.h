// Draws items with as few calls to the device as their order allows: equal ones that follow each other go as one.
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
        Solid,   // In any order: depth decides what hides what.
        Blended, // As they come, behind solid bodies that are nearer.
        Screen   // As they come, over everything.
    };

    DrawList();
    void Draw(std::span<const DrawItem> items, Pass pass, const ShaderProgram::View& view);

private:
    void ReadValuesFrom(std::size_t firstItem) const;

    std::map<ShaderProgram::Variant, ShaderProgram> m_Programs; // Compiled at first use.
    Gl::Buffer m_Values;
    Gl::Sampler m_Repeating, m_Ending;
};
