#include "engine/render/post_processor.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>

namespace {

// One triangle that covers the viewport.
constexpr const char* FullScreenVertex = R"(
out vec2 v_UV;
void main()
{
    v_UV = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(v_UV * 2.0 - 1.0, 0, 1);
}
)";

// The prelude shared by all passes. Each pass documents what u holds.
constexpr const char* PassPrelude = R"(
precision highp float;
uniform sampler2D u_Source, u_History;
uniform highp sampler2D u_Depth;
uniform mat4 u_ToPast;
uniform vec4 u;
in vec2 v_UV;
out vec4 o_Color;
vec4 At(vec2 offset) { return textureLod(u_Source, v_UV + offset, 0.0); }
vec2 Texel() { return 1.0 / vec2(textureSize(u_Source, 0)); }
float Luma(vec4 color) { return dot(color.rgb, vec3(0.3, 0.59, 0.11)); }
)";

// The offset of the taps, and the brightness to subtract.
constexpr const char* ShrinkPass = R"(void main()
{
    vec4 mean = (At(u.xy) + At(-u.xy) + At(vec2(u.x, -u.y)) + At(vec2(-u.x, u.y))) / 4.0;
    o_Color = mean * (1.0 - min(u.z / max(Luma(mean), 0.0001), 1.0));
})";

// One step along the direction. Nine Gaussian taps, read as five bilinear ones.
constexpr const char* GaussPass = R"(void main()
{
    o_Color = At(vec2(0)) * 0.227027 + (At(u.xy * 1.384615) + At(u.xy * -1.384615)) * 0.316216 +
              (At(u.xy * 3.230769) + At(u.xy * -3.230769)) * 0.070270;
})";

// A factor for each channel.
constexpr const char* CopyPass = "void main() { o_Color = At(vec2(0)) * u; }";

constexpr const char* RadialPass = R"(void main()
{
    float count = clamp(u.w, 2.0, 32.0);
    vec4 sum = vec4(0);
    for (float i = 0.0; i < count; ++i)
        sum += At((u.xy - v_UV) * u.z * i / count);
    o_Color = sum / ceil(count);
})";

constexpr const char* EdgeBlurPass = R"(void main()
{
    vec2 t = Texel();
    vec4 left = At(vec2(-t.x, 0)), right = At(vec2(t.x, 0)), up = At(vec2(0, -t.y)), down = At(vec2(0, t.y));
    float edge = length(vec2(Luma(right) - Luma(left), Luma(down) - Luma(up)));
    o_Color = mix(At(vec2(0)), (left + right + up + down) / 4.0, min(edge * u.x, 1.0) * 0.6);
})";

// Blurs each pixel along the edge that its four neighbours show. Unfiltered reads cost little in software.
constexpr const char* FxaaPass = R"(
vec4 Pixel(ivec2 place) { return texelFetch(u_Source, clamp(place, ivec2(0), textureSize(u_Source, 0) - 1), 0); }
void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec4 now = Pixel(here), left = Pixel(here - ivec2(1, 0)), right = Pixel(here + ivec2(1, 0)),
         up = Pixel(here - ivec2(0, 1)), down = Pixel(here + ivec2(0, 1));
    vec2 along = vec2(Luma(down) - Luma(up), Luma(right) - Luma(left));
    along *= along;
    along *= 0.75 / max(along.x + along.y, 0.01);
    o_Color = now * (1.0 - along.x - along.y) + ((left + right) * along.x + (up + down) * along.y) / 2.0;
})";

// Reads the history where the pixel's point was in the previous frame. It is clamped to the colours around the pixel,
// to prevent ghosting.
constexpr const char* TemporalPass = R"(void main()
{
    vec2 t = Texel();
    vec4 now = At(vec2(0)), a = At(t), b = At(-t), c = At(vec2(t.x, -t.y)), d = At(vec2(-t.x, t.y));
    vec4 low = min(now, min(min(a, b), min(c, d))), high = max(now, max(max(a, b), max(c, d)));
    vec4 past = u_ToPast * vec4(v_UV, textureLod(u_Depth, v_UV, 0.0).r, 1);
    o_Color = mix(now, clamp(textureLod(u_History, past.xy / past.w, 0.0), low, high), u.x);
})";

constexpr GLint HistoryUnit = 2, DepthUnit = 3;
constexpr int SmallHeight = 200; // The height of the downsampled copy, so that a blur looks the same on every screen.

struct DepthSurface
{
    DepthSurface(int width, int height)
    {
        glBindTexture(GL_TEXTURE_2D, Texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, width, height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, Texture, 0);
    }

    Gl::Texture Texture;
    Gl::Framebuffer Framebuffer;
};

void BindTexture(GLenum unit, GLuint texture, GLuint sampler)
{
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindSampler(unit, sampler);
    glActiveTexture(GL_TEXTURE0);
}

// From clip space to texture coordinates and depth, for a camera that draws into this area of the target.
Mat4 ClipToTexture(const Rect& area, Vec2 size)
{
    const Vec3 half(area.Size / size / 2.0f, 0.5f);
    return glm::scale(glm::translate(Mat4(1), Vec3(area.Min / size, 0) + half), half);
}

} // namespace

// A texture to draw into, without depth or multisampling.
struct PostProcessor::Surface : Gl::ColorBuffer
{
    using ColorBuffer::ColorBuffer;
    void Begin() const
    {
        glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer);
        glViewport(0, 0, Width, Height);
    }
};

// One effect's GPU surfaces, cached while its target keeps its size.
struct PostProcessor::Surfaces final : DeviceCopy
{
    explicit Surfaces(Vec2 size) : Size(size) {}

    Vec2 Size;
    unsigned Context = Gl::Context();
    std::optional<Surface> Small, Scratch, History;
    std::optional<DepthSurface> Depth;
    Mat4 HistoryToTexture{1}; // From the world to the history's texture coordinates and depth.
};

PostProcessor::PostProcessor()
{
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(m_Bilinear, wrap, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(m_Bilinear, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

void PostProcessor::Apply(const ImageEffect& effect, DrawTarget& target, const Rect& area, const Mat4& toClip)
{
    const Vec2 size(target.Width(), target.Height());
    const auto* known = static_cast<Surfaces*>(effect.OnDevice().get());
    if (!known || known->Size != size || known->Context != Gl::Context())
        effect.OnDevice() = std::make_unique<Surfaces>(size);
    for (const ImagePass& pass : effect.Passes())
        Run(pass, static_cast<Surfaces&>(*effect.OnDevice()), target, area, toClip);
    target.Begin(); // Rebinds the target for the following draws.
}

void PostProcessor::Run(const ImagePass& pass, Surfaces& surfaces, DrawTarget& target, const Rect& area,
                        const Mat4& toClip)
{
    for (const GLenum state : {GL_DEPTH_TEST, GL_CULL_FACE, GL_BLEND})
        glDisable(state);
    target.Finish();
    const auto drawIntoTarget = [&](const char* shader, GLuint source, const Vec4& parameters,
                                    const Mat4& toPast = Mat4(1)) {
        const glm::ivec4 pixels(area.Min, area.Size);
        target.Begin();
        glViewport(0, 0, target.Width(), target.Height());
        glScissor(pixels.x, pixels.y, pixels.z, pixels.w);
        glEnable(GL_SCISSOR_TEST);
        DrawFullScreen(shader, source, parameters, toPast);
        glDisable(GL_SCISSOR_TEST);
    };

    const Vec4& values = pass.Parameters;
    switch (pass.What) {
    case ImagePass::Kind::Bloom: {
        const GLuint glow = Blurred(surfaces, target, Vec2(values.x), values.z);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE);
        return drawIntoTarget(CopyPass, glow, {Vec3(values.w), 0});
    }
    case ImagePass::Kind::Blur:
        return drawIntoTarget(CopyPass, Blurred(surfaces, target, values, 0), Vec4(1));
    case ImagePass::Kind::RadialBlur:
        return drawIntoTarget(RadialPass, target.Texture(),
                              {(area.Min + Vec2(values) * area.Size) / surfaces.Size, values.z, values.w});
    case ImagePass::Kind::EdgeBlur:
        return drawIntoTarget(EdgeBlurPass, target.Texture(), values);
    case ImagePass::Kind::Fxaa:
        return drawIntoTarget(FxaaPass, target.Texture(), values);
    case ImagePass::Kind::Temporal: {
        const Mat4 toTexture = ClipToTexture(area, surfaces.Size) * toClip;
        if (surfaces.History) {
            target.CopyDepth(surfaces.Depth->Framebuffer);
            BindTexture(HistoryUnit, surfaces.History->Texture, m_Bilinear);
            BindTexture(DepthUnit, surfaces.Depth->Texture, 0);
            // In double precision, since far points lie close together in depth.
            const glm::dmat4 toPast = glm::dmat4(surfaces.HistoryToTexture) * glm::inverse(glm::dmat4(toTexture));
            drawIntoTarget(TemporalPass, target.Texture(), values, Mat4(toPast));
            target.Finish();
        } else {
            surfaces.History.emplace(target.Width(), target.Height());
            surfaces.Depth.emplace(target.Width(), target.Height());
        }
        surfaces.HistoryToTexture = toTexture;
        surfaces.History->Begin();
        return DrawFullScreen(CopyPass, target.Texture(), Vec4(1));
    }
    }
}

GLuint PostProcessor::Blurred(Surfaces& surfaces, const DrawTarget& target, Vec2 spread, float threshold)
{
    if (!surfaces.Small) {
        const int width = std::max(SmallHeight * target.Width() / target.Height(), 1);
        surfaces.Small.emplace(width, SmallHeight);
        surfaces.Scratch.emplace(width, SmallHeight);
    }
    const Surface &small = *surfaces.Small, &scratch = *surfaces.Scratch;
    const Vec2 texel = 1.0f / Vec2(small.Width, small.Height);
    small.Begin();
    DrawFullScreen(ShrinkPass, target.Texture(), {texel / 4.0f, threshold, 0});
    scratch.Begin();
    DrawFullScreen(GaussPass, small.Texture, {texel.x * spread.x, 0, 0, 0});
    small.Begin();
    DrawFullScreen(GaussPass, scratch.Texture, {0, texel.y * spread.y, 0, 0});
    return small.Texture;
}

void PostProcessor::DrawFullScreen(const char* shader, GLuint source, const Vec4& parameters, const Mat4& toPast)
{
    auto found = m_Programs.find(shader);
    if (found == m_Programs.end())
        found = m_Programs.try_emplace(shader, FullScreenVertex, std::string(PassPrelude) + shader).first;
    const GLuint program = found->second;
    glUseProgram(program);
    glUniform4fv(glGetUniformLocation(program, "u"), 1, glm::value_ptr(parameters));
    glUniformMatrix4fv(glGetUniformLocation(program, "u_ToPast"), 1, GL_FALSE, glm::value_ptr(toPast));
    glUniform1i(glGetUniformLocation(program, "u_History"), HistoryUnit);
    glUniform1i(glGetUniformLocation(program, "u_Depth"), DepthUnit);
    glBindTexture(GL_TEXTURE_2D, source);
    glBindSampler(0, m_Bilinear);
    glBindVertexArray(m_NoVertices);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
