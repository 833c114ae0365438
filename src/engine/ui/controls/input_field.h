// A text input field. In templates it is called InputField.
#pragma once

#include "engine/core/input.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text/label.h"

// What may be typed. Text that code sets isn't validated.
enum class InputContent
{
    Any,
    Integer,
    Decimal,
    Alphanumeric, // Letters and digits without accents: codes.
    Name,         // Letters and digits of every script, single spaces and . ' - _
    Email,
    Password, // Anything, shown as dots.
    Pin       // Digits, shown as dots.
};
inline EnumNames Names(InputContent)
{
    return {"Any", "Integer", "Decimal", "Alphanumeric", "Name", "Email", "Password", "Pin"};
}
inline EnumNames Names(KeyboardType) { return {"Default", "Ascii", "Numbers", "NumberPad", "Phone", "Url", "Email"}; }

// A component on the field's object that changes the displayed text, but not the value.
struct IInputFieldHandler
{
    virtual ~IInputFieldHandler() = default;
    virtual std::string OnUpdateLabel(const std::string& text) = 0;
};

class InputFieldEx final : public Control, public OnPointerDown, public OnClick, public OnDrag
{
public:
    static void Describe(auto& type)
    {
        Control::Describe(type);
        type.Property("Text", &InputFieldEx::text, &InputFieldEx::text);
        type.Field("Label", &InputFieldEx::m_Label);
        type.Field("Placeholder", &InputFieldEx::m_Placeholder);
        type.Property("Content", &InputFieldEx::contentType, &InputFieldEx::contentType);
        type.Property("CharacterLimit", &InputFieldEx::characterLimit, &InputFieldEx::characterLimit);
        type.Field("Lines", &InputFieldEx::m_Lines);
        type.Field("SelectionTint", &InputFieldEx::m_SelectionTint);
        type.Field("Keyboard", &InputFieldEx::keyboardType);
        type.Field("HideMobileInput", &InputFieldEx::shouldHideMobileInput);
        type.Field("Asterisk", &InputFieldEx::m_AsteriskChar);
        type.Field("CaretBlinkRate", &InputFieldEx::caretBlinkRate);
        type.Field("OnChanged", &InputFieldEx::onValueChange);
        type.Field("OnSubmit", &InputFieldEx::onSubmit);
        type.Field("OnEndEdit", &InputFieldEx::onEndEdit);
    }

    std::string text() const;
    void text(const std::string& text);
    int characterLimit() const { return m_CharacterLimit; } // 0: unlimited.
    void characterLimit(int limit) { m_CharacterLimit = limit; }
    InputContent contentType() const { return m_Content; }
    void contentType(InputContent content) { m_Content = content; }

    KeyboardType keyboardType = KeyboardType::Default; // Default: the one that suits the content type.
    bool shouldHideMobileInput = false;
    float caretBlinkRate = 1; // Per second; 0: it doesn't blink.

    Event<std::string> onValueChange;
    Event<std::string> onSubmit;  // Enter, in a single-line field.
    Event<std::string> onEndEdit; // The field has lost the focus, whatever the reason.

    // Replaces the content type's validation: gets the text, the caret position and a typed character, and returns the
    // character to insert, or 0 for none.
    std::function<char32_t(std::u32string_view text, std::size_t at, char32_t typed)> onValidateInput;

    // Only one field has the focus at a time.
    void ActivateInputField();
    void DeactivateInputField();
    bool isFocused() const { return m_Focused; }
    bool wasCanceled() const { return m_Canceled; } // Whether the last edit was cancelled, restoring the previous text.

    // The caret is before this character. The selection spans from it to the anchor.
    std::size_t caretPosition() const { return m_Caret; }
    std::size_t selectionAnchorPosition() const { return m_Anchor; }
    void Select(std::size_t anchor, std::size_t caret);
    void SelectAll() { Select(0, m_Text.size()); }
    void MoveTextStart(bool select) { Move(0, select); }
    void MoveTextEnd(bool select) { Move(m_Text.size(), select); }

    void PointerDown(PointerEvent& event) override;
    void Click(PointerEvent& event) override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void Change(std::u32string text, std::size_t caret);
    void Insert(std::u32string_view typed);
    bool MayInsert(char32_t character, std::u32string_view text, std::size_t at) const;
    std::u32string Selected() const;
    std::u32string WithoutSelected() const;
    bool IsSecret() const { return m_Content == InputContent::Password || m_Content == InputContent::Pin; }
    KeyboardRequest Keyboard() const;
    void TakeInput();
    void Take(const KeyInput& key);
    void Move(std::size_t caret, bool select);
    std::size_t StopAfter(std::size_t caret) const;
    std::size_t StopBefore(std::size_t caret) const;
    std::size_t CaretUnder(Vec2 screenPoint) const;
    void ShowText();
    void ShowCaret();

    std::u32string m_Text;
    Ref<Label> m_Label;
    Ref<SceneObject> m_Placeholder; // Shown while the field is empty.
    InputContent m_Content = InputContent::Any;
    int m_CharacterLimit = 0;
    bool m_Lines = false; // Multi-line: Enter inserts a line break.
    Color m_SelectionTint{0.3f, 0.6f, 1, 0.45f};
    std::string m_AsteriskChar = "\u2022"; // Masks each character of a secret.

    bool m_Focused = false;
    std::uint64_t m_FocusedIn = 0; // The frame in which it got the focus.
    bool m_Canceled = false;
    std::u32string m_TextBefore;  // As it was when the field was activated.
    std::u32string m_Composition; // Shown at the caret, but not part of the text yet.
    std::size_t m_Caret = 0, m_Anchor = 0;
    Ref<class CaretMark> m_Mark;
};
