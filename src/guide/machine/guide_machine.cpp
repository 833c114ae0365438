#include "guide/machine/guide_machine.h"

#include "app/login_helpers.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "engine/core/guard.h"
#include "guide/machine/finders.h"
#include "guide/window/guide_window.h"
#include "lobby/lobby.h"
#include "map/map_access.h"
#include "map/town/town_page.h"
#include "map/view/zoom_in.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

#include <algorithm>

using KESTOVA::Coroutines::CoroutineManager;

namespace Guides {

REGISTER_COMPONENT(UIGuideMachine, "GuideMachine");

void UIGuideMachine::OnCreate()
{
    UIGuide::OnCreate();
    Instance = *this;
    if (!KSCaptureWorld::Instance) // They hold for one capture, also when it is left or never begun.
        CaptureGuide::Clear();
    for (const Asset<Guide>& progress : m_Progress)
        StartTask(RunStatement(progress->Entry));
    StartTask(WatchReach());
}

void UIGuideMachine::OnDestroy()
{
    Stop();
    if (Instance == this)
        Instance = nullptr;
}

void UIGuideMachine::Run()
{
    if (m_EntryPoint && m_EntryPoint->Entry && !m_Guide)
        RunInternal(*m_EntryPoint->Entry);
}

void UIGuideMachine::RunInternal(const GuideStatement& statement)
{
    Routine steps = statement.GetExecution();
    if (!steps)
        return;
    if (!m_GuideWindow)
        m_GuideWindow = UIWindowManager::LoadWindow<UIGuideWindow>(UIGuideWindow::Name);
    ShowWindow(true);
    m_IsRunning = true;
    CoroutineManager::Start(m_Guide, DoGuide(std::move(steps)));
}

// A step that failed has ended the whole guide.
void UIGuideMachine::OnUpdate()
{
    if (!m_IsRunning || (m_Guide && !m_IsStuck))
        return;
    Stop();
    if (UILobby::Instance && m_EntryPoint && !std::exchange(m_HasBegunAnew, true))
        CoroutineManager::Start(m_Guide, BeginAnew());
}

// As after a restart of the game: in the town, without windows.
Routine UIGuideMachine::BeginAnew()
{
    UIWindowManager::PopAllWindows();
    if (UITownPage::Instance)
        UILobby::Instance->GotoPage(*UITownPage::Instance);
    co_await Until([] { return KSMapsExt::IsMapInFront() && (!KSZoomIn::Instance || KSZoomIn::Instance->IsIdle()); });
    RunInternal(*m_EntryPoint->Entry);
}

bool UIGuideMachine::BlocksScreen() const { return m_IsProcessingTask && m_GuideWindow && m_GuideWindow->isShown(); }

// The player can do nothing, and sees no reason to wait.
bool UIGuideMachine::IsWaitingInVain() const
{
    const bool isLockedOut = BlocksScreen() || (m_IsProcessingTask && m_GuideWindow && m_GuideWindow->TakesTaps());
    return isLockedOut && !WLClientAssistant::IsLoginPending() && !WLModuleManager::Instance->isLoading() &&
           !UIMessage::Instance->isShown();
}

Routine UIGuideMachine::WaitFor(std::string what, std::function<bool()> isThere)
{
    // Each of the lobby's works takes its time, but one may wait for the player to close a window behind the guide.
    constexpr float Patience = 10, PatienceWithWork = 30;
    int lastWork = 0;
    for (float inVain = 0; !isThere(); co_await NextFrame()) {
        const int work = UILobby::Instance ? UILobby::Instance->CurrentWork() : 0;
        const bool goesOn = std::exchange(lastWork, work) != work;
        inVain = Instance->IsWaitingInVain() && !goesOn ? inVain + Time::UnscaledDelta() : 0;
        if (inVain < (work != 0 ? PatienceWithWork : Patience) || Instance->m_IsStuck)
            continue;
        Log::Warning(Format("Guide{0}{1}.", MissingObject, what));
        Instance->m_IsStuck = true;
        inVain = 0; // WatchReach() waits on, for the next guide.
    }
}

// Something may cover what the player is to tap, or move it off the screen.
Routine UIGuideMachine::WatchReach()
{
    const std::function<bool()> isInReach = [this] { return !m_GuideWindow || m_GuideWindow->IsInReach(); };
    for (;; co_await NextFrame())
        co_await WaitFor("a way to tap what it shows", isInReach);
}

void UIGuideMachine::Stop()
{
    m_Guide.Reset();
    m_Schedules.clear();
    Finish();
}

void UIGuideMachine::Finish()
{
    m_IsRunning = m_IsProcessingTask = m_IsStuck = false;
    m_CurrentScheduler = nullptr;
    while (!m_Changes.empty())
        Guard(*this, [this] { PutBack(std::string(m_Changes.back().Thing)); });
    if (m_GuideWindow)
        m_GuideWindow->Reset();
    ShowWindow(false);
}

void UIGuideMachine::PostScheduler(std::unique_ptr<GuideScheduler> scheduler)
{
    if (scheduler && !scheduler->IsExpired())
        m_Schedules.push_back(std::move(scheduler));
}

void UIGuideMachine::ShowWindow(bool show)
{
    if (!m_GuideWindow || m_GuideWindow->isShown() == show || !UIWindowManager::Instance) // The scene may be ending.
        return;
    if (show)
        m_GuideWindow->Show();
    else
        m_GuideWindow->Close();
}

Routine UIGuideMachine::DoGuide(Routine entry)
{
    while (m_GuideWindow->isAnimating())
        co_await NextFrame();
    m_IsProcessingTask = true;
    co_await std::move(entry);
    m_IsProcessingTask = false;

    while (!m_Schedules.empty()) {
        for (auto at = m_Schedules.begin(); at != m_Schedules.end();) {
            const auto next = std::next(at); // A task that is posted meanwhile waits for the next round.
            const GuideScheduler& scheduler = **at;
            if (scheduler.IsReady()) {
                m_CurrentScheduler = &scheduler;
                m_IsProcessingTask = true;
                co_await RunTask(scheduler.Owner);
                m_IsProcessingTask = false;
                m_CurrentScheduler = nullptr;
                m_Schedules.erase(at);
            } else if (scheduler.IsExpired()) {
                m_Schedules.erase(at);
            }
            at = next;
        }
        ShowWindow(false);
        co_await NextFrame();
    }
    std::erase_if(m_Changes, [](const Change& change) { return change.MayStay; });
    Finish();
}

Routine UIGuideMachine::RunTask(const GuideTask& task)
{
    if (Routine steps = task.OnReady()) {
        ShowWindow(task.BlockRaycast());
        while (m_GuideWindow->isAnimating())
            co_await NextFrame();
        co_await std::move(steps);
    }
    task.OnFinished();
    if (!m_GuideWindow->isShown() && !task.DoNotPopAllWindows())
        UIWindowManager::PopAllWindows();
}

void UIGuideMachine::Changed(Change change)
{
    if (std::ranges::find(m_Changes, change.Thing, &Change::Thing) == m_Changes.end())
        m_Changes.push_back(std::move(change));
}

void UIGuideMachine::Allow(const std::string& thing, bool allow, std::function<void(bool)> set)
{
    set(allow);
    if (allow)
        PutBack(thing);
    else
        Changed({thing, [set] { set(true); }, true});
}

void UIGuideMachine::PutBack(std::string_view thing)
{
    const auto change = std::ranges::find(m_Changes, thing, &Change::Thing);
    if (change == m_Changes.end())
        return;
    const std::function<void()> putBack = std::move(change->PutBack);
    m_Changes.erase(change);
    putBack();
}

} // namespace Guides
