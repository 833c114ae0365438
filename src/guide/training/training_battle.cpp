#include "guide/training/training_battle.h"

#include "app/module_manager.h"

namespace Guides {

REGISTER_COMPONENT(TrainingBattleStep, "TrainingBattleStep");
REGISTER_COMPONENT(TrainingBattle, "TrainingBattle");

TrainingBattleStep* TrainingBattle::CurrentStep() const { return GetStep<TrainingBattleStep>(CurrentStepIndex()); }

void TrainingBattle::OnCreate()
{
    TrainingBehaviour::OnCreate();
    if (const TrainingBattleStep* const step = CurrentStep())
        WLBattle::Instance->Prepare(BattleSession::ForTraining({.PlayerID = step->PlayerID,
                                                                .NpcID = step->NpcID,
                                                                .FriendID = step->FriendID,
                                                                .NpcFriendID = step->NpcFriendID,
                                                                .GenerationSpeed = step->GenerationSpeed}));
    WLBattle::Instance->OnStateChanged.Add(*this, [this](WLBattle::State state) { OnStateChanged(state); });
}

void TrainingBattle::Initial()
{
    SetActive(m_QuitFrame, true);
    if (WLBattle::Instance->IsAuto()) // Remembered from the last one.
        WLBattle::Instance->BattleAuto();
    TrainingBehaviour::Initial();
}

// However the battle ends, its story ends too. A victory leads to the next step, and so does giving up: nobody has to
// repeat a lesson. After a defeat the player tries again.
void TrainingBattle::OnStateChanged(WLBattle::State state)
{
    if (state == WLBattle::State::NORMAL)
        return Initial();
    if (state != WLBattle::State::FINISH)
        return;
    StopStory();
    SetActive(m_QuitFrame, false);
    WLBattle& battle = *WLBattle::Instance;
    const TrainingBattleStep* const step = CurrentStep();
    if (step && (battle.HasWon() || battle.IsAbort()))
        WLModuleManager::Instance->SavedTraining(step->NextStep);
    if (battle.IsAbort())
        battle.Quit();
}

} // namespace Guides
