// A battle that the player is led through. Its module's template is that of BATTLE with this on top.
#pragma once

#include "battle/battle_module.h"
#include "guide/training/training_behaviour.h"

namespace Guides {

// The players of one battle, as serials of TrainingAI.
class TrainingBattleStep final : public TrainingStep
{
public:
    static void Describe(auto& type)
    {
        TrainingStep::Describe(type);
        type.Field("PlayerID", &TrainingBattleStep::PlayerID); // 0: the player's own deck.
        type.Field("NpcID", &TrainingBattleStep::NpcID);
        type.Field("GenerationSpeed", &TrainingBattleStep::GenerationSpeed); // Of crystals.
        type.Field("FriendID", &TrainingBattleStep::FriendID);
        type.Field("NpcFriendID", &TrainingBattleStep::NpcFriendID);
    }

    bool Is2v2() const { return FriendID != 0 && NpcFriendID != 0; }

    int PlayerID = 0, NpcID = 0, FriendID = 0, NpcFriendID = 0;
    float GenerationSpeed = 1;
};

class TrainingBattle final : public TrainingBehaviour
{
public:
    static void Describe(auto& type)
    {
        TrainingBehaviour::Describe(type);
        type.Field("QuitFrame", &TrainingBattle::m_QuitFrame);
        type.Method("QuitTraining", &TrainingBattle::QuitTraining);
    }

    TrainingBattleStep* CurrentStep() const; // Null when no step is current.
    void Initial() override;
    void QuitTraining() { WLBattle::Instance->NotifyQuit(); }

    void OnCreate() override;

private:
    void OnStateChanged(WLBattle::State state);

    Ref<SceneObject> m_QuitFrame;
};

} // namespace Guides
