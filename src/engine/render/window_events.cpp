/*
 * Turns SDL's event queue into calls on Input, once per Read. Read first passes outward what the
 * engine has left in Input, namely copied text and a keyboard request, then drains the queue and
 * adds pointer, key, text, focus and pause input. The helpers above it translate single values and
 * keep no state. What must last between calls is in the members: which finger has which number,
 * whether a shortcut key is held, and whether the window is still open. Positions leave here in
 * rendered pixels, whatever unit SDL reports them in.
 */
#include "engine/render/window_events.h"

#include "engine/graphics/screen.h"

#include <algorithm>

namespace {

std::string Clipboard()
{
    // SDL allocates this text and leaves it to the caller to free, so it is copied before SDL_free
    // ends its life.
    char* text = SDL_GetClipboardText();
    std::string copy = text;
    SDL_free(text);
    return copy;
}

constexpr int ShortcutKeys = KMOD_CTRL | KMOD_GUI;

// On a layout without Latin letters, such as the Russian one, the place of the key tells which letter is meant.
SDL_Keycode ShortcutLetter(const SDL_Keysym& pressed)
{
    // Key codes below 0x80 are ASCII and name the letter directly. For others the distance from
    // the A key counts: the key that types a Cyrillic letter at the place of C is two after A, so
    // it gives SDLK_a + 2, which is SDLK_c. Keys that are no letters at all end up outside the
    // four cases of KeyOf.
    const bool isLatin = pressed.sym < 0x80;
    return isLatin ? pressed.sym : SDLK_a + (pressed.scancode - SDL_SCANCODE_A);
}

std::optional<KeyInput> KeyOf(const SDL_Keysym& pressed)
{
    using Key = KeyInput::Key;
    // Shift travels along as a flag, so that the receiver can tell Shift+Left from Left.
    const auto key = [&](Key what) { return KeyInput{what, "", (pressed.mod & KMOD_SHIFT) != 0}; };
    // With Ctrl or GUI held, just these four letters mean something. The other keys return nothing
    // instead of falling through to the second switch, so Ctrl+Backspace doesn't erase.
    if (pressed.mod & ShortcutKeys)
        switch (ShortcutLetter(pressed)) {
        case SDLK_a:
            return key(Key::SelectAll);
        case SDLK_c:
            return key(Key::Copy);
        case SDLK_x:
            return key(Key::Cut);
        case SDLK_v:
            // Paste brings its text along, read at the moment the key is pressed.
            return KeyInput{Key::Paste, Clipboard()};
        default:
            return std::nullopt;
        }
    switch (pressed.sym) {
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return key(Key::Enter);
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return key(Key::Back);
    case SDLK_BACKSPACE:
        return key(Key::Erase);
    case SDLK_DELETE:
        return key(Key::DeleteForward);
    case SDLK_LEFT:
        return key(Key::Left);
    case SDLK_RIGHT:
        return key(Key::Right);
    case SDLK_HOME:
        return key(Key::Home);
    case SDLK_END:
        return key(Key::End);
    default:
        return std::nullopt;
    }
}

// The letter at the key's place. The arrow keys stand for W, A, S and D.
std::optional<char> HeldLetter(SDL_Scancode key)
{
    switch (key) {
    case SDL_SCANCODE_UP:
        return 'W';
    case SDL_SCANCODE_LEFT:
        return 'A';
    case SDL_SCANCODE_DOWN:
        return 'S';
    case SDL_SCANCODE_RIGHT:
        return 'D';
    default:
        // SDL numbers the letter keys in a row, so D, three after A, gives 'A' + 3. Since this
        // goes by place and not by the printed letter, the key that types Z on a French keyboard
        // counts as W.
        if (key < SDL_SCANCODE_A || key > SDL_SCANCODE_Z)
            return std::nullopt;
        return static_cast<char>('A' + (key - SDL_SCANCODE_A));
    }
}

void HoldLetter(const SDL_KeyboardEvent& key, Input& input)
{
    if (const auto letter = HeldLetter(key.keysym.scancode))
        input.Hold(*letter, key.type == SDL_KEYDOWN);
}

void NotifyWindowShown(Uint8 event, Input& input)
{
    // Each pair of opposite events becomes one call with a flag; the window's other events are
    // ignored.
    if (event == SDL_WINDOWEVENT_FOCUS_GAINED || event == SDL_WINDOWEVENT_FOCUS_LOST)
        input.OnFocus(event == SDL_WINDOWEVENT_FOCUS_GAINED);
    else if (event == SDL_WINDOWEVENT_MINIMIZED || event == SDL_WINDOWEVENT_RESTORED)
        input.OnPause(event == SDL_WINDOWEVENT_MINIMIZED);
}

// SDL has one kind of keyboard only, so of the request it takes just the field's place.
void ShowKeyboard(const std::optional<KeyboardRequest>& request, Vec2 pointsPerPixel)
{
    // The field comes in pixels while SDL expects points: with 800 points for 1600 pixels the
    // factor is 0.5, and a field at 200 starts at 100. This runs on each Read, so the rectangle
    // follows a field that moves.
    if (request) {
        const Vec2 corner = request->Field.Min * pointsPerPixel, size = request->Field.Size * pointsPerPixel;
        SDL_Rect field{static_cast<int>(corner.x), static_cast<int>(corner.y), static_cast<int>(size.x),
                       static_cast<int>(size.y)};
        SDL_SetTextInputRect(&field);
    }
    // Text input is switched only when its state differs from the request, as this is called again
    // and again with the same one.
    if (request && !SDL_IsTextInputActive())
        SDL_StartTextInput();
    else if (!request && SDL_IsTextInputActive())
        SDL_StopTextInput();
}

} // namespace

// The mouse is 0; fingers count from 1, each taking the lowest free number.
int WindowEvents::FingerNumber(SDL_FingerID finger, bool lifted)
{
    // Looks for the finger's own slot first, then for an empty one, and appends if both fail. With
    // fingers 1 and 2 down, lifting the first empties slot 0, and the next new finger becomes 1
    // while the other stays 2.
    auto place = std::ranges::find(m_Fingers, std::optional(finger));
    if (place == m_Fingers.end())
        place = std::ranges::find_if(m_Fingers, [](const auto& free) { return !free; });
    if (place == m_Fingers.end())
        place = m_Fingers.insert(place, finger);
    *place = lifted ? std::nullopt : std::optional(finger);
    // The slot may just have been emptied, but its position still gives the number, so the Up
    // event carries the same one as the Down before it.
    return static_cast<int>(place - m_Fingers.begin()) + 1;
}

bool WindowEvents::Read(SDL_Window& window, Input& input)
{
    input.ReadSystemClipboard = Clipboard;
    // Done before the events are read, so that a Paste among them already finds the text copied
    // since the last call.
    if (const auto copied = input.TakeCopied())
        SDL_SetClipboardText(copied->c_str());

    // Windows count in points, which needn't be the pixels that are rendered.
    int width = 0, height = 0;
    SDL_GetWindowSize(&window, &width, &height);
    // At least 1, because the mouse position is divided by this size.
    const Vec2 points(std::max(width, 1), std::max(height, 1)), pixels = Screen::Size();
    ShowKeyboard(input.Keyboard, points / pixels);
    const auto mouse = [&](PointerInput::Phase what, int x, int y, Vec2 scroll = {0, 0}) {
        // From points to pixels: in a window of 800 points rendered with 1600 pixels, x = 400
        // becomes 800.
        input.Add(PointerInput{what, Vec2(x, y) * pixels / points, scroll});
    };
    const auto finger = [&](PointerInput::Phase what, const SDL_TouchFingerEvent& touch) {
        const int number = FingerNumber(touch.fingerId, what == PointerInput::Phase::Up);
        // SDL gives touch positions as fractions of the window from 0 to 1, so they are multiplied
        // by the pixels alone. A pressure of 0 is replaced by 1, so that a touch has some pressure
        // even where the screen doesn't measure it.
        input.Add(PointerInput{
            what, Vec2(touch.x, touch.y) * pixels, {0, 0}, number, touch.pressure > 0 ? touch.pressure : 1});
    };

    using Phase = PointerInput::Phase;
    SDL_Event event;
    while (SDL_PollEvent(&event))
        switch (event.type) {
        case SDL_QUIT:
            // Nothing sets this back to true, so later calls return false as well. The events
            // still queued are handled all the same.
            m_Open = false;
            break;
        case SDL_WINDOWEVENT:
            NotifyWindowShown(event.window.event, input);
            break;
        case SDL_APP_DIDENTERBACKGROUND:
        case SDL_APP_WILLENTERFOREGROUND:
            input.OnPause(event.type == SDL_APP_DIDENTERBACKGROUND);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                mouse(event.type == SDL_MOUSEBUTTONDOWN ? Phase::Down : Phase::Up, event.button.x, event.button.y);
            break;
        case SDL_MOUSEMOTION:
            mouse(Phase::Move, event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            // The scroll is given a place too: the mouse's current position, in points like that
            // of the other mouse events.
            SDL_GetMouseState(&x, &y);
            mouse(Phase::Scroll, x, y, {event.wheel.preciseX, event.wheel.preciseY});
            break;
        }
        case SDL_FINGERDOWN:
            finger(Phase::Down, event.tfinger);
            break;
        case SDL_FINGERMOTION:
            finger(Phase::Move, event.tfinger);
            break;
        case SDL_FINGERUP:
            finger(Phase::Up, event.tfinger);
            break;
        case SDL_TEXTINPUT:
            if (!m_IsShortcut) // Layouts without Latin letters type one with it.
                input.Add(KeyInput{KeyInput::Key::Text, event.text.text});
            break;
        case SDL_TEXTEDITING:
            input.Add(KeyInput{KeyInput::Key::Compose, event.edit.text});
            break;
        case SDL_KEYUP:
            // The modifiers of a release are those that remain, so letting go of Ctrl ends the
            // shortcut and text is accepted again.
            m_IsShortcut = event.key.keysym.mod & ShortcutKeys;
            HoldLetter(event.key, input);
            break;
        case SDL_KEYDOWN:
            // Set before the text event that the same key press may cause, which is then dropped
            // while Ctrl or GUI is held.
            m_IsShortcut = event.key.keysym.mod & ShortcutKeys;
            HoldLetter(event.key, input);
            // A held Enter would confirm one dialog after another.
            if (auto key = KeyOf(event.key.keysym); key && !(event.key.repeat && key->What == KeyInput::Key::Enter))
                input.Add(std::move(*key));
            break;
        default:
            break;
        }
    return m_Open;
}
