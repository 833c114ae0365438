/*
 * Shows task progress as a bar with a caption, and an experience reward as a label.
 */
#include "progression/activities/task_progress.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UITaskProgress, "TaskProgress");

void UITaskProgress::Show(int value, int target)
{
    constexpr float MinFill = 0.06f; // The minimum width of the fill's rounded ends.
    // Comparing first keeps a target of 0 out of the division; 1 of 50 gives 0.02, which MinFill
    // then widens to 0.06.
    const float share = value >= target ? 1 : static_cast<float>(value) / static_cast<float>(target);
    m_Fill->Object().Active(value > 0);
    m_Fill->AnchorMax({std::max(share, MinFill), 1});
    SetText(m_Text, KSGameTools::ProgressText(value, target));
}

void ShowExpReward(const Ref<Label>& label, int experience)
{
    constexpr int ExperienceText = 1500900005;
    SetText(label, Format(WLLocalization::Get(ExperienceText), experience));
    label->Object().Active(experience > 0);
}
