// The window or offscreen surface that the program draws on, with OpenGL ES 3 behind it.
//
//   Display display({.Title = "Game"});
//   while (display.ReadEvents(world.Get<Input>()))
//       world.Frame(); // Draws the world's stage, and shows it.
#pragma once

#include "engine/core/input.h"
#include "engine/graphics/texture.h"

class Display
{
public:
    struct Options
    {
        std::string Title;
        Vec2 Size{540, 960};
        bool Grows = false;        // On a large screen the window is larger.
        bool Offscreen = false;    // Needs no display.
        bool Hurries = !Offscreen; // Without a graphics card it draws faster, with less detail.
    };

    // Throws when there is no display to open a window on, or no OpenGL ES 3.
    explicit Display(const Options& options);
    ~Display();
    Display(const Display&) = delete;
    Display& operator=(const Display&) = delete;

    // Pumps the window's events into the input queue, and keeps Screen up to date. False once the window was closed.
    bool ReadEvents(Input& input);

    void Icon(const Picture& icon);

    // Whether frames are drawn; on by default. A minimised window draws none either way.
    void Drawing(bool on);

    std::shared_ptr<Picture> Capture() const; // Reads back the last frame.
    std::shared_ptr<Picture> Snapshot();      // Draws the current world now, whether frames are drawn or not.

private:
    struct Parts;
    std::unique_ptr<Parts> m_Parts;
};
