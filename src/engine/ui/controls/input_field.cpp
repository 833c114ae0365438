#include "engine/ui/controls/input_field.h"

#include "base/strings.h"
#include "engine/core/clock.h"
#include "engine/graphics/screen.h"
#include "engine/ui/controls/input_field_caret.h"
#include "engine/ui/controls/scrollable.h"
#include "engine/ui/screen_point.h"

#include <algorithm>
#include <hb.h>

REGISTER_COMPONENT(InputFieldEx, "InputField");

namespace {

Ref<InputFieldEx>& Focused()
{
    static Ref<InputFieldEx> field;
    return field;
}

bool IsDigit(char32_t character) { return character >= U'0' && character <= U'9'; }

bool IsAlphanumeric(char32_t character)
{
    return IsDigit(character) || ((character | 32) >= U'a' && (character | 32) <= U'z');
}

KeyboardType KeyboardFor(InputContent content)
{
    switch (content) {
    case InputContent::Integer:
    case InputContent::Decimal:
        return KeyboardType::Numbers;
    case InputContent::Pin:
        return KeyboardType::NumberPad;
    case InputContent::Alphanumeric:
        return KeyboardType::Ascii;
    case InputContent::Email:
        return KeyboardType::Email;
    default:
        return KeyboardType::Default;
    }
}

bool IsInWords(char32_t character)
{
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER:
        return true;
    default:
        return false;
    }
}

} // namespace

// Text

std::string InputFieldEx::text() const { return Strings::FromCodePoints(m_Text); }

void InputFieldEx::text(const std::string& text) { Change(Strings::ToCodePoints(text), m_Caret); }

void InputFieldEx::Change(std::u32string text, std::size_t caret)
{
    const bool changed = text != m_Text;
    m_Text = std::move(text);
    m_Caret = m_Anchor = std::min(caret, m_Text.size());
    ShowText();
    if (changed)
        onValueChange(this->text());
}

void InputFieldEx::Insert(std::u32string_view typed)
{
    std::u32string text = WithoutSelected();
    std::size_t at = std::min(m_Anchor, m_Caret);
    for (const char32_t character : typed) {
        if (m_CharacterLimit > 0 && text.size() >= static_cast<std::size_t>(m_CharacterLimit))
            break;
        const char32_t accepted = onValidateInput                  ? onValidateInput(text, at, character)
                                  : MayInsert(character, text, at) ? character
                                                                   : 0;
        if (accepted != 0)
            text.insert(at++, 1, accepted);
    }
    Change(std::move(text), at);
}

bool InputFieldEx::MayInsert(char32_t character, std::u32string_view text, std::size_t at) const
{
    if (character < U' ' && !(m_Lines && character == U'\n'))
        return false;
    const bool isFirstOfItsKind = text.find(character) == text.npos;
    switch (m_Content) {
    case InputContent::Integer:
    case InputContent::Decimal:
        if (at == 0 && text.starts_with(U'-'))
            return false;
        return IsDigit(character) || (character == U'-' && at == 0) ||
               (character == U'.' && m_Content == InputContent::Decimal && isFirstOfItsKind);
    case InputContent::Pin:
        return IsDigit(character);
    case InputContent::Alphanumeric:
        return IsAlphanumeric(character);
    case InputContent::Email:
        if (character == U'.')
            return !text.substr(0, at).ends_with(U'.') && !text.substr(at).starts_with(U'.');
        return IsAlphanumeric(character) || (character == U'@' && isFirstOfItsKind) ||
               std::u32string_view(U"!#$%&'*+-/=?^_`{|}~").find(character) != std::u32string_view::npos;
    case InputContent::Name:
        if (character == U' ')
            return at > 0 && text[at - 1] != U' ' && !text.substr(at).starts_with(U' ');
        return IsInWords(character) || std::u32string_view(U".'-_").find(character) != std::u32string_view::npos;
    default:
        return true;
    }
}

std::u32string InputFieldEx::Selected() const
{
    return m_Text.substr(std::min(m_Anchor, m_Caret), std::max(m_Anchor, m_Caret) - std::min(m_Anchor, m_Caret));
}

std::u32string InputFieldEx::WithoutSelected() const
{
    std::u32string text = m_Text;
    return text.erase(std::min(m_Anchor, m_Caret), Selected().size());
}

// Keys

void InputFieldEx::ActivateInputField()
{
    if (m_Focused || !Running())
        return;
    if (InputFieldEx* other = Focused().Get())
        other->DeactivateInputField();
    Focused() = this;
    m_Focused = true;
    m_FocusedIn = Time::Frame();
    m_Canceled = false;
    m_TextBefore = m_Text;
    if (m_Label)
        m_Mark = CaretMark::Make(*m_Label);
    Select(m_Text.size(), m_Text.size());
}

void InputFieldEx::DeactivateInputField()
{
    if (!m_Focused)
        return;
    m_Focused = false;
    Focused() = nullptr;
    World::Current().Get<Input>().Keyboard.reset();
    if (!std::exchange(m_Composition, {}).empty())
        ShowText();
    if (CaretMark* mark = m_Mark.Get())
        Destroy(&mark->Object());
    if (Label* label = m_Label.Get())
        label->Scroll({0, 0});
    onEndEdit(text());
}

void InputFieldEx::OnUpdate()
{
    if (!m_Focused)
        return;
    World::Current().Get<Input>().Keyboard = Keyboard();
    if (m_FocusedIn != Time::Frame()) // Skips the input of the frame that gave it the focus.
        TakeInput();
    CaretMark* const mark = m_Mark.Get();
    Label* const label = m_Label.Get();
    if (!m_Focused || !mark || !label)
        return;
    // Not only after typing: the field may have got its size since.
    label->Scroll(label->Block().ScrollTo(m_Caret + m_Composition.size(), label->Scroll()));
    mark->Blink(caretBlinkRate);
}

KeyboardRequest InputFieldEx::Keyboard() const
{
    const Rect field = Transform().Area().BoundsIn(Object().ToWorld()); // Its y points up.
    return {.Type = keyboardType == KeyboardType::Default ? KeyboardFor(m_Content) : keyboardType,
            .Secure = IsSecret(),
            .Multiline = m_Lines,
            .HideInput = shouldHideMobileInput,
            .Field = {{field.Min.x, Screen::Size().y - field.Max().y}, field.Size}};
}

void InputFieldEx::TakeInput()
{
    const auto& input = World::Current().Get<Input>();
    for (const KeyInput& key : input.Keys())
        if (m_Focused)
            Take(key);
    for (const PointerInput& pointer : input.Pointers()) {
        if (pointer.What != PointerInput::Phase::Down)
            continue;
        const SceneObject* hit = ObjectAt(pointer.Position);
        if (!hit || !hit->IsWithin(Object()))
            DeactivateInputField();
    }
}

void InputFieldEx::Take(const KeyInput& key)
{
    using Key = KeyInput::Key;
    const bool selected = m_Anchor != m_Caret;
    const bool rightToLeft = m_Label && m_Label->Block().IsRightToLeft(m_Caret);
    switch (key.What) {
    case Key::Text:
    case Key::Paste:
        m_Composition.clear();
        Insert(Strings::ToCodePoints(key.Text));
        break;
    case Key::Compose:
        m_Composition = Strings::ToCodePoints(key.Text);
        ShowText();
        break;
    case Key::Enter:
        if (m_Lines) {
            Insert(U"\n");
        } else {
            onSubmit(text());
            DeactivateInputField();
        }
        break;
    case Key::Back:
        m_Canceled = true;
        Change(m_TextBefore, m_TextBefore.size());
        DeactivateInputField();
        break;
    case Key::Erase:
    case Key::DeleteForward:
        if (!selected) // Backspace removes only the last combining mark, Delete the whole letter.
            m_Anchor = key.What == Key::Erase ? m_Caret - std::min<std::size_t>(m_Caret, 1) : StopAfter(m_Caret);
        Change(WithoutSelected(), std::min(m_Anchor, m_Caret));
        break;
    case Key::Left:
    case Key::Right: {
        const bool forward = (key.What == Key::Right) != rightToLeft;
        if (selected && !key.Select)
            Move(forward ? std::max(m_Anchor, m_Caret) : std::min(m_Anchor, m_Caret), false);
        else
            Move(forward ? StopAfter(m_Caret) : StopBefore(m_Caret), key.Select);
        break;
    }
    case Key::Home: {
        const std::size_t lineFeed = m_Caret > 0 ? m_Text.rfind(U'\n', m_Caret - 1) : std::u32string::npos;
        Move(lineFeed == std::u32string::npos ? 0 : lineFeed + 1, key.Select);
        break;
    }
    case Key::End:
        Move(std::min(m_Text.find(U'\n', m_Caret), m_Text.size()), key.Select);
        break;
    case Key::SelectAll:
        SelectAll();
        break;
    case Key::Copy:
    case Key::Cut:
        if (!selected || IsSecret())
            break;
        World::Current().Get<Input>().ClipBoard(Strings::FromCodePoints(Selected()));
        if (key.What == Key::Cut)
            Change(WithoutSelected(), std::min(m_Anchor, m_Caret));
        break;
    }
}

std::size_t InputFieldEx::StopAfter(std::size_t caret) const
{
    caret = std::min(caret + 1, m_Text.size());
    while (caret < m_Text.size() && IsMark(m_Text[caret]))
        ++caret;
    return caret;
}

std::size_t InputFieldEx::StopBefore(std::size_t caret) const
{
    while (caret > 0 && IsMark(m_Text[caret - 1]))
        --caret;
    return caret > 0 ? caret - 1 : 0;
}

void InputFieldEx::Move(std::size_t caret, bool select) { Select(select ? m_Anchor : caret, caret); }

void InputFieldEx::Select(std::size_t anchor, std::size_t caret)
{
    m_Anchor = std::min(anchor, m_Text.size());
    m_Caret = std::min(caret, m_Text.size());
    ShowCaret();
}

// Pointers

void InputFieldEx::PointerDown(PointerEvent& event)
{
    if (m_Focused)
        Move(CaretUnder(event.Position), false);
}

void InputFieldEx::Click(PointerEvent& event)
{
    if (m_Focused || !Usable())
        return;
    ActivateInputField();
    Move(CaretUnder(event.Position), false);
}

void InputFieldEx::DragBegin(PointerEvent& event)
{
    // Passes the drag to the enclosing list.
    if (SceneObject* list = m_Focused ? nullptr : Scrollable::Around(Object(), event)) {
        event.Dragged = list;
        return;
    }
    if (!Usable())
        return;
    ActivateInputField();
    Move(CaretUnder(event.PressPosition), false);
}

void InputFieldEx::Drag(PointerEvent& event)
{
    if (m_Focused)
        Move(CaretUnder(event.Position), true);
}

std::size_t InputFieldEx::CaretUnder(Vec2 screenPoint) const
{
    const Label* label = m_Label.Get();
    const auto point = label ? PointOn(label->Object(), screenPoint) : std::nullopt;
    if (!point)
        return m_Caret;
    const std::size_t caret =
        std::min(label->Block().CharacterAt(*point - label->Transform().Area().Min - label->Scroll()), m_Text.size());
    return caret < m_Text.size() && IsMark(m_Text[caret]) ? StopAfter(caret) : caret;
}

// Display

void InputFieldEx::OnCreate()
{
    Control::OnCreate();
    if (Label* label = m_Label.Get()) {
        label->Markup(false);
        label->Wrap(m_Lines);
        label->Overflow(TextOverflow::Clip);
    }
    ShowText();
}

void InputFieldEx::OnDisable()
{
    DeactivateInputField();
    Control::OnDisable();
}

void InputFieldEx::ShowText()
{
    if (Label* label = m_Label.Get()) {
        std::string shown = text();
        if (auto* handler = Object().Get<IInputFieldHandler>())
            shown = handler->OnUpdateLabel(shown);
        std::u32string characters = Strings::ToCodePoints(shown);
        characters.insert(std::min(m_Caret, characters.size()), m_Composition);
        if (IsSecret())
            std::ranges::fill(characters, Strings::ToCodePoints(m_AsteriskChar + "*").front());
        label->Text(Strings::FromCodePoints(characters));
    }
    SetActive(m_Placeholder, m_Text.empty() && m_Composition.empty());
    ShowCaret();
}

void InputFieldEx::ShowCaret()
{
    CaretMark* mark = m_Mark.Get();
    if (!m_Focused || !mark)
        return;
    // What is being composed looks selected.
    mark->Show(m_Composition.empty() ? m_Anchor : m_Caret, m_Caret + m_Composition.size(), m_SelectionTint);
}
