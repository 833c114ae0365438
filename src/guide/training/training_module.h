// The beats of a training's story, and what may hang on them.
#pragma once

#include "engine/audio/sound.h"
#include "guide/machine/text_id.h"
#include "guide/training/locators.h"
#include "guide/training/story_board.h"

namespace Guides {

// One beat: the game pauses, the guide character says a line where this object is, and a tap goes on. Other beats have
// the player do something.
class TrainingModule : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("StoryId", &TrainingModule::m_StoryId);
        type.Field("StoryBoard", &TrainingModule::m_StoryBoard);
        type.Field("Delay", &TrainingModule::m_Delay);
        type.Field("SoundBegin", &TrainingModule::m_SoundBegin);
        type.Field("SoundEnd", &TrainingModule::m_SoundEnd);
    }

    virtual Routine Run();

    int StoryId() const { return m_StoryId; }
    const Asset<Sound>& SoundBegin() const { return m_SoundBegin; }
    const Asset<Sound>& SoundEnd() const { return m_SoundEnd; }

    static void PauseBattle(bool pause); // If there is one.

    void OnCreate() override { m_Locator = Object().Get<TrainingObjectLocator>(); }

protected:
    Routine Say(bool dim); // The line, until a tap, while the game pauses.

    TextID m_StoryId; // 0: no speech.
    Ref<TrainingStoryBoard> m_StoryBoard;
    float m_Delay = 0; // In seconds of game time, before it begins.
    Asset<Sound> m_SoundBegin, m_SoundEnd;
    Ref<TrainingObjectLocator> m_Locator; // On the same object.
};

// Something else that happens when a module begins and ends; on its object or below it.
class TrainingSubModule : public Component
{
public:
    virtual void OnEnter() {}
    virtual void OnLeave() {}
};

// On a module's object: instead of that module, the story may go on elsewhere.
class TrainingStepJumper : public Component
{
public:
    static void Describe(auto& type) { type.Field("JumpTo", &TrainingStepJumper::m_JumpToStep); }
    virtual bool IsJump() const = 0;
    const SceneObject* Target() const { return m_JumpToStep.Get(); }

private:
    Ref<SceneObject> m_JumpToStep; // A module of the same step, but not its first.
};

} // namespace Guides
