#include "engine/render/shaders.h"

#include <glm/gtc/type_ptr.hpp>

#include <stdexcept>
#include <string>

namespace {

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

#ifndef SHADOW
out vec2 v_UV;
out vec4 v_Color;
flat out vec2 v_Cover;
#ifdef LIT
out vec3 v_World;
out vec3 v_Normal;
flat out vec4 v_Glow;
#else
out vec2 v_Place;
flat out vec4 v_Clip;
flat out float v_Gray;
#endif
#endif

void main()
{
    vec4 position = vec4(a_Position, 1);
    vec3 world = vec3(dot(a_ToWorld0, position), dot(a_ToWorld1, position), dot(a_ToWorld2, position));
    gl_Position = u_ToClip * vec4(world, 1);
#ifndef SHADOW
    v_UV = a_UV * a_Picture.zw + a_Picture.xy;
    v_Color = a_Color * a_Tint;
    v_Cover = a_Cover.xy;
#ifdef LIT
    // Rows crossed with each other turn normals rightly under any scale. A mirrored body turns them once more.
    vec3 x = a_ToWorld0.xyz, y = a_ToWorld1.xyz, z = a_ToWorld2.xyz;
    vec3 yz = cross(y, z);
    v_Normal = vec3(dot(yz, a_Normal), dot(cross(z, x), a_Normal), dot(cross(x, y), a_Normal)) * sign(dot(x, yz));
    v_World = world;
    v_Glow = a_Glow;
#else
    v_Place = a_Position.xy;
    v_Clip = a_Clip;
    v_Gray = step(1.5, length(a_Normal));
#endif
#endif
}
)";

// Colours are mixed as the eye sees them, as drawing programs do; light is added up in physical strength.
constexpr const char* FragmentSource = R"(
precision highp float;
#ifdef SHADOW
void main() {}
#else

uniform sampler2D u_Picture;

in vec2 v_UV;
in vec4 v_Color;
flat in vec2 v_Cover;
#ifdef LIT
uniform vec3 u_Eye, u_SunDirection, u_Sun, u_Ambient, u_Rim;
uniform highp sampler2DShadow u_ShadowMap;
uniform mat4 u_ToShadow;
uniform float u_Shadow;
in vec3 v_World;
in vec3 v_Normal;
flat in vec4 v_Glow;
#else
in vec2 v_Place;
flat in vec4 v_Clip;
flat in float v_Gray;
#endif

out vec4 o_Color; // With alpha multiplied in.

#ifdef LIT
vec3 ToLight(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 ToColor(vec3 c) { return max(1.055 * pow(max(c, 0.0), vec3(1.0 / 2.4)) - 0.055, 0.0); }

// How much of the sun arrives, with soft edges.
float Sunlight()
{
    if (u_Shadow == 0.0)
        return 1.0;
    vec2 pixel = 1.0 / vec2(textureSize(u_ShadowMap, 0));
    vec3 place = (u_ToShadow * vec4(v_World, 1)).xyz * 0.5 + 0.5;
    float open = 0.0;
    for (float x = -1.0; x <= 1.0; x += 2.0)
        for (float y = -1.0; y <= 1.0; y += 2.0)
            open += texture(u_ShadowMap, place + vec3(vec2(x, y) * pixel, 0.0));
    return 1.0 - u_Shadow * (1.0 - open / 4.0);
}

vec3 Shine(vec3 surface)
{
    vec3 normal = normalize(v_Normal);
    vec3 toEye = normalize(u_Eye - v_World);
    float gloss = v_Glow.a;
    float up = normal.y * 0.5 + 0.5;
    float edge = pow(1.0 - max(dot(normal, toEye), 0.0), 3.0);

    // The sun reaches a little around the body, so that its dark side begins softly.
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

    // What is brighter than the screen can show keeps some of its shading.
    vec3 bright = max(light - 0.6, 0.0);
    return min(light, 0.6) + 0.4 * (1.0 - exp(-bright / 0.4));
}
#endif

void main()
{
    vec4 picture = texture(u_Picture, v_UV, -0.5);
    float alpha = max(picture.a * v_Color.a, v_Cover.x);
#ifdef LIT
    vec3 surface = ToLight(picture.rgb / max(picture.a, 0.004) * v_Color.rgb);
    vec3 color = ToColor(Shine(surface)) * alpha;
#else
    vec2 inside = min(v_Place - v_Clip.xy, v_Clip.zw - v_Place) / max(fwidth(v_Place), vec2(1e-6)) + 0.5;
    vec2 shown = clamp(inside, 0.0, 1.0);
    alpha *= shown.x * shown.y;
    vec3 color = picture.rgb / max(picture.a, 0.004);
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), v_Gray) * v_Color.rgb * alpha;
#endif
    o_Color = vec4(color, alpha * v_Cover.y);
}
#endif
)";

GLuint Compile(GLenum kind, const char* source, const char* define)
{
    const std::string whole = std::string("#version 300 es\n#define ") + define + "\n" + source;
    const char* text = whole.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        throw std::runtime_error(std::string("a shader doesn't compile: ") + message);
    }
    return shader;
}

} // namespace

ShaderProgram::ShaderProgram(Kind kind) : m_Name(glCreateProgram())
{
    const char* define = kind == Kind::Lit ? "LIT" : kind == Kind::Flat ? "FLAT" : "SHADOW";
    for (const GLuint shader :
         {Compile(GL_VERTEX_SHADER, VertexSource, define), Compile(GL_FRAGMENT_SHADER, FragmentSource, define)})
    {
        glAttachShader(m_Name, shader);
        glDeleteShader(shader); // Once the program lets go of it.
    }
    glLinkProgram(m_Name);
    GLint done = 0;
    glGetProgramiv(m_Name, GL_LINK_STATUS, &done);
    if (!done)
        throw std::runtime_error("a shader program doesn't link");
    glUseProgram(m_Name);
    glUniform1i(glGetUniformLocation(m_Name, "u_ShadowMap"), 1);
}

ShaderProgram::~ShaderProgram() { glDeleteProgram(m_Name); }

void ShaderProgram::Use(const View& view) const
{
    glUseProgram(m_Name);
    glUniformMatrix4fv(glGetUniformLocation(m_Name, "u_ToClip"), 1, GL_FALSE, glm::value_ptr(view.ToClip));
    // The other programs have none of these, which the device ignores.
    const auto vector = [this](const char* name, Vec3 value) {
        glUniform3fv(glGetUniformLocation(m_Name, name), 1, glm::value_ptr(value));
    };
    const auto color = [&](const char* name, const Color& value) { vector(name, Vec3(value.R, value.G, value.B)); };
    vector("u_Eye", view.Eye);
    vector("u_SunDirection", view.SunDirection);
    color("u_Sun", view.Sun);
    color("u_Ambient", view.Ambient);
    color("u_Rim", view.Rim);
    glUniformMatrix4fv(glGetUniformLocation(m_Name, "u_ToShadow"), 1, GL_FALSE, glm::value_ptr(view.ToShadow));
    glUniform1f(glGetUniformLocation(m_Name, "u_Shadow"), view.Shadow);
}
