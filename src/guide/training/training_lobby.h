// The lobby between the battles of a training: the chests that it brings, and a button that goes on.
//
// The chest of the current step is opened on arrival. The server gives each once.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "guide/machine/text_id.h"
#include "guide/training/training_behaviour.h"
#include "lobby/lobby.h"

namespace Guides {

class TrainingLobbyStep final : public TrainingStep
{
public:
    static void Describe(auto& type)
    {
        TrainingStep::Describe(type);
        type.Field("CurrentStep", &TrainingLobbyStep::CurrentStep);
        type.Field("TotalStep", &TrainingLobbyStep::TotalStep);
        type.Field("DescriptionID", &TrainingLobbyStep::DescriptionID);
        type.Field("ActiveObjects", &TrainingLobbyStep::ActiveObjects);
    }

    int CurrentStep = 0, TotalStep = 1; // As the player sees them.
    TextID DescriptionID;
    std::vector<Ref<SceneObject>> ActiveObjects; // Shown during this step.
};

class TrainingLobby final : public TrainingBehaviour, public ILobbyTrainer
{
public:
    static void Describe(auto& type)
    {
        TrainingBehaviour::Describe(type);
        type.Field("Progress", &TrainingLobby::m_StepBar);
        type.Field("ProgressText", &TrainingLobby::m_StepBarText);
        type.Field("Description", &TrainingLobby::m_DescriptionText);
        type.Field("Rewards", &TrainingLobby::m_RewardsContent);
        type.Method("Battle", &TrainingLobby::OnClick_Battle);
    }

    struct UIRewardItem
    {
        static void Describe(auto& type)
        {
            type.Field("ChestID", &UIRewardItem::ChestID);
            type.Field("Chest", &UIRewardItem::Chest);
            type.Field("Complete", &UIRewardItem::Complete);
            type.Field("Next", &UIRewardItem::Next);
            type.Field("Frame", &UIRewardItem::Frame);
        }
        std::int64_t ChestID = 0; // A ChestConfig.
        Ref<SceneObject> Chest;   // Holds the model.
        Ref<SceneObject> Complete, Next;
        Ref<Image> Frame;
    };

    TrainingLobbyStep* CurrentStep() const { return GetStep<TrainingLobbyStep>(CurrentStepIndex()); }
    void Initial() override;

    void RefreshGUI();
    void AssignChest();
    void OnClick_Battle();

private:
    static Routine DoUpdateChest(std::int32_t chest);
    Routine DoBattle(Ref<TrainingLobbyStep> step);
    Routine BeginStory();

    Ref<RectTransform> m_StepBar;
    Ref<Label> m_StepBarText, m_DescriptionText;
    std::vector<UIRewardItem> m_RewardsContent; // One for each step.
};

} // namespace Guides
