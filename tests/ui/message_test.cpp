/*
 * Checks the message box that questions, notes, wait notices, hints and download progress share. A
 * question is a coroutine: Ask starts it as a task, Take stores its result, and the test reads
 * that optional once a Frame has let the routine resume. A dialog that has just appeared ignores
 * taps, so the tests let 0.4 seconds pass before they answer. Taps go to fixed places: x = 350
 * hits the first button and x = 550 the second.
 */
#include "tests/ui/windows_test.h"

namespace {

using Answer = UIMessage::ButtonClicked;

// Stores a question's answer; empty while it is pending.
Routine Take(RoutineOf<Answer> question, std::optional<Answer>& answer) { answer = co_await std::move(question); }

Routine ShowNotice(double seconds)
{
    // Lives in the coroutine's frame, so the notice ends when the time is up or when the task is
    // stopped, whichever comes first.
    const WaitNotice notice("Waiting for the others");
    co_await RealSeconds(seconds);
}

class MessageTest : public WindowsTest
{
protected:
    // Take writes through a reference whenever the question ends. m_Answers therefore shares the
    // ownership, which keeps the target alive even if a test drops the returned pointer.
    std::shared_ptr<std::optional<Answer>> Ask(RoutineOf<Answer> question)
    {
        const auto answer = std::make_shared<std::optional<Answer>>();
        m_World.Tasks().Start(std::make_shared<RoutineTask>(Take(std::move(question), *answer)));
        m_Answers.push_back(answer);
        return answer;
    }
    std::string Text() const { return m_Screen.Find("Message/Dialog/Frame/Text")->Get<Label>()->Text(); }
    bool Seen(const std::string& path) const { return m_Screen.Find("Message/" + path)->ActiveInTree(); }

    static constexpr Vec2 First{700, 800}, Second{900, 800};
    std::vector<std::shared_ptr<std::optional<Answer>>> m_Answers;
};

} // namespace

TEST_F(MessageTest, AQuestionWaitsForAButton)
{
    const auto answer = Ask(m_Message.WaitClick2("Buy it?", "Yes", "No", false));
    EXPECT_TRUE(m_Message.isShown());
    EXPECT_EQ(Text(), "Buy it?");
    Frames(0.4);
    EXPECT_FALSE(answer->has_value());
    Tap({550, 800});
    Frame();
    EXPECT_EQ(*answer, UIMessage::BUTTON_2);
    Frames(0.4);
    EXPECT_FALSE(Seen("Dialog"));
}

TEST_F(MessageTest, OnlyAButtonIsAnAnswer)
{
    const auto replaced = Ask(m_Message.WaitClick2("Buy it?", "Yes", "No", false));
    // The last argument tells whether a question waits its turn. This one does; the next does not,
    // so it pushes out the question on display, which ends with NONE, and this one appears after
    // it.
    const auto patient = Ask(m_Message.WaitClick2("Sell it?", "Yes", "No", true));
    const auto other = Ask(m_Message.WaitClick("Connection lost", "Retry", false));
    Frame();
    EXPECT_EQ(*replaced, UIMessage::NONE);
    EXPECT_EQ(Text(), "Connection lost");
    Frames(0.4);
    Tap({350, 800});
    Frame();
    EXPECT_EQ(*other, UIMessage::BUTTON_1);
    EXPECT_EQ(*replaced, UIMessage::NONE);
    EXPECT_EQ(Text(), "Sell it?");
    EXPECT_FALSE(patient->has_value());

    // Hiding the box must still resume whoever waits for the answer, here with NONE.
    m_Message.Hide();
    Frame();
    EXPECT_EQ(*patient, UIMessage::NONE);
}

TEST_F(MessageTest, AQuestionEndsWithTheTaskThatAsksIt)
{
    for (const char* const no : {"No", ""}) { // A note stays until it has been read.
        KSObjectCoroutine task{m_Message};
        std::optional<Answer> answer;
        KESTOVA::Coroutines::CoroutineManager::Start(task,
                                                     Take(m_Message.WaitClick2("Buy it?", "Yes", no, false), answer));
        Frame();
        EXPECT_TRUE(m_Message.isShown());
        // The routine refers to the local answer, which is destroyed before the task, so the task
        // has to end here, while the answer still exists.
        task.Reset();
        EXPECT_EQ(m_Message.isShown(), std::string_view(no).empty());
    }
}

TEST_F(MessageTest, ADoubleClickAnswersOneQuestion)
{
    const auto first = Ask(m_Message.WaitClick2("Begin anew?", "No", "Yes", false));
    const auto second = Ask(m_Message.WaitClick2("Are you sure?", "No", "Yes", true));
    Frames(0.4);
    Tap({550, 800});
    Frame();
    EXPECT_EQ(*first, Answer::BUTTON_2);
    EXPECT_EQ(Text(), "Are you sure?");
    // The second question took the place of the first within a frame, so this tap falls on a
    // dialog that is too new to accept it.
    Tap({550, 800});
    Frame();
    EXPECT_FALSE(second->has_value()) << "Nobody has read it.";
    Frames(0.4);
    Tap({550, 800});
    Frame();
    EXPECT_EQ(*second, Answer::BUTTON_2);
}

TEST_F(MessageTest, ANoteOnlyHidesItself)
{
    m_World.Tasks().Start(std::make_shared<RoutineTask>(m_Message.Show("Match found", 1.0f, false)));
    // The question replaces the note. The note's 1 second runs out during the 1.5 below and must
    // not close what has taken its place.
    const auto answer = Ask(m_Message.WaitClick("Accept?", "Yes", false));
    Frames(1.5);
    EXPECT_TRUE(m_Message.isShown());
    EXPECT_FALSE(answer->has_value());
}

TEST_F(MessageTest, OnlyAWaitNoticeHasNoButton)
{
    m_Message.Show("The purchase did not work");
    EXPECT_TRUE(Seen("Dialog/Frame/First"));

    const auto wait = std::make_shared<RoutineTask>(ShowNotice(1));
    m_World.Tasks().Start(wait);
    EXPECT_FALSE(Seen("Dialog/Frame/First"));
    Frames(0.5);
    EXPECT_TRUE(m_Message.isShown());
    // Stopped after 0.5 of its 1 second: destroying the routine destroys the notice, and that
    // hides the box.
    wait->Stop();
    Frame();
    EXPECT_FALSE(m_Message.isShown());

    m_World.Tasks().Start(std::make_shared<RoutineTask>(ShowNotice(0.5)));
    // This message takes over from the notice, whose end after 0.5 seconds must then leave the box
    // open.
    m_Message.Show("Connection lost", "Retry");
    Frames(1);
    EXPECT_TRUE(m_Message.isShown());
    EXPECT_TRUE(Seen("Dialog/Frame/First"));
}

TEST_F(MessageTest, ADelayedNoticeComesOnlyIfNothingElseHappens)
{
    std::optional<WaitNotice> notice(std::in_place, "Waiting for the others", 1.0f);
    Frames(0.9);
    EXPECT_FALSE(m_Message.isShown());
    Frames(0.2);
    EXPECT_TRUE(m_Message.isShown());
    notice.reset();
    EXPECT_FALSE(m_Message.isShown());

    const auto first = Ask(m_Message.WaitClick("Buy it?", "Yes", false));
    // The question is answered after about half of the notice's delay, and that cancels it
    // although the object lives on: at 1.5 seconds nothing is shown.
    notice.emplace("Waiting for the others", 1.0f);
    Frames(0.5);
    Tap({350, 800});
    Frame();
    EXPECT_EQ(*first, UIMessage::BUTTON_1);
    Frames(1);
    EXPECT_FALSE(m_Message.isShown());
}

TEST_F(MessageTest, TheBoxMayBeDestroyedDuringAWait)
{
    const auto shown = Ask(m_Message.WaitClick("Buy it?", "Yes", false));
    const auto patient = Ask(m_Message.WaitClick("Sell it?", "Yes", true));
    // Both the question on display and the one in the queue must end, or their routines would wait
    // for ever.
    Destroy(&m_Message);
    Frames(0.1);
    EXPECT_EQ(*shown, UIMessage::NONE);
    EXPECT_EQ(*patient, UIMessage::NONE);
}

TEST_F(MessageTest, AButtonMayComeLater)
{
    Ask(m_Message.WaitClick("Login failed", "Retry", 2, false));
    Frames(1.9);
    EXPECT_FALSE(Seen("Dialog/Frame/First"));
    Frames(0.2);
    EXPECT_TRUE(Seen("Dialog/Frame/First"));
    EXPECT_FALSE(Seen("Dialog/Frame/Second"));
}

TEST_F(MessageTest, AHintHidesItself)
{
    // With game time stopped, the hint must run on real time, or it would neither move nor go.
    Time::Scale(0);
    m_Message.PopHint("Not enough crystals", 2);
    const Group& hint = *m_Screen.Find("Message/Hint")->Get<Group>();
    EXPECT_TRUE(Seen("Hint"));
    EXPECT_FLOAT_EQ(hint.Transform().AnchoredPosition().y, 430);
    Frames(1);
    EXPECT_FLOAT_EQ(hint.Alpha(), 1);
    EXPECT_FLOAT_EQ(hint.Transform().AnchoredPosition().y, 400);
    m_Message.PopHint("Still not enough", 2); // Its timer restarts.
    // 2.9 seconds after the first hint, whose own 2 seconds would have ended by now.
    Frames(1.9);
    EXPECT_TRUE(Seen("Hint"));
    Frames(0.2);
    EXPECT_FALSE(Seen("Hint"));
}

TEST_F(MessageTest, DownloadsShowTheirProgress)
{
    const Label& text = *m_Screen.Find("Message/Progress/ProgressText")->Get<Label>();
    m_Message.displayProgressive(true);
    m_Message.fillAmountAndShowPullSize(0.5f, 10 << 20);
    EXPECT_EQ(text.Text(), "50% 5MB/10MB");
    // 5 << 30 bytes are 5120 MB, too many for 32 bits, hence the cast before the shift. A size of
    // 0 and a share above 1 must work too; the latter shows as 100%.
    m_Message.fillAmountAndShowPullSize(0.25f, std::int64_t{5} << 30);
    EXPECT_EQ(text.Text(), "25% 1280MB/5120MB");
    m_Message.fillAmountAndShowPullSize(0.5f, 0);
    EXPECT_EQ(text.Text(), "50% 0MB/0MB");
    m_Message.fillAmount(1.2f);
    EXPECT_EQ(text.Text(), "100%");
}
