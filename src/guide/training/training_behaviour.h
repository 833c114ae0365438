// A training: a module in which the player is led through scripted scenes, before the game opens up or as an exercise.
//
// Its template is that of the module with the rest on top: one object for each step, of which the saved training names
// one. Below it are the TrainingModules of its story, which run one after the other, in the order of the tree.
//
//   name: TRAINING_BATTLE
//   template: resource/mod/BATTLE
//   TrainingBattle: { Steps: [First], Blocker: Blocker }
//   children:
//     - { name: Blocker, style: unseen, Rect: { anchor: stretch } }
//     - name: First
//       TrainingBattleStep: { NpcID: 610010, NextStep: { Finished: true } }
//       children: [{ TrainingModule: { StoryId: 1600086000, StoryBoard: Board } }]
//     - { name: Board, template: training/board }
#pragma once

#include "app/training_data.h"
#include "engine/core/scene_object.h"
#include "engine/ui/graphic.h"

namespace Guides {

class TrainingModule;

// On the root of a step: what follows it.
class TrainingStep : public Component
{
public:
    static void Describe(auto& type) { type.Field("NextStep", &TrainingStep::NextStep); }
    static TrainingStep* Current(); // Null when no step runs.

    TrainingData NextStep;
};

class TrainingBehaviour : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Steps", &TrainingBehaviour::m_StepsRoot);
        type.Field("Blocker", &TrainingBehaviour::m_Graph);
    }

    static inline Ref<TrainingBehaviour> Instance; // The loaded module's.

    // The step that the module manager's current training names: -1 and null when that is finished, or has no such
    // step.
    int CurrentStepIndex() const;
    SceneObject* CurrentStepRoot() const;
    int StepCount() const { return static_cast<int>(m_StepsRoot.size()); }
    template <class T> T* GetStep(int index) const
    {
        return index >= 0 && index < StepCount() ? m_StepsRoot[static_cast<std::size_t>(index)]->Get<T>() : nullptr;
    }

    // While a story runs, the player can only touch what it shows.
    void BlockRaycast(bool block);
    bool IsRaycastBlocked() const { return m_Graph->Hits(); }

    virtual void Initial(); // The module is ready: the current step's story begins.
    Routine DoStory(int step, Ref<SceneObject> root);
    void StopStory(); // Wherever it is; the screen is as before it.

    // The server's log of how far players get. An exercise isn't logged.
    void SendStartEvent(int step, const SceneObject& root) const;
    void SendEndEvent(int step, int position, const TrainingModule& beat) const;
    void SendOverEvent(const std::string& remark = "") const; // Just before the next step is loaded.
    static std::string EscapeLogString(std::string text);     // Blanks separate the fields of a line.

    void OnCreate() override { Instance = *this; }
    void OnDestroy() override;

private:
    std::vector<Ref<SceneObject>> m_StepsRoot;
    Ref<Graphic> m_Graph; // Covers the screen below the story.
};

} // namespace Guides
