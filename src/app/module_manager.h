// The root of the application. It shows the splash, loads the built-in content, and switches modules behind the loading
// screen.
//
//   WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
#pragma once

#include "app/build_settings.h"
#include "app/module.h"
#include "app/module_panel.h"
#include "app/training_data.h"
#include "kit/coroutines.h"
#include "kit/iks_singleton.h"

class WLModuleManager final : public IKSSingleton<WLModuleManager>
{
public:
    enum Modules
    {
        INITIAL,
        LOBBY,
        BATTLE,
        CAPTURE
    };

    static WLSettings& Settings() { return Instance->m_Settings; }
    static Ref<UILoading> Loading(); // Null before the built-in content was loaded.

    // Aborts a running load and starts this one.
    void LoadModule(Modules module);
    void LoadModule(std::string name);
    void DiscardLoad();

    // Unloads everything, the content included, and starts over with INITIAL. Nothing else can be loaded meanwhile.
    void Restart();

    // Raised on a restart with other tables or another player: state that outlives modules must be reset.
    Event<> OnRestart;

    const Ref<WLModule>& current() const { return m_Current; }
    bool isLoading() const { return m_LoadState.isInvoking() || m_IsRestarting; }
    bool IsIn(Modules module) const; // Whether the module is fully loaded and visible.

    // Runs the action once the running load is over, or immediately when there is none. It is dropped with an aborted
    // load.
    void InvokeOnLoaded(std::function<void()> action);

    // A module sets this while it loads, to hide the loading screen by itself later.
    void SkipAutoCloseLoading(bool skip) { m_SkipAutoCloseLoading = skip; }

    // The tutorial. An exercise is played from the lobby and doesn't change the saved progress.
    const TrainingData& Training() const { return m_TrainingSettings; }
    bool IsExerciseTraining() const { return m_IsExerciseTraining; }
    const TrainingData& SavedTraining() const { return m_TrainingSavePoint; }
    void SavedTraining(TrainingData training);
    void LoadTraining(TrainingData training, bool exercise);
    void LoadSavedTraining() { LoadTraining(m_TrainingSavePoint, false); }
    void LoadModuleOrTraining(Modules module); // Whichever comes next for a player who may be in the tutorial.

    void PlaySFX(Asset<Sound> clip);

    // The reminders for a player who is away.
    bool enableNotification() const;
    void enableNotification(bool enable);

    void LoadDataSheet();
    void PlayerID(std::string_view text); // A line of the loading screen.
    void ResetTargetFrameRate();          // From the player's settings.
    int TargetFrameRate() const { return m_TargetFrameRate; }
    bool IsInFront() const { return m_IsInFront; } // False while the player is in another window.

    void OnFirstFrame() override;

private:
    void Init() override;

    void ShowSplash();
    Routine CoStart();
    void InitDefault();
    Routine CoLoadModule(std::string name);
    Routine DoUnload();
    Routine DoLoad(std::string name);
    Routine CoRestart();

    WLSettings m_Settings;
    Ref<UIModulePanel> m_Panel;
    Ref<WLModule> m_Current;
    std::string m_CurrentName;
    Ref<SceneObject> m_Splash;
    KSObjectCoroutine m_LoadState{*this};
    KSObjectCoroutine m_StartState{*this}; // The splash, and a restart.
    bool m_IsRestarting = false;
    std::vector<std::function<void()>> m_OnLoadedInvokes;
    bool m_SkipAutoCloseLoading = false;
    TrainingData m_TrainingSettings, m_TrainingSavePoint; // The active setting, and the one to resume with.
    bool m_IsExerciseTraining = false;
    int m_TargetFrameRate = 30;
    bool m_IsInFront = true;
};
