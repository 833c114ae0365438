/*
 * Holds one vertex and one fragment source whose preprocessor blocks switch features on and off. A
 * Variant becomes a list of #define lines put before both sources, so that the two stages agree on
 * the values passed between them. The constructor compiles such a pair, and Use makes it current
 * and uploads one camera's values. Per-instance values arrive in attributes 4 to 11, in the order
 * of ItemValues's fields, so the two lists must change together.
 */
#include "engine/render/shaders.h"

#include <glm/gtc/type_ptr.hpp>

#include <string>

namespace {

// For UNLIT, a positive a_Clip.z scales heights near the ground point a_Clip.xy: with a gap of 10
// and an a_Clip.w of 0.2, smoothstep gives 0.5 and world.y is multiplied by 0.6; from a gap of 20
// on it is unchanged. MATTE is lit here, per vertex, with a gamma of 2.2. UI meshes carry flags in
// their normals: a length of 1.5 or more makes the item gray, and a positive z sets the cover to
// 0, so that premultiplied blending adds light instead of covering what is behind.
constexpr const char* VertexSource = R"(
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Normal;
layout(location = 2) in vec2 a_UV;
layout(location = 3) in vec4 a_Color;
layout(location = 4) in vec4 a_ToWorld0;
layout(location = 5) in vec4 a_ToWorld1;
layout(location = 6) in vec4 a_ToWorld2;
layout(location = 7) in vec4 a_Tint;
layout(location = 8) in vec4 a_Glow;
layout(location = 9) in vec4 a_Picture;
layout(location = 10) in vec4 a_Clip;
layout(location = 11) in vec4 a_Cover;

uniform mat4 u_ToClip;

#ifdef DISSOLVE
out vec3 v_Grain;
flat out float v_Dissolve;
#endif
#ifdef FOG
uniform vec4 u_FogPlane;
out float v_Fog;
#endif
#ifndef SHADOW
out vec2 v_UV;
out vec4 v_Color;
flat out float v_Cover;
#endif
#ifdef LIT
out vec3 v_World;
out vec3 v_Normal;
flat out vec4 v_Glow;
#endif
#ifdef MATTE
uniform vec3 u_SunDirection, u_Sun, u_Ambient;
#endif
#ifdef UI
flat out float v_Gray;
#endif
#ifdef CLIPPED
out vec2 v_Place;
flat out vec4 v_Clip;
#endif

// The cofactor matrix transforms normals correctly under any scale. A mirrored transform flips them.
vec3 WorldNormal()
{
    vec3 x = a_ToWorld0.xyz, y = a_ToWorld1.xyz, z = a_ToWorld2.xyz;
    vec3 yz = cross(y, z);
    return vec3(dot(yz, a_Normal), dot(cross(z, x), a_Normal), dot(cross(x, y), a_Normal)) * sign(dot(x, yz));
}

void main()
{
    vec4 position = vec4(a_Position, 1);
    vec3 world = vec3(dot(a_ToWorld0, position), dot(a_ToWorld1, position), dot(a_ToWorld2, position));
#ifdef UNLIT
    if (a_Clip.z > 0.0) {
        vec3 middle = vec3(a_ToWorld0.w, 0, a_ToWorld2.w) + a_Normal;
        float gap = distance(middle.xz, a_Clip.xy) - a_Normal.y - a_Clip.z;
        world.y *= mix(a_Clip.w, 1.0, smoothstep(0.0, 20.0, gap));
    }
#endif
    gl_Position = u_ToClip * vec4(world, 1);
#ifdef DISSOLVE
    v_Grain = a_Position * 11.0;
    v_Dissolve = a_Cover.y;
#endif
#ifdef FOG
    v_Fog = dot(u_FogPlane, vec4(world, 1));
#endif
#ifndef SHADOW
    v_UV = a_UV * a_Picture.zw + a_Picture.xy;
    v_Color = a_Color * a_Tint;
    v_Cover = a_Cover.x;
#endif
#ifdef LIT
    v_Normal = WorldNormal();
    v_World = world;
    v_Glow = a_Glow;
#endif
#ifdef MATTE
    vec3 normal = normalize(WorldNormal());
    float sun = smoothstep(-0.25, 1.0, dot(normal, -u_SunDirection));
    vec3 light = (u_Sun * sun + u_Ambient * mix(0.55, 1.3, normal.y * 0.5 + 0.5)) * 0.75;
    v_Color.rgb = pow(pow(v_Color.rgb, vec3(2.2)) * light + a_Glow.rgb, vec3(1.0 / 2.2));
#endif
#ifdef UI
    v_Gray = step(1.5, length(a_Normal));
    v_Cover *= step(a_Normal.z, 0.0);
#endif
#ifdef CLIPPED
    v_Place = a_Position.xy;
    v_Clip = a_Clip;
#endif
}
)";

// Tints multiply in sRGB, as in drawing programs; lighting is summed in linear space.
constexpr const char* FragmentSource = R"(
precision highp float;

#ifdef DISSOLVE
in vec3 v_Grain;
flat in float v_Dissolve;

// Discards what has burnt away. Returns 1 at the burning edge, falling to 0 beside it.
float Burn()
{
    vec3 wave = sin(v_Grain + 1.7 * sin(v_Grain.yzx * 1.3));
    float left = 0.5 + (wave.x + wave.y + wave.z) / 6.1 - v_Dissolve;
    if (left < 0.0)
        discard;
    return max(1.0 - left / 0.09, 0.0);
}
#else
float Burn() { return 0.0; }
#endif

#ifdef SHADOW
void main() { Burn(); }
#else

uniform sampler2D u_Picture;

in vec2 v_UV;
in vec4 v_Color;
flat in float v_Cover;
#ifdef LIT
uniform vec3 u_Eye, u_SunDirection, u_Sun, u_Ambient, u_Rim;
uniform highp sampler2DShadow u_ShadowMap;
uniform mat4 u_ToShadow;
uniform float u_Shadow;
in vec3 v_World;
in vec3 v_Normal;
flat in vec4 v_Glow;
#endif
#ifdef UI
flat in float v_Gray;
#endif
#ifdef CLIPPED
in vec2 v_Place;
flat in vec4 v_Clip;
#endif
#ifdef FOG
uniform vec4 u_Fog;
in float v_Fog;
#endif

out vec4 o_Color; // Premultiplied alpha.

#ifdef LIT
vec3 ToLight(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 ToColor(vec3 c) { return max(1.055 * pow(max(c, 0.0), vec3(1.0 / 2.4)) - 0.055, 0.0); }

// The shadow factor, with percentage-closer filtering.
float Sunlight()
{
#ifndef SHADOWED
    return 1.0;
#else
    vec2 pixel = 1.0 / vec2(textureSize(u_ShadowMap, 0));
    vec3 place = (u_ToShadow * vec4(v_World, 1)).xyz * 0.5 + 0.5;
    float open = 0.0;
    for (float x = -1.0; x <= 1.0; x += 2.0)
        for (float y = -1.0; y <= 1.0; y += 2.0)
            open += texture(u_ShadowMap, place + vec3(vec2(x, y) * pixel, 0.0));
    return 1.0 - u_Shadow * (1.0 - open / 4.0);
#endif
}

vec3 Shine(vec3 surface)
{
    vec3 normal = normalize(v_Normal);
    vec3 toEye = normalize(u_Eye - v_World);
    float gloss = v_Glow.a;
    float up = normal.y * 0.5 + 0.5;
    float edge = pow(1.0 - max(dot(normal, toEye), 0.0), 3.0);

    // Wrapped diffuse lighting, for a soft terminator.
    float facing = dot(normal, -u_SunDirection);
    float sun = clamp((facing + 0.25) / 1.25, 0.0, 1.0);
    vec3 sunlight = u_Sun * mix(1.0, Sunlight(), smoothstep(0.0, 0.25, facing));
    vec3 sky = u_Ambient * mix(0.55, 1.3, up);
    vec3 light = surface * (sunlight * sun * sun * (3.0 - 2.0 * sun) + sky);

    float sharpness = exp2(3.0 + gloss * 6.0);
    float mirrored = max(dot(normal, normalize(toEye - u_SunDirection)), 0.0);
    light += sunlight * (pow(mirrored, sharpness) * gloss * (0.25 + gloss));
    light += sky * (edge * gloss * 0.6) + u_Rim * (edge * up * (1.0 - normal.y * normal.y)); // The ground has no rim.
    light += v_Glow.rgb;

    // Tone mapping: a soft shoulder keeps some shading in highlights.
    vec3 bright = max(light - 0.6, 0.0);
    return min(light, 0.6) + 0.4 * (1.0 - exp(-bright / 0.4));
}
#endif

void main()
{
#ifdef TEXTURED
    vec4 picture = texture(u_Picture, v_UV, -0.5);
#else
    const vec4 picture = vec4(1);
#endif
#ifdef OPAQUE
    float alpha = 1.0;
#else
    float alpha = picture.a * v_Color.a;
#endif
#if defined(LIT) || defined(OPAQUE)
    vec3 color = picture.rgb / max(picture.a, 0.004) * v_Color.rgb;
#ifdef LIT
    color = ToColor(Shine(ToLight(color)));
#endif
    color *= alpha;
#else
    vec3 color = picture.rgb * v_Color.rgb * v_Color.a;
#endif
#ifdef UI
    color = mix(color, v_Color.rgb * dot(picture.rgb, vec3(0.3, 0.59, 0.11)) * v_Color.a, v_Gray);
#endif
#ifdef CLIPPED
    vec2 inside = min(v_Place - v_Clip.xy, v_Clip.zw - v_Place) / max(fwidth(v_Place), vec2(1e-6)) + 0.5;
    vec2 shown = clamp(inside, 0.0, 1.0);
    color *= shown.x * shown.y;
    alpha *= shown.x * shown.y;
#endif
#ifdef DISSOLVE
    color = mix(color, vec3(1.0, 0.75, 0.3) * alpha, Burn());
#endif
#ifdef FOG
    // Additive light fades to nothing.
    color = mix(color, u_Fog.rgb * (v_Cover * alpha), clamp(v_Fog, 0.0, 1.0) * u_Fog.a);
#endif
    o_Color = vec4(color, alpha * v_Cover);
}
#endif
)";

// A depth-only variant that dissolves, for instance, gets SHADOW and DISSOLVE. That leaves a
// fragment shader which does nothing but discard the burnt parts, so these cast no shadow.
std::string Defines(const ShaderProgram::Variant& variant)
{
    // Indexed by the value of ::Shader, so the names must stand in the order of that enumeration,
    // and a new enumerator needs an entry here.
    constexpr const char* Shaders[] = {"LIT", "MATTE", "UNLIT", "UI"};
    std::string defines;
    const auto define = [&](const char* name, bool on) { defines += on ? std::string("#define ") + name + "\n" : ""; };
    // SHADOW takes the place of the shader's name, so depth-only programs contain no lighting. Of
    // the others, only LIT shades per pixel; its gloss, from a_Glow.a, sets the highlight's
    // exponent to 2^(3 + 6 * gloss): 8 at 0, 64 at 0.5 and 512 at 1.
    define(variant.DepthOnly ? "SHADOW" : Shaders[static_cast<int>(variant.Shader)], true);
    define("TEXTURED", variant.Textured);
    // The three sines in Burn() add up to between -3 and 3, so divided by 6.1 they stay within
    // 0.492 of zero. An amount of 0 therefore discards nothing, and 1 discards everything.
    define("DISSOLVE", variant.Dissolves);
    define("FOG", variant.Fogged);
    define("SHADOWED", variant.Shadowed);
    // Forces alpha to 1 and divides the picture's color by its own alpha, with a floor of 0.004
    // against division by zero.
    define("OPAQUE", variant.Opaque);
    // Fades the item across one pixel at the rectangle's border: a fragment a quarter of a pixel
    // inside keeps 0.25 + 0.5 = 0.75 of its color and alpha. The rectangle is in the mesh's own
    // coordinates, since a_Position is passed on untransformed.
    define("CLIPPED", variant.Clipped);
    return defines;
}

} // namespace

ShaderProgram::ShaderProgram(const Variant& variant)
    : m_Name(Defines(variant) + VertexSource, Defines(variant) + FragmentSource)
{
    glUseProgram(m_Name);
    // Unit 1 is where ShadowMap::Bind puts the depth texture. u_Picture stays at its default, unit
    // 0.
    glUniform1i(glGetUniformLocation(m_Name, "u_ShadowMap"), 1);
}

// Uniform values belong to a program, so a new view has to be given to each program that draws
// with it.
void ShaderProgram::Use(const View& view) const
{
    glUseProgram(m_Name);
    glUniformMatrix4fv(glGetUniformLocation(m_Name, "u_ToClip"), 1, GL_FALSE, glm::value_ptr(view.ToClip));
    // Uniforms that a variant lacks are ignored by the driver.
    const auto vector = [this](const char* name, Vec3 value) {
        glUniform3fv(glGetUniformLocation(m_Name, name), 1, glm::value_ptr(value));
    };
    const auto color = [&](const char* name, const Color& value) { vector(name, Vec3(value.R, value.G, value.B)); };
    vector("u_Eye", view.Eye);
    // The direction in which the light travels; the shaders negate it to point at the sun.
    vector("u_SunDirection", view.SunDirection);
    color("u_Sun", view.Sun);
    color("u_Ambient", view.Ambient);
    color("u_Rim", view.Rim);
    glUniformMatrix4fv(glGetUniformLocation(m_Name, "u_ToShadow"), 1, GL_FALSE, glm::value_ptr(view.ToShadow));
    // How dark a full shadow is: with 0.6 and two of the four samples lit, sunlight is multiplied
    // by 1 - 0.6 * (1 - 2 / 4) = 0.7.
    glUniform1f(glGetUniformLocation(m_Name, "u_Shadow"), view.Shadow);
    glUniform4fv(glGetUniformLocation(m_Name, "u_FogPlane"), 1, glm::value_ptr(view.FogPlane));
    // Alpha limits the fog: with 0.8, a surface halfway between start and full is mixed 40%
    // towards the fog color. The default alpha of 0 leaves colors as they are.
    glUniform4f(glGetUniformLocation(m_Name, "u_Fog"), view.Fog.R, view.Fog.G, view.Fog.B, view.Fog.A);
}
