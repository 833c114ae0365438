// The town page's campaign button, and what the tutorial plays on it while the campaign unlocks.
#pragma once

#include "engine/audio/sound.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UICampaignButton final : public Component
{
public:
    static void Describe(auto& type) { type.Method("Open", &UICampaignButton::Open); }

    void Open();
};

// Template progression/campaign/unlock-button. The events of its clips "CampaignButtonLocked" and
// "CampaignButtonUnlocked" call these methods.
class UICampaignLockAnimationHelper final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Fill", &UICampaignLockAnimationHelper::m_ProgressFill);
        type.Field("Text", &UICampaignLockAnimationHelper::m_ProgressText);
        type.Field("UnlockSound", &UICampaignLockAnimationHelper::m_UnlockSoundClip);
        type.Method("UpdateProgressForLock", &UICampaignLockAnimationHelper::UpdateProgressForLock);
        type.Method("UpdateProgressForUnlock", &UICampaignLockAnimationHelper::UpdateProgressForUnlock);
        type.Method("PlayUnlockSound", &UICampaignLockAnimationHelper::PlayUnlockSound);
        type.Method("Hide", &UICampaignLockAnimationHelper::Hide);
    }

    static inline Ref<UICampaignLockAnimationHelper> Instance; // The one created last.

    // Run the bar up from 0: to the aliens obtained, or to its end.
    void UpdateProgressForLock(float duration);
    void UpdateProgressForUnlock(float duration);
    void PlayUnlockSound();
    void Hide() { Object().Active(false); }

    void OnCreate() override { Instance = *this; }

private:
    Routine CoUpdateProgress(int aliens, float duration);

    Ref<Image> m_ProgressFill;
    Ref<Label> m_ProgressText;
    Asset<Sound> m_UnlockSoundClip;
};

// Writes the full count of a lock that has opened, "3/3", into the label on the same object.
class UIUnlockStatsSetter final : public Component
{
public:
    enum class Feature
    {
        Campaign,
        Branch
    };
    friend EnumNames Names(Feature) { return {"Campaign", "Branch"}; }

    static void Describe(auto& type) { type.Field("Of", &UIUnlockStatsSetter::m_Feature); }

    void OnFirstFrame() override;

private:
    Feature m_Feature = Feature::Campaign;
};
