// Statements that decide what runs next, and when.
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/machine/text_id.h"
#include "guide/steps/find_window.h"
#include "guide/steps/together.h"
#include "guide/window/guide_window.h"
#include "kit/guide_helper.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

namespace Guides {

namespace {

using StatementPart = GuidePart<GuideStatement>;

Routine WaitForFade(Ref<UIGenericWindow> window)
{
    // A window that is destroyed while it fades ends the wait.
    co_await Until([=] { return !window || !window->isAnimating(); });
}

// One after the other. A list in a guide is a block.
class GuideStatementBlock : public GuideStatement
{
public:
    static void Describe(auto& type)
    {
        type.Field("Statements", &GuideStatementBlock::m_Statements);
        type.Field("OverwriteRaycast", &GuideStatementBlock::m_OverwriteRaycast);
    }

    Routine Execute() const override
    {
        const Ref<UIGuideWindow> window = UIGuideWindow::Instance;
        // A block takes charge of the window if it is the one to open it. In a nested block the
        // window is shown already, so the inner block leaves it open and the outer one closes it
        // at its end.
        const bool blocks = m_OverwriteRaycast && window && !window->isShown();
        if (blocks) {
            window->Show();
            // The first statement starts after the fade, when the window is fully there.
            co_await WaitForFade(window);
        }
        for (const StatementPart& statement : m_Statements)
            co_await RunStatement(statement);
        // Tested again because the window may have been destroyed while the statements ran.
        if (blocks && window) {
            window->Close();
            co_await WaitForFade(window);
        }
    }

private:
    std::vector<StatementPart> m_Statements;
    bool m_OverwriteRaycast = false; // The player can only touch what the guide shows.
};
GUIDE_CLASS(GuideStatementBlock);

class GuideStatementIf : public GuideStatement
{
public:
    static void Describe(auto& type)
    {
        type.Field("Trigger", &GuideStatementIf::m_Trigger);
        type.Field("TrueState", &GuideStatementIf::m_TrueState);
        type.Field("FalseState", &GuideStatementIf::m_FalseState);
    }

    Routine Execute() const override
    {
        // The trigger is tested once, when the statement starts; later changes don't switch the
        // branch. Without a trigger the FalseState is chosen.
        const StatementPart& chosen = m_Trigger && m_Trigger->TestTriggered() ? m_TrueState : m_FalseState;
        // Hands on the chosen branch's own routine. An unset branch gives an empty one, which
        // means there is nothing to do.
        return chosen ? chosen->GetExecution() : Routine();
    }

private:
    GuidePart<GuideTrigger> m_Trigger;
    StatementPart m_TrueState, m_FalseState;
};
GUIDE_CLASS(GuideStatementIf);

GUIDE_STATEMENT(GuideStatementUserBranch, ("StringID", "Picture", "TrueState", "FalseState"),
                [](TextID text, Asset<Picture> picture, StatementPart yes, StatementPart no) -> Routine {
                    const std::string question = WLLocalization::Get(text);
                    const std::string first = WLLocalization::Get(1091080), second = WLLocalization::Get(1091090);
                    const auto answer =
                        co_await UIMessage::Instance->WaitClick2(question, first, second, picture, false);
                    // Any answer other than the first button counts as no.
                    const StatementPart& chosen = answer == UIMessage::BUTTON_1 ? yes : no;
                    // An empty routine is skipped, not awaited.
                    if (Routine steps = chosen ? chosen->GetExecution() : Routine())
                        co_await std::move(steps);
                });

GUIDE_STATEMENT(GuideStatementWaitTrigger, ("Trigger", "TriggerWhenNot", "OutState"),
                [](GuidePart<GuideTrigger> trigger, bool whenNot, StatementPart then) -> Routine {
                    // Without a trigger the wait is over at once, whatever TriggerWhenNot says.
                    // With it set, a trigger that tests false gives false != true, so the wait
                    // ends when the trigger no longer holds.
                    std::function<bool()> isDue = [=] { return !trigger || trigger->TestTriggered() != whenNot; };
                    co_await UIGuideMachine::WaitFor("what a trigger waits for", std::move(isDue));
                    if (Routine steps = then ? then->GetExecution() : Routine())
                        co_await std::move(steps);
                    // Comes after OutState has run, so the next statement starts in a later frame.
                    co_await NextFrame();
                });

GUIDE_STATEMENT(GuideStatementWaitSeconds, ("WaitSeconds", "UseRealTime"), [](float seconds, bool real) -> Routine {
    // Zero or less ends the statement at once, without passing a frame.
    if (seconds > 0)
        co_await (real ? RealSeconds(seconds) : Seconds(seconds));
});

GUIDE_STATEMENT(GuideStatementWaitGameObject, ("Finder"), [](ObjectFinder finder) -> Routine {
    co_await WaitForObject(std::move(finder));
    co_await NextFrame();
});

// The guide's own window isn't one of the stack. A gap of a few frames between two windows doesn't count.
GUIDE_STATEMENT(GuideStatementWaitAllWindowClosed, ("OutState"), [](StatementPart then) -> Routine {
    // The count starts at the limit, so if nothing is open at the first look it becomes 3 and the
    // loop ends without a frame's wait. Once a window was seen it restarts at 0 and needs three
    // closed looks in a row, so a gap of two frames is bridged.
    constexpr int WaitFrames = 2;
    Ref<UIGenericWindow> last;
    for (int closed = WaitFrames; closed <= WaitFrames; co_await NextFrame()) {
        // The last top window is remembered, as it may still be displayed after it has left the
        // stack.
        if (UIGenericWindow* const top = UIWindowManager::Instance->TopWindow())
            last = top;
        // An account upgrade window that is ready to be shown counts as open already, so the guide
        // doesn't slip in ahead of it.
        const bool isOpen = (last && last->isDisplayed()) || KSGuideHelper.IsReadyToShowAccountUpgradeWindow;
        closed = isOpen ? 0 : closed + 1;
        if (closed > WaitFrames)
            break;
    }
    co_await RunStatement(then);
});

// Whether the window is open decides.
GUIDE_STATEMENT(GuideStatementWindowShow, ("WindowName", "Source", "TrueState", "FalseState"),
                [](std::string name, WindowSource source, StatementPart open, StatementPart closed) -> Routine {
                    const Ref<UIGenericWindow> window = co_await FindWindow(std::move(name), source);
                    // The closed branch needs a window that exists but isn't displayed. If none is
                    // found, neither branch runs.
                    if (window)
                        co_await RunStatement(window->isDisplayed() ? open : closed);
                    co_await NextFrame();
                });

// Runs the guide of another file.
class GuideStatementExecute : public GuideStatement
{
public:
    static void Describe(auto& type) { type.Field("AssetName", &GuideStatementExecute::m_Guide); }
    // The other guide's entry runs as part of this one, so the next statement waits for its end. A
    // missing guide or entry gives an empty routine.
    Routine Execute() const override { return m_Guide && m_Guide->Entry ? m_Guide->Entry->GetExecution() : Routine(); }

private:
    Asset<Guide> m_Guide;
};
GUIDE_CLASS(GuideStatementExecute);

enum class LogType
{
    Default,
    Warning,
    Error
};
EnumNames Names(LogType) { return {"Default", "Warning", "Error"}; }

GUIDE_STATEMENT(GuideStatementLog, ("Log", "Type", "LogString"), [](bool log, LogType type, std::string text) {
    // Indexed by LogType, so the functions have to stand in the order of its enumerators.
    constexpr void (*write[])(std::string_view) = {Log::Info, Log::Warning, Log::Error};
    if (log)
        write[static_cast<int>(type)](text);
});

// The executions in a list, one after the other.
GUIDE_EXECUTION(GuideMultiExecutionSequential, ("Executions"),
                [](std::vector<GuidePart<GuideExecution>> executions) -> Routine {
                    // The next execution isn't started until the one before has ended; empty
                    // entries are skipped.
                    for (const auto& execution : executions)
                        if (execution)
                            co_await execution->OnStart();
                });

// All at once, until the last has ended.
GUIDE_EXECUTION(GuideMultiExecutionSimultaneously, ("Executions"),
                [](std::vector<GuidePart<GuideExecution>> executions) -> Routine {
                    std::vector<Routine> routines;
                    for (const auto& execution : executions)
                        if (execution)
                            routines.push_back(execution->OnStart());
                    // The routines are moved, so RunTogether() owns them. This function doesn't
                    // wait itself but returns the routine that does.
                    return RunTogether(std::move(routines));
                });

} // namespace

} // namespace Guides
