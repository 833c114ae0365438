#include "engine/render/draw_list.h"

#include "engine/core/vectors.h"
#include "engine/render/device_copies.h"

#include <glm/matrix.hpp>

#include <algorithm>
#include <cstddef>
#include <tuple>

namespace {

bool Mirrored(const DrawItem& item) { return glm::determinant(glm::mat3(item.ToWorld)) < 0; }

ShaderProgram::Variant VariantFor(const DrawItem& item, DrawList::Pass pass, const ShaderProgram::View& view)
{
    const Material& material = *item.Material;
    if (pass == DrawList::Pass::Shadow)
        return {.DepthOnly = true, .Dissolves = material.Dissolve > 0};
    return {.Dissolves = material.Dissolve > 0,
            .Shader = material.Shader,
            .Textured = material.Picture != nullptr,
            .Fogged = material.Fogged && view.Fog.A > 0,
            .Shadowed = material.Shader == Shader::Lit && view.Shadow > 0,
            .Opaque = material.Blend == Blend::Opaque,
            .Clipped = material.Shader == Shader::UI && item.Clip};
}

// The batch key: what must be equal for items to share a draw call.
auto Look(const DrawItem& item, DrawList::Pass pass, const ShaderProgram::View& view)
{
    return std::tuple(VariantFor(item, pass, view), item.Material->Picture.get(), item.Mesh, item.FirstIndex,
                      item.IndexCount, Mirrored(item));
}

ItemValues ValuesOf(const DrawItem& item)
{
    const Material& material = *item.Material;
    const Mat4 rows = glm::transpose(item.ToWorld);
    // The hit flash needs no shader of its own: it tints the surface and makes it glow.
    const float hit = std::clamp(material.Hit, 0.0f, 1.0f);
    const Color tint = Mix(material.Tint, material.HitColor.WithAlpha(material.Tint.A), hit * 0.7f);
    const Color glow = Mix(material.Glow, material.HitColor, hit * 0.4f);
    ItemValues values{
        .ToWorld = {rows[0], rows[1], rows[2]},
        .Tint = {tint.R, tint.G, tint.B, tint.A},
        .Glow = {Vec3(glow.R, glow.G, glow.B) * glow.A, material.Gloss},
        .Picture = {material.PictureOffset, material.PictureScale},
        .Clip = Vec4(0),
        .Cover = {material.Blend == Blend::Additive ? 0 : 1, material.Dissolve, 0, 0},
    };
    if (item.Clip)
        values.Clip = Vec4(item.Clip->Min, material.Shader == Shader::UI ? item.Clip->Max() : item.Clip->Size);
    return values;
}

} // namespace

DrawList::DrawList(bool isSoftware)
{
    for (const Gl::Sampler* sampler : {&m_Repeating, &m_Ending}) {
        const GLint wrap = sampler == &m_Repeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glSamplerParameteri(*sampler, GL_TEXTURE_WRAP_S, wrap);
        glSamplerParameteri(*sampler, GL_TEXTURE_WRAP_T, wrap);
        glSamplerParameteri(*sampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glSamplerParameteri(*sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    }
    // The UI stands still, so that nobody sees the step from one mip level to the next.
    if (isSoftware)
        glSamplerParameteri(m_Ending, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

void DrawList::Draw(std::span<const DrawItem> items, Pass pass, const ShaderProgram::View& view)
{
    if (items.empty())
        return;
    std::vector<std::pair<decltype(Look(items[0], pass, view)), const DrawItem*>> looks;
    looks.reserve(items.size());
    for (const DrawItem& item : items)
        looks.emplace_back(Look(item, pass, view), &item);
    const bool solid = pass == Pass::Solid || pass == Pass::Shadow;
    if (solid)
        std::ranges::sort(looks);

    std::vector<ItemValues> values;
    values.reserve(items.size());
    for (const auto& [look, item] : looks)
        values.push_back(ValuesOf(*item));
    glBindBuffer(GL_ARRAY_BUFFER, m_Values);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(values.size() * sizeof(ItemValues)), values.data(),
                 GL_STREAM_DRAW);

    const auto enable = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    enable(GL_DEPTH_TEST, pass != Pass::Screen);
    enable(GL_CULL_FACE, solid);
    enable(GL_BLEND, !solid);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(solid);

    const ShaderProgram* program = nullptr;
    for (std::size_t first = 0, next; first < items.size(); first = next) {
        const auto& [look, drawn] = looks[first];
        const DrawItem& item = *drawn;
        next = first + 1;
        while (next < looks.size() && looks[next].first == look)
            ++next;

        const ShaderProgram::Variant& variant = std::get<0>(look);
        const ShaderProgram& needed = m_Programs.try_emplace(variant, variant).first->second;
        if (program != &needed)
            (program = &needed)->Use(view);
        if (variant.Textured)
            glBindTexture(GL_TEXTURE_2D, OnDevice(*item.Material->Picture));
        glBindSampler(0, item.Material->Shader == Shader::UI ? m_Ending : m_Repeating);
        glFrontFace(Mirrored(item) ? GL_CW : GL_CCW);

        const MeshOnDevice& mesh = OnDevice(*item.Mesh);
        glBindVertexArray(mesh.Array);
        ReadValuesFrom(first);
        const GLsizei count = item.IndexCount ? static_cast<GLsizei>(item.IndexCount) : mesh.IndexCount;
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(item.FirstIndex * sizeof(std::uint32_t)),
                                static_cast<GLsizei>(next - first));
    }
    glBindVertexArray(0);
}

// Points the bound vertex array at the instance data, from the given item on.
void DrawList::ReadValuesFrom(std::size_t firstItem) const
{
    constexpr GLuint Count = sizeof(ItemValues) / sizeof(Vec4);
    glBindBuffer(GL_ARRAY_BUFFER, m_Values);
    for (GLuint i = 0; i < Count; ++i) {
        const GLuint attribute = ItemValues::FirstAttribute + i;
        glEnableVertexAttribArray(attribute);
        glVertexAttribDivisor(attribute, 1);
        glVertexAttribPointer(attribute, 4, GL_FLOAT, GL_FALSE, sizeof(ItemValues),
                              reinterpret_cast<const void*>(firstItem * sizeof(ItemValues) + i * sizeof(Vec4)));
    }
}
