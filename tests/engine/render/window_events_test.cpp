#include "engine/render/display.h"

#include "engine/graphics/quality.h"
#include "engine/graphics/screen.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {

void Push(SDL_Event event) { SDL_PushEvent(&event); }

SDL_Event Touch(Uint32 type, SDL_FingerID finger, float x, float y)
{
    SDL_Event event{};
    event.tfinger.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

SDL_Event Key(SDL_Keycode key, Uint16 with = 0, SDL_Scancode place = SDL_SCANCODE_UNKNOWN, Uint32 type = SDL_KEYDOWN)
{
    SDL_Event event{};
    event.key.type = type;
    event.key.keysym.scancode = place;
    event.key.keysym.sym = key;
    event.key.keysym.mod = with;
    return event;
}

} // namespace

TEST(Display, ForwardsInputEvents)
{
    ManualClock clock;
    World world(clock);
    Input& input = world.Get<Input>();
    Display display({.Title = "", .Size = {100, 200}, .Offscreen = true});
    display.ReadEvents(input);
    world.Frame();

    SDL_Event press{};
    press.button.type = SDL_MOUSEBUTTONDOWN;
    press.button.button = SDL_BUTTON_LEFT;
    press.button.x = 30;
    press.button.y = 40;
    Push(press);
    Push(Touch(SDL_FINGERDOWN, 70, 0.5f, 0.25f));
    Push(Touch(SDL_FINGERDOWN, 71, 0, 0));
    Push(Touch(SDL_FINGERUP, 70, 0.5f, 0.5f));
    Push(Touch(SDL_FINGERDOWN, 72, 1, 1));
    Push(Key(SDLK_ESCAPE));
    Push(Key(SDLK_LEFT, KMOD_LSHIFT));
    Push(Key(SDLK_a, KMOD_LCTRL));
    EXPECT_TRUE(display.ReadEvents(input));

    ASSERT_EQ(input.Pointers().size(), 5u);
    struct Case
    {
        int Pointer;
        Vec2 Position;
        PointerInput::Phase What;
    };
    std::size_t index = 0;
    using enum PointerInput::Phase;
    for (const auto& [pointer, position, what] :
         {Case{0, {30, 40}, Down}, Case{1, {50, 50}, Down}, Case{2, {0, 0}, Down}, Case{1, {50, 100}, Up},
          Case{1, {100, 200}, Down}})
    {
        SCOPED_TRACE(index);
        const PointerInput& got = input.Pointers()[index++];
        EXPECT_EQ(got.Pointer, pointer);
        EXPECT_EQ(got.Position, position);
        EXPECT_EQ(got.What, what);
    }
    ASSERT_EQ(input.Keys().size(), 3u);
    EXPECT_EQ(input.Keys()[0].What, KeyInput::Key::Back);
    EXPECT_EQ(input.Keys()[1].What, KeyInput::Key::Left);
    EXPECT_TRUE(input.Keys()[1].Select);
    EXPECT_EQ(input.Keys()[2].What, KeyInput::Key::SelectAll);

    std::string trace;
    SceneObject& listener = world.Create("Listener");
    input.OnFocus.Add(listener, [&](bool focus) { trace += focus ? "front " : "behind "; });
    input.OnPause.Add(listener, [&](bool paused) { trace += paused ? "paused " : "resumed "; });
    for (const auto change : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED,
                              SDL_WINDOWEVENT_FOCUS_GAINED})
    {
        SDL_Event window{};
        window.type = SDL_WINDOWEVENT;
        window.window.event = static_cast<Uint8>(change);
        Push(window);
    }
    display.ReadEvents(input);
    EXPECT_EQ(trace, "behind paused resumed front ");

    SDL_Event quit{};
    quit.type = SDL_QUIT;
    Push(quit);
    EXPECT_FALSE(display.ReadEvents(input));
}

TEST(Display, KeyboardsWithoutLatinLettersPasteAndWalk)
{
    ManualClock clock;
    World world(clock);
    Input& input = world.Get<Input>();
    Display display({.Title = "", .Size = {100, 200}, .Offscreen = true});
    display.ReadEvents(input);
    world.Frame();

    constexpr SDL_Keycode russianV = 0x43C;
    SDL_Event text{};
    text.text.type = SDL_TEXTINPUT;
    text.text.text[0] = 'm';
    Push(Key(russianV, KMOD_LCTRL, SDL_SCANCODE_V));
    Push(text); // Comes with the shortcut, too.
    Push(Key(SDLK_LCTRL, 0, SDL_SCANCODE_LCTRL, SDL_KEYUP));
    Push(Key(russianV, 0, SDL_SCANCODE_V));
    Push(text);
    Push(Key(SDLK_UP, 0, SDL_SCANCODE_UP));
    display.ReadEvents(input);
    ASSERT_EQ(input.Keys().size(), 2u);
    EXPECT_EQ(input.Keys()[0].What, KeyInput::Key::Paste);
    EXPECT_EQ(input.Keys()[1].What, KeyInput::Key::Text);
    EXPECT_TRUE(input.IsHeld('W'));
}

TEST(Display, SharesTheClipboardAndOpensTheKeyboardOnRequest)
{
    ManualClock clock;
    World world(clock);
    Input& input = world.Get<Input>();
    Display display({.Title = "", .Size = {100, 200}, .Offscreen = true});
    input.ClipBoard("ours");
    display.ReadEvents(input);
    EXPECT_EQ(input.ClipBoard(), "ours");
    SDL_SetClipboardText("theirs");
    EXPECT_EQ(input.ClipBoard(), "theirs");

    EXPECT_FALSE(SDL_IsTextInputActive());
    input.Keyboard.emplace();
    display.ReadEvents(input);
    EXPECT_TRUE(SDL_IsTextInputActive());
}

TEST(Display, ALowerResolutionKeepsTheProportionsAndThePointersOnTarget)
{
    ManualClock clock;
    World world(clock);
    Input& input = world.Get<Input>();
    Display display({.Title = "", .Size = {100, 205}, .Offscreen = true});
    const int before = std::exchange(Quality::MaxScreenWidth, 72);
    display.ReadEvents(input);
    world.Frame();
    EXPECT_EQ(Screen::Size(), Vec2(72, 148));
    Push(Touch(SDL_FINGERDOWN, 1, 0.5f, 1));
    display.ReadEvents(input);
    EXPECT_EQ(input.Pointers().at(0).Position, Vec2(36, 148));
    Quality::MaxScreenWidth = before;
}
