/*
 * Opens the campaign from its button and animates the count of obtained aliens toward the
 * campaign's unlock limit. Both entry points of the animation stop the running task first, so that
 * two counts don't write to the same bar and text.
 */
#include "progression/campaign/campaign_button.h"

#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "engine/core/clock.h"
#include "kit/audio/audio_manager.h"
#include "progression/campaign/campaign_windows.h"

using KSGameConfigDataCenter::GConfig;

REGISTER_COMPONENT(UICampaignButton, "CampaignButton");
REGISTER_COMPONENT(UICampaignLockAnimationHelper, "CampaignLockAnimation");
REGISTER_COMPONENT(UIUnlockStatsSetter, "UnlockStats");

void UICampaignButton::Open() { ShowCampaignOrLockUI(0); }

void UICampaignLockAnimationHelper::UpdateProgressForLock(float duration)
{
    StopTasks();
    const int obtained = KSGameTools::NumberOfAlienObtained(DataCenter::Account());
    StartTask(CoUpdateProgress(std::min(obtained, GConfig().CampaignLock()), duration));
}

void UICampaignLockAnimationHelper::UpdateProgressForUnlock(float duration)
{
    StopTasks();
    StartTask(CoUpdateProgress(GConfig().CampaignLock(), duration));
}

void UICampaignLockAnimationHelper::PlayUnlockSound() { AudioManager::PlaySound(m_UnlockSoundClip); }

Routine UICampaignLockAnimationHelper::CoUpdateProgress(int aliens, float duration)
{
    const auto show = [this, limit = GConfig().CampaignLock()](float count) {
        // The floor of 1 keeps a limit of 0 out of the division.
        m_ProgressFill->Amount(count / static_cast<float>(std::max(limit, 1)));
        SetText(m_ProgressText, Format("{0} / {1}", static_cast<int>(count), limit));
    };
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
        // Counting to 5 of 10 over 2 seconds, 1 second in gives 2.5: the bar stands at 0.25 and
        // the text, truncated, at 2 / 10.
        show(static_cast<float>(aliens) * elapsed / duration);
        co_await NextFrame();
    }
    // Sets the exact end value, which the loop stops short of; with a duration of 0 it is the only
    // step.
    show(static_cast<float>(aliens));
}

void UIUnlockStatsSetter::OnFirstFrame()
{
    const int limit = m_Feature == Feature::Campaign ? GConfig().CampaignLock() : GConfig().BranchLock();
    // The same argument fills both sides, so a limit of 10 reads 10/10.
    Object().Get<Label>()->Text(Format("{0}/{0}", limit));
}
