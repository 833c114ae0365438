#include "engine/render/display.h"

#include "engine/graphics/quality.h"
#include "engine/graphics/screen.h"
#include "engine/render/stage_renderer.h"
#include "engine/render/window_events.h"

#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace {

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

// The video part of SDL, for as long as a display is open.
struct Video
{
    explicit Video(bool offscreen)
    {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");       // A touch is a pointer of its own, not a mouse as well.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // The click that brings the window to the front counts.
        SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
        if (SDL_VideoInit(offscreen ? "offscreen" : nullptr) != 0)
            Fail("no display");
        // Without a display, SDL falls back to dummy drivers.
        const std::string_view driver = SDL_GetCurrentVideoDriver();
        if (!offscreen && (driver == "offscreen" || driver == "dummy")) {
            SDL_VideoQuit();
            throw std::runtime_error("there is no display to open a window on");
        }
    }
    ~Video() { SDL_VideoQuit(); }
};

bool IsSoftwareRenderer()
{
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SwiftShader"},
                               [renderer](const char* name) { return renderer.find(name) != renderer.npos; });
}

// The software renderer allocates its buffers anew for each frame. By default, the C library returns them to the system
// every time, and a third of a frame goes by in page faults.
void KeepFreedMemory()
{
#ifdef __GLIBC__
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // Setting one of them ends the automatic choice of both.
#endif
}

// A window of the requested size, or the largest that fits a smaller screen with its frame.
SDL_Window* OpenWindow(const Display::Options& options)
{
    Vec2 size = options.Size;
    SDL_Rect room;
    if (!options.Offscreen && SDL_GetDisplayUsableBounds(0, &room) == 0) {
        const auto width = static_cast<float>(room.w), height = static_cast<float>(room.h);
        if (options.Grows)
            size *= std::max(1.0f, height * 0.75f / size.y);
        size *= std::min({1.0f, width / size.x, height * 0.94f / size.y});
    }
    return SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            static_cast<int>(size.x), static_cast<int>(size.y),
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

} // namespace

struct Display::Parts final : Stage::Painter
{
    explicit Parts(const Options& options);
    ~Parts() override;
    void Paint(const Stage& stage) override;
    void Resize();

    Video SdlVideo;
    SDL_Window* Window = nullptr;
    SDL_GLContext Context = nullptr;
    WindowEvents Events;
    std::optional<StageRenderer> Renderer;
    std::optional<DrawTarget> Screen;
    int AffordableSamples = 0;
};

Display::Parts::Parts(const Options& options) : SdlVideo(options.Offscreen)
{
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    Window = OpenWindow(options);
    if (!Window)
        Fail("the window can't be opened");
    Context = SDL_GL_CreateContext(Window);
    if (!Context)
        Fail("no OpenGL ES 3");
    static unsigned count = 0;
    Gl::Context(++count);
    SDL_GL_SetSwapInterval(1);
    const bool savesEffort = options.Hurries && IsSoftwareRenderer();
    if (savesEffort)
        KeepFreedMemory();
    AffordableSamples = savesEffort ? 0 : 4; // In software, multisampling costs a third of the frame rate.
    Screen::CanMultisample(AffordableSamples > 0);
    Renderer.emplace(savesEffort);
    Resize();
    Stage::PaintWith(this);
}

Display::Parts::~Parts()
{
    Stage::PaintWith(nullptr);
    Screen::CanMultisample(false);
    Screen.reset();
    Renderer.reset();
    Gl::Context(0);
    SDL_GL_DeleteContext(Context);
    SDL_DestroyWindow(Window);
}

void Display::Parts::Resize()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Window, &width, &height);
    if (width > Quality::MaxScreenWidth) {
        height = static_cast<int>(std::lround(static_cast<double>(height) / width * Quality::MaxScreenWidth));
        width = Quality::MaxScreenWidth;
    }
    const int samples = Screen::AntiAliasing() ? AffordableSamples : 0;
    const bool fits = Screen && Screen->Width() == width && Screen->Height() == height;
    if (width <= 0 || height <= 0 || (fits && DrawTarget::MaxSamples == samples))
        return;
    DrawTarget::MaxSamples = samples;
    Screen.emplace(width, height);
    Screen::Size({width, height});
}

void Display::Parts::Paint(const Stage& stage)
{
    if (SDL_GetWindowFlags(Window) & SDL_WINDOW_MINIMIZED)
        return;
    Renderer->Draw(stage, *Screen);
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Window, &width, &height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Screen->Finished());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Screen->Width(), Screen->Height(), 0, height, width, 0, GL_COLOR_BUFFER_BIT,
                      width == Screen->Width() ? GL_NEAREST : GL_LINEAR);
    SDL_GL_SwapWindow(Window);
}

Display::Display(const Options& options) : m_Parts(std::make_unique<Parts>(options)) {}
Display::~Display() = default;

bool Display::ReadEvents(Input& input)
{
    const bool open = m_Parts->Events.Read(*m_Parts->Window, input);
    m_Parts->Resize();
    return open;
}

void Display::Icon(const Picture& icon)
{
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.Pixels().data()), icon.Width(), icon.Height(),
                                           32, icon.Width() * 4, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (surface)
        SDL_SetWindowIcon(m_Parts->Window, surface.get());
}

void Display::Drawing(bool on) { Stage::PaintWith(on ? m_Parts.get() : nullptr); }

std::shared_ptr<Picture> Display::Snapshot()
{
    m_Parts->Renderer->Draw(World::Current().Get<Stage>(), *m_Parts->Screen);
    return Capture();
}

std::shared_ptr<Picture> Display::Capture() const
{
    const DrawTarget& screen = *m_Parts->Screen;
    auto picture = std::make_shared<Picture>(screen.Width(), screen.Height());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.Finished());
    glReadPixels(0, 0, screen.Width(), screen.Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture->ChangePixels().data());
    return picture;
}
