// Executions that open windows and wait for them.
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/machine/text_id.h"
#include "guide/steps/find_window.h"
#include "guide/window/guide_window.h"
#include "guide/window/notice_window.h"
#include "guide/window/sprite_browse.h"

namespace Guides {

namespace {

enum class WindowStep
{
    WaitOpened,
    WaitClosed,
    MakeTop,
    WaitActive
};
EnumNames Names(WindowStep) { return {"WaitOpened", "WaitClosed", "MakeTop", "WaitActive"}; }

// Keeps the function as its own parameter, so the reference captured below stays valid for as long
// as the routine waits.
Routine Poll(std::function<bool()> isDone)
{
    co_await Until([&isDone] { return isDone(); });
}

// Waits while the player uses a window that the guide has opened.
Routine UseWindow(std::function<bool()> isDone)
{
    Routine waiting = Poll(std::move(isDone));
    co_await UIGuideWindow::StepAside(std::move(waiting));
}

// Opens the window first, unless DoNotAutoShow is set. The text explains the window's frame until the delay is over.
GUIDE_EXECUTION(GuideExecutionWindowOperation,
                ("WindowName", "Source", "Operation", "TipStringID", "Delay", "DoNotAutoShow"),
                [](std::string name, WindowSource source, WindowStep operation, TextID tip, float delay,
                   bool doNotAutoShow) -> Routine {
                    const Ref<UIGenericWindow> window = co_await FindWindow(std::move(name), source);
                    if (!window)
                        co_return;
                    // A window that is already shown is not shown a second time.
                    if (!window->isShown() && !doNotAutoShow)
                        window->Show();
                    // A window that has been destroyed counts as shown, since waiting for it would
                    // otherwise never end.
                    std::function<bool()> isShown = [=] { return !window || window->isShown(); };
                    // The player may already have closed it again.
                    std::function<bool()> isOpen = [=, wasShown = false]() mutable {
                        // Remembers that the window was seen, across calls. If it appears with an
                        // animation and is closed before the next check, the calls give false
                        // while it animates and then true, although it is no longer shown.
                        wasShown = wasShown || isShown();
                        return wasShown && !(window && window->isAnimating());
                    };
                    // The first three cases wait: for the window to be shown, for its animation to
                    // be over as well, or for the player to be done with it. MakeTop waits for
                    // nothing and closes the window only to show it anew.
                    switch (operation) {
                    case WindowStep::WaitActive:
                        co_await UIGuideMachine::WaitFor(window->Object().Name(), std::move(isShown));
                        break;
                    case WindowStep::WaitOpened:
                        co_await UIGuideMachine::WaitFor(window->Object().Name(), std::move(isOpen));
                        break;
                    case WindowStep::WaitClosed:
                        co_await UseWindow([=] { return !window || !window->isDisplayed(); });
                        break;
                    case WindowStep::MakeTop:
                        window->Close();
                        window->Show();
                    }
                    UIGuideWindow& guide = *UIGuideWindow::Instance;
                    // The window may have gone during the wait, so it is tested again. Without a
                    // child named "Window" there is no tip, but the delay still runs.
                    if (const SceneObject* const frame = window ? window->Object().Find("Window") : nullptr;
                        frame && tip)
                        guide.ShowTip(guide.GetTipPreferredWorldPosition(*frame), tip);
                    if (delay > 0)
                        co_await Seconds(delay);
                    // Hidden only after the delay, which is therefore the time the player has for
                    // reading.
                    if (tip)
                        guide.HideTip();
                });

// Loads a window and casts it to the wanted type. The result is null both if no window was found
// and if it is of another type, so callers need only one test.
template <class Window> RoutineOf<Ref<Window>> LoadWindow(std::string name)
{
    const Ref<UIGenericWindow> window = co_await FindWindow(std::move(name), WindowSource::Load);
    co_return Ref<Window>(dynamic_cast<Window*>(window.Get()));
}

GUIDE_EXECUTION(GuideExecutionNotice, ("ContentAsset", "WindowAsset", "EnableNotShownToday"),
                [](Asset<Template> content, std::string name, bool enableNotShownToday) -> Routine {
                    // An empty name stands for the usual notice window.
                    const std::string window = name.empty() ? "GUIDE_NOTICE_WINDOW" : name;
                    const auto notice = co_await LoadWindow<UIGuideNoticeWindow>(window);
                    if (!notice)
                        co_return;
                    notice->Show(content, enableNotShownToday);
                    // Ends when the notice is closed and also when it is destroyed, so the guide
                    // cannot hang on a window that is gone.
                    co_await UseWindow([=] { return !notice || !notice->isDisplayed(); });
                });

// The player's other windows, which would cover what comes next.
GUIDE_STATEMENT(GuideStatementCloseWindows, (), UIWindowManager::PopAllWindows);

enum class BrowseType
{
    Click,
    Slide
};
EnumNames Names(BrowseType) { return {"Click", "Slide"}; }

// Shows a series of pages in one of two windows and waits until the player has gone through them
// or the window is closed. Browse chooses the window, and both kinds share the setup except for
// the pace.
struct GuideExecutionSpriteBrowse : GuideExecution
{
    static void Describe(auto& type)
    {
        using This = GuideExecutionSpriteBrowse;
        type.Field("SpriteList", &This::SpriteList);
        type.Field("GameobjectList", &This::GameobjectList);
        type.Field("Browse", &This::Browse);
        type.Field("AutoNextPagePeriod", &This::AutoNextPagePeriod);
        type.Field("AudioChangePage", &This::AudioChangePage);
        type.Field("ClickProhibition", &This::ClickProhibition);
        type.Field("AutoFinish", &This::AutoFinish);
        type.Field("SkipFadeIn", &This::SkipFadeIn);
        type.Field("SkipFadeOut", &This::SkipFadeOut);
    }

    Routine OnStart() const override
    {
        const bool byTaps = Browse == BrowseType::Click;
        const std::string name = byTaps ? "SPRITE_BROWSE_CLICK_WINDOW" : "SPRITE_BROWSE_SLIDE_WINDOW";
        const auto window = co_await LoadWindow<UISpriteBrowseWindow>(name);
        if (!window)
            co_return;
        // The window gets its settings before ShowSprites, so that they hold from the first page
        // on.
        window->SkipFadeIn = SkipFadeIn;
        window->SkipFadeOut = SkipFadeOut;
        window->SetAudioChangePage(AudioChangePage);
        // Only the click window has a pace. For the slide window AutoNextPagePeriod,
        // ClickProhibition and AutoFinish have no effect.
        if (auto* const clicked = dynamic_cast<UISpriteBrowseClickWindow*>(window.Get()))
            clicked->SetPace(AutoNextPagePeriod, ClickProhibition, AutoFinish);
        // Each page has either a picture or an object, and the other place stays empty. Two
        // pictures and one object give three pages, with the object last.
        std::vector<BrowsePage> pages;
        for (const Asset<Picture>& sprite : SpriteList)
            pages.push_back({sprite, nullptr});
        for (const Asset<Template>& object : GameobjectList)
            pages.push_back({nullptr, object});
        window->ShowSprites(pages);
        // Being done, being closed and being destroyed all end the wait, so leaving early does not
        // hold up the guide.
        co_await UseWindow([=] { return !window || window->IsBrowseDone() || !window->isDisplayed(); });
    }

    std::vector<Asset<Picture>> SpriteList; // The pages: these, then those of the next list.
    std::vector<Asset<Template>> GameobjectList;
    BrowseType Browse = BrowseType::Click;
    float AutoNextPagePeriod = 0;
    Asset<Sound> AudioChangePage;
    bool ClickProhibition = false, AutoFinish = false, SkipFadeIn = false, SkipFadeOut = false;
};
GUIDE_CLASS(GuideExecutionSpriteBrowse);

} // namespace

} // namespace Guides
