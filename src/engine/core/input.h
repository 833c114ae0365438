// The input queue: touches, mouse and keys. The window feeds it; so do tests and `--until`, whose taps thus take the
// path of real ones.
#pragma once

#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/world.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

struct PointerInput
{
    enum class Phase
    {
        Down,
        Move,
        Up,
        Scroll
    };
    Phase What = Phase::Move;
    Vec2 Position{0, 0}; // In pixels of the screen, from its upper left corner.
    Vec2 Scroll{0, 0};   // Mouse wheel delta, in notches.
    int Pointer = 0;     // Which finger; the mouse is 0.
    float Pressure = 1;  // 1 where the device reports none.
};

struct KeyInput
{
    enum class Key
    {
        Text,
        Compose, // The unfinished text of an input method; it replaces the one before.
        Enter,
        Back,
        Erase,
        DeleteForward,
        Left,
        Right,
        Home,
        End,
        SelectAll,
        Copy,
        Cut,
        Paste
    };
    Key What = Key::Text;
    std::string Text;    // What was typed or pasted.
    bool Select = false; // Moves extend the selection.
};

enum class KeyboardType
{
    Default,
    Ascii,
    Numbers,
    NumberPad,
    Phone,
    Url,
    Email
};

// What a focused text field asks of the on-screen keyboard or the input method. A platform follows what it can.
struct KeyboardRequest
{
    KeyboardType Type = KeyboardType::Default;
    bool Secure = false; // No suggestions, and nothing is remembered.
    bool Multiline = false;
    bool HideInput = false; // Without a text line of its own above the keys.
    Rect Field;             // To be kept visible; in pixels of the screen, from its upper left corner.
};

class Input final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Destruction;

    void Add(PointerInput input) { m_Pointers.push_back(input); }
    void Add(KeyInput input) { m_Keys.push_back(std::move(input)); }

    // The events since the last frame.
    const std::vector<PointerInput>& Pointers() const { return m_Pointers; }
    const std::vector<KeyInput>& Keys() const { return m_Keys; }

    // The letter keys 'A' to 'Z' by physical position (US layout), so that W, A, S and D stay together on every layout.
    bool IsHeld(char letter) const { return m_Held.find(letter) != std::string::npos; }
    void Hold(char letter, bool held);

    // The system's clipboard. Without a window, the text stays within the program.
    std::string ClipBoard() const
    {
        return m_Copied || !ReadSystemClipboard ? m_Copied.value_or("") : ReadSystemClipboard();
    }
    void ClipBoard(std::string text) { m_Copied = std::move(text); }

    // For the window.
    std::optional<std::string> TakeCopied() { return std::exchange(m_Copied, std::nullopt); }
    std::function<std::string()> ReadSystemClipboard;
    std::optional<KeyboardRequest> Keyboard; // Nullopt while no text is being edited.

    // The window loses or regains focus.
    Event<bool> OnFocus; // Whether the window has the focus.
    Event<bool> OnPause; // Whether the window is minimized. There may be no further frame.

    void Frame() override; // Clears the events of this frame.

private:
    std::vector<PointerInput> m_Pointers;
    std::vector<KeyInput> m_Keys;
    std::string m_Held;
    std::optional<std::string> m_Copied;
};
