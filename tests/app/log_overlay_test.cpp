/*
 * Checks that the log overlay collects entries only while active, and starts afresh when there are
 * too many.
 */
#include "app/log_overlay.h"

#include "tests/engine/ui/canvas_fixture.h"
#include "tests/expected_errors.h"

TEST_F(UITest, TheLogOverlayShowsWhatIsLoggedWhileItIsOn)
{
    ExpectError("two");
    SceneObject& overlay = Make("LogOverlay: { Text: Lines }\nchildren: [{ name: Lines, Label: {} }]");
    const Label& text = *overlay.Find("Lines")->Get<Label>();
    Log::Warning("one");
    Log::Error("two");
    Frame();
    EXPECT_EQ(text.Text(), "[Warning] : one\n [Error] : two");

    overlay.Active(false);
    Log::Info("unheard");
    overlay.Active(true);
    // With "one" and "two" these make 51 entries, and the last clears those before it.
    for (int i = 3; i <= 51; ++i)
        Log::Info(std::to_string(i));
    Frame();
    EXPECT_EQ(text.Text(), "\n [Log] : 51");
}
