// The BATTLE module: loads a battle, runs its loop and leads to its result. The view follows the simulation and changes
// it only by action words.
//
// It creates these templates of resource/battle under itself. Their components find everything through Instance, from
// their OnCreate() on:
//   the HUD of the BattleKindRules   at the load, before any unit is shown; hidden until the battle starts
//   BATTLE_OPENING                   when the teams arrive; it removes itself
//   BATTLE_RESULT                    after the victory camera; it ends with NotifyExit()
#pragma once

#include "app/module.h"
#include "battle/scene/battle_scene.h"
#include "battle/session/battle_assets.h"
#include "battle/session/battle_loop.h"
#include "battle/session/battle_session.h"
#include "engine/animation/animator.h"
#include "kit/coroutines.h"
#include "simulation/lockstep/battle_runner.h"

class ResultReport;

class WLBattle final : public WLModule
{
public:
    enum class State
    {
        WAIT_START,
        FINISH,
        NORMAL,
        DOUBLE, // These two phases of a countdown are never entered.
        EXTRA
    };

    static void Describe(auto& type)
    {
        type.Field("Screens", &WLBattle::m_Screens);
        type.Field("ResultAnimation", &WLBattle::m_ResultAnimation);
        type.Field("VictorySound", &WLBattle::m_VictorySound);
        type.Field("BlackScreen", &WLBattle::m_BlackScreen);
        type.Field("SpeedSteps", &WLBattle::m_SpeedupTimeScale);
        type.Method("BattleAuto", &WLBattle::BattleAuto);
        type.Method("BattleSpeedUp", &WLBattle::BattleSpeedUp);
        type.Method("NotifyQuit", &WLBattle::OnLeaveButton);
        type.Method("NotifyExit", &WLBattle::NotifyExit);
    }

    static inline Ref<WLBattle> Instance; // Null outside a battle.

    // Loads the module with this battle.
    static void Start(BattleSession session);
    // For a module over this one, which brings its own battle: before OnLoad().
    void Prepare(BattleSession session);

    // The battle's data. None of these may be called before IsLoaded().

    bool IsLoaded() const { return m_Loop.has_value(); }
    const BattleSession& Session() const { return m_Session; }
    const BattleKindRules& Rules() const { return m_Session.Rules(); }
    const BattleSimulation& Battle() const { return m_Runner->Battle(); }
    const KSLSManager& Turns() const { return m_Runner->Turns; }
    BattleScene& Scene() const { return *m_BattleScene; }
    BattleAssets& Assets() { return m_Assets; }

    State gameState() const { return m_GameState; }
    int MainGoal() const { return Battle().Goal(m_Session.MainSide()); }
    int RivalGoal() const { return Battle().Goal(m_Session.OppSide()); }
    bool HasWon() const { return !m_IsAbort && Battle().Winner() == m_Session.MainSide(); }
    bool IsDraw() const { return Battle().IsOver() && !Battle().Winner(); }
    bool IsAbort() const { return m_IsAbort; }     // The player has given up.
    bool IsSettled() const { return m_IsSettled; } // The server's result of the match is in WLBattleData.
    bool HasNetworkError() const;                  // A turn has been overdue for half a second.

    // The result of a battle that only this device has simulated, once it is decided.
    ResultReport& Report() const { return *m_Report; }

    // Each event of the simulation, after the scene has shown it. Those of fast-forwarded frames are dropped:
    // OnCaughtUp follows, and the scene has new unit views by then.
    Event<const BattleEvent&> OnEvent;
    Event<> OnCaughtUp;
    Event<State> OnStateChanged;

    // The viewing player's input. It does nothing unless TakesInput().

    bool TakesInput() const { return m_GameState == State::NORMAL && Rules().IsPlayed; }
    void Send(KSLSAction action);
    CardController& Controller() { return m_Runner->Controller(m_Session.MainID); } // Cards and emotes.
    // The player's unit that has the turn and waits for a skill; null on auto.
    const KSWardlineAI* UnitAwaitingCommand() const;

    bool IsAuto() const { return m_IsAuto; }
    void BattleAuto();

    int SpeedStep() const { return m_SpeedStep; } // 0 is the normal speed.
    int TimeScale() const { return m_SpeedupTimeScale[static_cast<std::size_t>(m_SpeedStep)]; }
    void BattleSpeedUp(); // The next step, where the kind of battle allows it.

    bool Pause() const { return m_Pause; }
    void Pause(bool pause) { m_Pause = pause && Rules().Turns != BattleKindRules::TurnSource::Server; }

    // The music and the alarm for the phases of a timed battle. No shipped kind of battle is timed.
    void OnDoubleGame();
    void OnExtraGame();

    // Shows the goals of a side as when it scores: a mark flies from there to the score. Side 0 is ours.
    void PlayCrownGet(Vec2 screenPosition, int side);

    // Leaving

    // Starts the exit flow of this kind of battle. The action runs if the player does leave.
    void NotifyQuit(std::function<void()> quitAction = nullptr);
    void Quit();       // Immediately, without a result.
    void NotifyExit(); // From the result to the lobby.

    Routine OnLoad() override;
    Routine OnUnload() override;
    void OnLoaded() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    // From the load to the first frame: battle_module_start.cpp.
    Routine CheckInPlayer();
    RoutineOf<bool> LoadBattle();
    void CreateRunner();
    Routine OnStart();
    Routine ShowBattleStart();
    Routine StartMatch();
    Routine OnError(std::string reason);

    // The frames and the end: battle_module_run.cpp.
    Routine RunBattle();
    void ShowFrame();
    bool IsLinkLost() const;
    Routine BattleFinish();
    void ReportResult();
    Routine ShowVictoryOrDefeatCamera();

    void ChangeState(State state);
    static Asset<Template> LoadScreen(std::string_view name);
    SceneObject* ShowScreen(std::string_view name);
    void ShowViewBlack() { m_BlackScreen->Play("FadeIn"); }
    void ApplySpeedStep(int step);
    void OnLeaveButton() { NotifyQuit(); }
    void OnBackKey();
    void OnAway();
    Routine OnQuit(std::function<void()> quitAction);

    static constexpr std::string_view ResultScreen = "BATTLE_RESULT";

    Ref<SceneObject> m_Screens;
    Ref<Animator> m_ResultAnimation;
    Asset<Sound> m_VictorySound;
    Ref<Animator> m_BlackScreen;
    std::vector<int> m_SpeedupTimeScale{1};

    BattleSession m_Session;
    BattleAssets m_Assets;
    std::unique_ptr<BattleTables> m_Tables;
    std::unique_ptr<BattleRunner> m_Runner;
    std::optional<BattleLoop> m_Loop;
    std::vector<BattleEvent> m_Events;
    Ref<BattleScene> m_BattleScene;
    Ref<SceneObject> m_GUI;
    Asset<Template> m_ResultScreen;
    std::shared_ptr<ResultReport> m_Report;

    State m_GameState = State::WAIT_START;
    std::optional<double> m_BufferingSince; // In real time.
    int m_SpeedStep = 0;
    bool m_Pause = false;
    bool m_IsAuto = false;
    bool m_IsAbort = false;
    bool m_IsSettled = false;
    bool m_IsCancelled = false; // The server has found an error in the match.
    bool m_IsLeaving = false;
    KSObjectCoroutine m_QuitState{*this};
};
