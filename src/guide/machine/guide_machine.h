// Runs the guide of a scene: first its entry, then each task that this has posted as soon as it is due.
//
//   GuideMachine: { EntryPoint: lobby } # content/guides/lobby.yaml
//
// The guides in `Progress` begin all at once with the scene, before its controls read the flags.
#pragma once

#include "guide/machine/guide_task.h"
#include "kit/coroutines.h"
#include "ui/scene_guide.h"

#include <functional>
#include <list>

namespace Guides {

class UIGuideWindow;

class UIGuideMachine final : public UIGuide
{
public:
    static void Describe(auto& type)
    {
        type.Field("EntryPoint", &UIGuideMachine::m_EntryPoint);
        type.Field("Progress", &UIGuideMachine::m_Progress);
    }

    static inline Ref<UIGuideMachine> Instance; // The current scene's.

    void Run() override; // Does nothing while it is running.
    void RunInternal(const GuideStatement& statement);
    void Stop() override;
    void PostScheduler(std::unique_ptr<GuideScheduler> scheduler); // Null is ignored.

    bool IsRunning() const { return m_IsRunning; } // It may be waiting for a task to be due.
    bool IsProcessingTask() const override { return m_IsProcessingTask; }
    bool BlocksScreen() const override;
    const GuideScheduler* currentScheduler() const { return m_CurrentScheduler; } // Whose task is running; or null.

    // For steps that wait for what the game brings, not the player. Should it stay away while the screen is blocked,
    // the guide ends with a warning, and the lobby's begins anew where the player stands.
    static Routine WaitFor(std::string what, std::function<bool()> isThere);

    // For steps that change the game for a while. What they haven't put back themselves is put back when the guide ends
    // or is stopped. Of several changes to one thing, the first knows its original state.
    void Changed(std::string thing, std::function<void()> putBack) { Changed({std::move(thing), std::move(putBack)}); }
    void PutBack(std::string_view thing);
    // For steps that take something from the player, or give it back. It may stay away when the guide ends, but not
    // when the guide is stopped midway.
    void Allow(const std::string& thing, bool allow, std::function<void(bool)> set);

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    struct Change
    {
        std::string Thing;
        std::function<void()> PutBack;
        bool MayStay = false;
    };
    void Changed(Change change);

    Routine DoGuide(Routine entry);
    Routine RunTask(const GuideTask& task);
    Routine BeginAnew();
    Routine WatchReach();
    bool IsWaitingInVain() const;
    void ShowWindow(bool show);
    void Finish(); // Leaves nothing behind.

    Asset<Guide> m_EntryPoint;
    std::vector<Asset<Guide>> m_Progress;
    Ref<UIGuideWindow> m_GuideWindow; // Loaded for the first run.
    std::list<std::unique_ptr<GuideScheduler>> m_Schedules;
    const GuideScheduler* m_CurrentScheduler = nullptr;
    bool m_IsRunning = false;
    bool m_IsProcessingTask = false;
    bool m_IsStuck = false;
    bool m_HasBegunAnew = false; // In this lobby: a lesson that fails again must not hold the player up for ever.
    std::vector<Change> m_Changes;
    KSObjectCoroutine m_Guide{*this};
};

} // namespace Guides
