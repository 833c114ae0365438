// The card info window's toolbar: use the card, level it up, or practise with a race.
#pragma once

#include "app/training_data.h"
#include "lobby/goods/price.h"

class UICardInfoUpgradeFrame final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Upgrade", &UICardInfoUpgradeFrame::m_UpgradeButton);
        type.Field("Use", &UICardInfoUpgradeFrame::m_UseButton);
        type.Field("UseLock", &UICardInfoUpgradeFrame::m_UnlockUse);
        type.Field("Exercise", &UICardInfoUpgradeFrame::m_ExersiseButton);
        type.Field("ExerciseTrainings", &UICardInfoUpgradeFrame::m_ExerciseTrainings);
        type.Method("Upgrade", &UICardInfoUpgradeFrame::OnGUIClickUpgrade);
        type.Method("Use", &UICardInfoUpgradeFrame::OnClick_UseButton);
        type.Method("Exercise", &UICardInfoUpgradeFrame::OnClick_Exersise);
    }

    void ResetContent(const HeldCard& card);
    void ResetContentRAW(const CoreObjects::Card& card); // A race card, which can only be chosen.

private:
    void OnGUIClickUpgrade();
    void OnClick_UseButton();
    void OnClick_Exersise();

    Ref<UIPayButton> m_UpgradeButton;
    Ref<Button> m_UseButton;
    Ref<SceneObject> m_UnlockUse;
    Ref<Button> m_ExersiseButton;                  // Hidden; a guide may show it.
    std::vector<TrainingData> m_ExerciseTrainings; // One for each race, in their order.
    std::int64_t m_Card = 0;
    bool m_IsRAW = false;
};
