#include "guide/training/training_lobby.h"

#include "app/module_manager.h"
#include "coreobjects/records/chests.h"
#include "kit/localization.h"
#include "lobby/chest_reveal.h"
#include "net/client/goods/chests.h"
#include "shop/chests/chest_info.h"
#include "shop/chests/chest_slots.h"

namespace Guides {

REGISTER_COMPONENT(TrainingLobbyStep, "TrainingLobbyStep");
REGISTER_COMPONENT(TrainingLobby, "TrainingLobby");

void TrainingLobby::Initial()
{
    RefreshGUI();
    AssignChest();
    StartTask(BeginStory());
}

// The chest comes first: its reveal would cover the story.
Routine TrainingLobby::BeginStory()
{
    while (UILobby::Instance->IsWorking() || ChestReveal::IsPending())
        co_await NextFrame();
    TrainingBehaviour::Initial();
}

void TrainingLobby::RefreshGUI()
{
    const TrainingLobbyStep* const step = CurrentStep();
    if (!step)
        return;
    m_StepBar->AnchorMax({static_cast<float>(step->CurrentStep) / static_cast<float>(step->TotalStep), 1});
    SetText(m_StepBarText, Format("<size=60>{0}</size>/{1}", step->CurrentStep, step->TotalStep));
    SetText(m_DescriptionText, WLLocalization::Get(step->DescriptionID));
    for (const Ref<SceneObject>& object : step->ActiveObjects)
        SetActive(object, true);
}

void TrainingLobby::AssignChest()
{
    const int current = CurrentStepIndex();
    for (int i = 0; i < std::ssize(m_RewardsContent); ++i) {
        const UIRewardItem& reward = m_RewardsContent[static_cast<std::size_t>(i)];
        SetActive(reward.Complete, i <= current);
        SetActive(reward.Next, i == current);
        reward.Frame->Tint(i > current + 1 ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
        if (const auto* const chest = CoreObjects::ChestConfig::Resolve(reward.ChestID))
            ShowChestModel(chest->Type(), *reward.Chest);
    }
    if (current < 0 || current >= std::ssize(m_RewardsContent))
        return;
    if (const std::int64_t chest = m_RewardsContent[static_cast<std::size_t>(current)].ChestID)
        UILobby::Instance->PostWork(DoUpdateChest(static_cast<std::int32_t>(chest)));
}

// A refusal means that the player has had it.
Routine TrainingLobby::DoUpdateChest(std::int32_t chest)
{
    co_await RequestAnswerOnce(WLClient::TutorialChest, chest);
    if (UIChestV2::Instance)
        UIChestV2::Instance->Assign();
}

// The battles of a training bring no chest, so that full slots don't matter.
void TrainingLobby::OnClick_Battle()
{
    if (TrainingLobbyStep* const step = CurrentStep())
        UILobby::Instance->DoWork(DoBattle(*step));
}

// The saved training stays here until that battle is over.
Routine TrainingLobby::DoBattle(Ref<TrainingLobbyStep> step)
{
    SendOverEvent();
    WLModuleManager::Instance->LoadTraining(step->NextStep, false);
    co_return;
}

} // namespace Guides
