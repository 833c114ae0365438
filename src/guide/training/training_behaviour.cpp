#include "guide/training/training_behaviour.h"

#include "app/module_manager.h"
#include "guide/training/locators.h"
#include "guide/training/training_module.h"
#include "net/client/login.h"
#include "net/client/request.h"
#include "net/protocol/messages/reports.h"

namespace Guides {

static void SendTrainingLog(int stage, std::array<std::string, 5> texts)
{
    const WLModuleManager& modules = *WLModuleManager::Instance;
    if (modules.IsExerciseTraining())
        return;
    texts[0] = modules.current() ? modules.current()->Object().Name() : "";
    for (std::string& text : texts)
        text = TrainingBehaviour::EscapeLogString(std::move(text));
    WLClient::Send(WLClient::NetRedisLog{
        .category = "TrainingProgress", .accID = WLClient::AccountSerial(), .stage = stage, .texts = std::move(texts)});
}

TrainingStep* TrainingStep::Current()
{
    return TrainingBehaviour::Instance
               ? TrainingBehaviour::Instance->GetStep<TrainingStep>(WLModuleManager::Instance->Training().Step)
               : nullptr;
}

void TrainingBehaviour::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

int TrainingBehaviour::CurrentStepIndex() const
{
    const TrainingData& training = WLModuleManager::Instance->Training();
    return training.Finished || training.Step < 0 || training.Step >= StepCount() ? -1 : training.Step;
}

SceneObject* TrainingBehaviour::CurrentStepRoot() const
{
    const int step = CurrentStepIndex();
    return step < 0 ? nullptr : m_StepsRoot[static_cast<std::size_t>(step)].Get();
}

void TrainingBehaviour::BlockRaycast(bool block)
{
    m_Graph->Hits(block);
    // A card that is held would still be played as the finger lets it go, with the crystals that the story needs.
    if (WLBattleCardSlotSet* const hand = block ? HandOfPlayer() : nullptr)
        hand->CloseOpened();
}

void TrainingBehaviour::Initial()
{
    if (SceneObject* const root = CurrentStepRoot())
        StartTask(DoStory(CurrentStepIndex(), *root));
}

Routine TrainingBehaviour::DoStory(int step, Ref<SceneObject> root)
{
    BlockRaycast(true);
    SendStartEvent(step, *root);
    const std::vector<TrainingModule*> beats = root->GetInChildren<TrainingModule>();
    for (std::size_t i = 0; i < beats.size(); ++i) {
        const auto* const jumper = beats[i]->Object().Get<TrainingStepJumper>();
        if (jumper && jumper->IsJump()) {
            const auto target = std::ranges::find(beats, jumper->Target(), [](auto* beat) { return &beat->Object(); });
            if (target != beats.end() && target != beats.begin())
                i = static_cast<std::size_t>(target - beats.begin());
        }
        TrainingModule& beat = *beats[i];
        const std::vector<TrainingSubModule*> parts = beat.Object().GetInChildren<TrainingSubModule>();
        for (TrainingSubModule* const part : parts)
            part->OnEnter();
        co_await beat.Run();
        for (TrainingSubModule* const part : parts)
            part->OnLeave();
        SendEndEvent(step, static_cast<int>(i), beat);
    }
    BlockRaycast(false);
}

void TrainingBehaviour::StopStory()
{
    StopTasks();
    for (TrainingStoryBoard* const board : Object().GetInChildren<TrainingStoryBoard>())
        board->Reset();
    TrainingModule::PauseBattle(false);
    BlockRaycast(false);
}

void TrainingBehaviour::SendStartEvent(int step, const SceneObject& root) const
{
    SendTrainingLog(1, {"", std::to_string(step), root.Name()});
}

void TrainingBehaviour::SendEndEvent(int step, int position, const TrainingModule& beat) const
{
    SendTrainingLog(0, {"", std::to_string(step), std::to_string(position), beat.Object().Name()});
}

void TrainingBehaviour::SendOverEvent(const std::string& remark) const
{
    if (const SceneObject* const root = CurrentStepRoot())
        SendTrainingLog(2, {"", std::to_string(CurrentStepIndex()), root->Name(), remark});
}

std::string TrainingBehaviour::EscapeLogString(std::string text)
{
    std::ranges::replace(text, ' ', '_');
    return text;
}

} // namespace Guides
