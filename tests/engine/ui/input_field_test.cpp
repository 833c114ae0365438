#include "engine/ui/controls/input_field.h"

#include "base/strings.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "tests/engine/ui/canvas_fixture.h"
#include "tests/engine/ui/text_fonts.h"

namespace {

class InputFieldTest : public UITest
{
protected:
    InputFieldEx& MakeField(const std::string& fields)
    {
        SceneObject& root = Make(R"(
name: Root
Canvas: {}
children:
  - name: Field
    Rect: { size: [300, 60] }
    Image: {}
    InputField: { Label: Text, Placeholder: Hint, )" +
                                 fields + R"( }
    children:
      - { name: Hint, Rect: { anchor: stretch }, Label: { Text: Your name } }
      - { name: Text, Rect: { anchor: stretch }, Label: { Align: left } })");
        Frame();
        return *root.Child(0).Get<InputFieldEx>();
    }
    void Type(const std::string& text) { Key(KeyInput::Key::Text, text); }
    void Key(KeyInput::Key key, const std::string& text = "", bool select = false)
    {
        m_World.Get<Input>().Add(KeyInput{key, text, select});
        Frame();
    }

    // Commands: < > left and right, ( ) the same while selecting, [ ] home and end, - backspace, + delete, * selects
    // all, ! cuts, ^ is enter. All else is typed.
    void Play(const std::u32string& keys)
    {
        using K = KeyInput::Key;
        const std::map<char32_t, std::pair<K, bool>> commands = {
            {U'<', {K::Left, false}},  {U'>', {K::Right, false}},         {U'(', {K::Left, true}},
            {U')', {K::Right, true}},  {U'[', {K::Home, false}},          {U']', {K::End, false}},
            {U'-', {K::Erase, false}}, {U'+', {K::DeleteForward, false}}, {U'*', {K::SelectAll, false}},
            {U'!', {K::Cut, false}},   {U'^', {K::Enter, false}},
        };
        for (const char32_t key : keys) {
            const auto command = commands.find(key);
            if (command == commands.end())
                Type(Strings::FromCodePoints({&key, 1}));
            else
                Key(command->second.first, "", command->second.second);
        }
    }

    TextFonts m_Fonts;
};

TEST_F(InputFieldTest, Edits)
{
    struct Case
    {
        const char* Fields;
        const char32_t* Keys;
        const char* Text;
    };
    const Case cases[] = {
        {"Text: ab", U"c<<x", "axbc"},
        {"Text: ä星🛡", U"-", "ä星"},
        {"Text: ä星🛡", U"[+", "星🛡"},
        {"Text: ä星🛡", U"<<<<<x", "xä星🛡"},
        {"Text: \"e\\u0301x\"", U"<<y", "ye\u0301x"}, // No caret between a letter and its accent.
        {"Text: \"e\\u0301\"", U"-", "e"},
        {"Text: abcd", U"<((x", "axd"},
        {"Text: abcd", U"((<x", "abxcd"},
        {"Text: abcd", U"*-", ""},
        {"Text: abcd", U"((!", "ab"},
        {"Text: אב", U"<ג", "אבג"}, // In right-to-left text, left moves forward.
        {"Text: \"\", Lines: true", U"ab^cd[x]y", "ab\nxcdy"},
        {"Text: \"\", CharacterLimit: 3", U"äöüß", "äöü"},
        {"Text: \"\", Content: Integer", U"1a2.3 4", "1234"},
        {"Text: \"\", Content: Alphanumeric", U"aB3 ä_é", "aB3"},
        {"Text: \"\", Content: Name", U" 星 #  O'N é\t", "星 O'N é"},
    };
    for (const Case& each : cases) {
        InputFieldEx& field = MakeField(each.Fields);
        field.ActivateInputField();
        Play(each.Keys);
        EXPECT_EQ(field.text(), each.Text) << each.Fields;
        Destroy(&field.Object());
        Frame();
    }
}

TEST_F(InputFieldTest, RaisesItsEvents)
{
    InputFieldEx& field = MakeField("Text: old");
    std::string trace;
    field.onValueChange.Add(field, [&](const std::string& text) { trace += "changed " + text + "; "; });
    field.onSubmit.Add(field, [&](const std::string& text) { trace += "submitted " + text + "; "; });
    field.onEndEdit.Add(field, [&](const std::string&) { trace += field.wasCanceled() ? "canceled; " : "ended; "; });

    Type("x"); // Nobody listens yet.
    Tap({450, 800});
    EXPECT_TRUE(field.isFocused());
    Type("x");
    Key(KeyInput::Key::Enter);
    EXPECT_EQ(trace, "changed oldx; submitted oldx; ended; ");

    trace.clear();
    Tap({450, 800});
    Type("y");
    Key(KeyInput::Key::Back);
    EXPECT_EQ(trace, "changed oldxy; changed oldx; canceled; ");

    trace.clear();
    Tap({450, 800});
    Tap({10, 10});
    EXPECT_EQ(trace, "ended; ");
    field.Interactable(false);
    Tap({450, 800});
    EXPECT_FALSE(field.isFocused());
}

TEST_F(InputFieldTest, OnlyOneFieldTakesKeys)
{
    InputFieldEx& first = MakeField("Text: \"\"");
    InputFieldEx& second = MakeField("Text: \"\"");
    first.ActivateInputField();
    second.ActivateInputField();
    Type("x");
    EXPECT_EQ(first.text() + "|" + second.text(), "|x");
    second.Object().Active(false);
    EXPECT_FALSE(second.isFocused());

    // The input that gives a field focus isn't delivered to it: neither enter in another field nor a tap elsewhere.
    second.Object().Active(true);
    first.onSubmit.Add(first, [&](const std::string&) { second.ActivateInputField(); });
    first.ActivateInputField();
    Key(KeyInput::Key::Enter);
    EXPECT_TRUE(second.isFocused());
    SceneObject& canvas = Make("Canvas: {}\nchildren: [{ Rect: { anchor: top }, Image: {}, Button: {} }]");
    Button& button = *canvas.Child(0).Get<Button>();
    button.OnClick.Add(button, [&] { first.ActivateInputField(); });
    Frame();
    m_World.Get<Input>().Add(PointerInput{PointerInput::Phase::Down, {225, 10}});
    Release({450, 1580});
    EXPECT_TRUE(first.isFocused());
}

TEST_F(InputFieldTest, SelectsByDragging)
{
    InputFieldEx& field = MakeField("Text: WWWWWWWW");
    Press({305, 800});
    Move({400, 800});
    Move({599, 800});
    Release({599, 800});
    EXPECT_EQ(field.selectionAnchorPosition(), 0u);
    EXPECT_EQ(field.caretPosition(), 8u);
    Type("x");
    EXPECT_EQ(field.text(), "x");
}

TEST_F(InputFieldTest, LetsAListScroll)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { anchor: stretch }
    ScrollView: { Content: Items }
    children: [{ name: Items, Rect: { anchor: stretch top, size: [0, 3200] } }]
)");
    InputFieldEx& field = MakeField("Text: WWWWWWWW");
    field.Object().Parent(canvas.Find("List/Items"), true);
    Frame();
    Press({400, 800});
    Move({400, 900});
    Move({400, 1000});
    Release({400, 1000});
    EXPECT_FALSE(field.isFocused());
    EXPECT_LT(canvas.Find("List")->Get<ScrollView>()->Position().y, 1);
}

TEST_F(InputFieldTest, KeepsTheCaretVisible)
{
    InputFieldEx& field = MakeField("Text: \"\"");
    const Label& label = *field.Object().Child(1).Get<Label>();
    const auto caret = [&] { return label.Block().CaretAt(field.caretPosition()).Min.x + label.Scroll().x; };
    field.ActivateInputField();
    Type("A long text that has no room in such a narrow field");
    EXPECT_NEAR(caret(), 300, 1);
    Key(KeyInput::Key::Home);
    EXPECT_NEAR(caret(), 0, 1);

    field.DeactivateInputField();
    field.text("Vega");
    field.Transform().SizeDelta({0, 60}); // As in a window that opens.
    Frame();
    field.ActivateInputField();
    field.Transform().SizeDelta({300, 60});
    Frame();
    Frame();
    EXPECT_EQ(label.Scroll().x, 0);
}

TEST_F(InputFieldTest, ShowsDotsForAPasswordAndTheHintWhileEmpty)
{
    InputFieldEx& field = MakeField("Text: \"\", Content: Password");
    const SceneObject& hint = field.Object().Child(0);
    EXPECT_TRUE(hint.Active());
    field.text("pä<b>");
    EXPECT_FALSE(hint.Active());
    EXPECT_EQ(field.Object().Child(1).Get<Label>()->Text(), "•••••");
    field.ActivateInputField();
    field.SelectAll();
    Key(KeyInput::Key::Copy);
    EXPECT_EQ(m_World.Get<Input>().ClipBoard(), "");
}

TEST_F(InputFieldTest, EachKindOfContentHasItsCharactersAndItsKeyboard)
{
    struct Case
    {
        const char *Fields, *Typed, *Shown;
        KeyboardType Keyboard;
        bool Secure;
    };
    const Input& input = m_World.Get<Input>();
    for (const Case& one : {Case{"Content: Decimal", "-1.5.x-2", "-1.52", KeyboardType::Numbers, false},
                            Case{"Content: Email", "a..b @c@d.ö", "a.b@cd.", KeyboardType::Email, false},
                            Case{"Content: Pin, Asterisk: x", "1a2", "xx", KeyboardType::NumberPad, true},
                            Case{"Keyboard: Url", "a/b", "a/b", KeyboardType::Url, false}})
    {
        SCOPED_TRACE(one.Fields);
        InputFieldEx& field = MakeField(one.Fields);
        EXPECT_FALSE(input.Keyboard);
        field.Transform().AnchoredPosition({0, 400});
        field.ActivateInputField();
        Type(one.Typed);
        EXPECT_EQ(field.Object().Child(1).Get<Label>()->Text(), one.Shown);
        Frame();
        ASSERT_TRUE(input.Keyboard);
        EXPECT_EQ(input.Keyboard->Type, one.Keyboard);
        EXPECT_EQ(input.Keyboard->Secure, one.Secure);
        EXPECT_EQ(input.Keyboard->Field, (Rect{{150, 185}, {150, 30}}));
        Destroy(field.Object().Parent());
        Frame();
    }
}

TEST_F(InputFieldTest, WhatIsBeingComposedShowsButIsNoTextYet)
{
    InputFieldEx& field = MakeField("Text: ab");
    const Label& label = *field.Object().Child(1).Get<Label>();
    field.ActivateInputField();
    field.Select(1, 1);
    Key(KeyInput::Key::Compose, "ni");
    EXPECT_EQ(label.Text(), "anib");
    EXPECT_EQ(field.text(), "ab");
    Type("ñ");
    EXPECT_EQ(label.Text(), "añb");
    Key(KeyInput::Key::Compose, "x");
    field.DeactivateInputField();
    EXPECT_EQ(label.Text(), "añb");
}

TEST_F(InputFieldTest, AValidatorReplacesTheCheckOfTheContent)
{
    InputFieldEx& field = MakeField("Content: Integer");
    field.onValidateInput = [](std::u32string_view, std::size_t at, char32_t typed) -> char32_t {
        return typed == U'x' ? 0 : at == 0 ? typed - 32 : typed;
    };
    field.ActivateInputField();
    Type("xaxb");
    field.MoveTextStart(true);
    Key(KeyInput::Key::Copy);
    EXPECT_EQ(m_World.Get<Input>().ClipBoard(), "Ab");
    field.MoveTextEnd(false);
    Type("c");
    EXPECT_EQ(field.text(), "Abc");
}

TEST_F(InputFieldTest, AHandlerChangesWhatIsShownButNotTheText)
{
    struct Lowering final : Component, IInputFieldHandler
    {
        std::string OnUpdateLabel(const std::string& text) override { return Strings::ToLower(text); }
    };
    InputFieldEx& field = MakeField("Content: Any");
    field.Object().Add<Lowering>();
    field.text("ABC");
    EXPECT_EQ(field.Object().Child(1).Get<Label>()->Text(), "abc");
    EXPECT_EQ(field.text(), "ABC");
}

} // namespace
