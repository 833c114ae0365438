// Draws items with as few calls to the device as their order allows: equal ones that follow each other go as one.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/render/shaders.h"

class DrawList
{
public:
    enum class Order
    {
        Any,    // Solid bodies: depth decides what hides what.
        Behind, // As they come, behind solid bodies that are nearer.
        Over    // As they come, over everything.
    };

    DrawList();
    void Draw(std::vector<DrawItem>& items, Order order, const ShaderProgram::View& view);

private:
    void ReadValuesFrom(std::size_t firstItem) const;

    ShaderProgram m_Lit{true}, m_Flat{false};
    Gl::Buffer m_Values;
    Gl::Sampler m_Repeating, m_Ending;
    Picture m_White{1, 1};
};
