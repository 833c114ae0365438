// Statements and executions about the campaign.
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "map/town/town_page.h"
#include "progression/campaign/campaign_button.h"
#include "progression/campaign/stage_list.h"
#include "ui/windows/window_manager.h"

namespace Guides {

namespace {

// The window's method is a template argument, so one function serves both animations below.
// Without the window nothing is played.
template <auto Act> void WithCampaign()
{
    if (UICampaign* const campaign =
            FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"), "Guide", "CAMPAIGN_UI window"))
        (campaign->*Act)();
}
GUIDE_STATEMENT(GuideStatementPlayCampaignLevelUnlockAnim, (), WithCampaign<&UICampaign::PlayUnlockLevelAnimation>);
GUIDE_STATEMENT(GuideStatementPlayCampaignUFOCollectedAnim, (), WithCampaign<&UICampaign::PlayUfoCollectedAnimation>);

struct GuideStatementShowCampaignBlackMasks : GuideStatement
{
    // Guides name this value _show; renaming the member doesn't change that key.
    static void Describe(auto& type) { type.Field("_show", &GuideStatementShowCampaignBlackMasks::Show); }
    Routine Execute() const override
    {
        if (UICampaign* const campaign = FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"),
                                                    "GuideStatementShowCampaignBlackMasks", "CAMPAIGN_UI window"))
            campaign->ShowBlackMask(Show);
        // An empty routine: the mask has been switched by now, and there is nothing to wait for.
        return {};
    }
    bool Show = true;
};
GUIDE_CLASS(GuideStatementShowCampaignBlackMasks);

Routine WaitForAnimation(Ref<Animator> animator)
{
    // A destroyed animator ends the wait just as a finished or stopped one does, so callers have
    // to test what they use afterwards.
    co_await Until([=] { return !animator || !animator->Running() || !animator->Playing(); });
}

// The highlight goes on until the window closes.
GUIDE_STATEMENT(GuideStatementShowCampaignUIRewardButtonAnimation, (), [] {
    if (UICampaign* const campaign =
            FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"),
                       "GuideStatementShowCampaignUIRewardButtonAnimation", "CAMPAIGN_UI window"))
        campaign->ShowRewardButtonAnimation();
});

// Plays the button's locking or unlocking, and shows the button as it is then.
Routine ShowCampaignButton(std::string clip, bool unlocked)
{
    const auto found = UITownPage::Instance->Object().GetInChildren<UICampaignLockAnimationHelper>(true);
    const Ref<UICampaignLockAnimationHelper> helper = FindOrWarn(
        found.empty() ? nullptr : found.front(), "ShowCampaignButtonAnimation", "the campaign button's animation");
    // Without the helper the button keeps the state it had.
    if (!helper)
        co_return;
    SetActive(helper, true);
    helper->Object().Get<Animator>()->Play(clip);
    // Just the unlocking hides the campaign button while its clip runs; for the locking it is left
    // as it is.
    if (unlocked)
        UITownPage::Instance->HideCampaignButton();
    co_await WaitForAnimation(helper->Object().Get<Animator>());
    // The page may have closed during the animation.
    if (!UITownPage::Instance)
        co_return;
    // The final state follows the flag, not the clip's name, so callers have to pass a clip and a
    // flag that match.
    if (unlocked)
        UITownPage::Instance->SetCampaignButtonUnlocked();
    else
        UITownPage::Instance->SetCampaignButtonLocked();
}
GUIDE_STATEMENT(GuideStatementShowCampaignButtonLockAnimation, (),
                [] { return ShowCampaignButton("CampaignButtonLocked", false); });
GUIDE_STATEMENT(GuideStatementShowCampaignButtonUnlockAnimation, (),
                [] { return ShowCampaignButton("CampaignButtonUnlocked", true); });

} // namespace

} // namespace Guides
