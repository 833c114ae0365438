// What follows a battle, BATTLE_RESULT: the one routine that shows its result, waits for the server's answer where it
// was reported, and leads back to the lobby. Matches between players get the summary; all others a victory or defeat
// window.
#pragma once

#include "battle/result/defeat_window.h"
#include "battle/result/match_summary.h"
#include "battle/result/victory_window.h"

class BattleResultScreen final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Victory", &BattleResultScreen::m_Victory);
        type.Field("Defeat", &BattleResultScreen::m_Defeat);
        type.Field("Summary", &BattleResultScreen::m_Summary);
        type.Field("Continue", &BattleResultScreen::m_Continue);
        type.Method("Continue", &BattleResultScreen::Continue);
    }

    void Continue() { SetActive(m_Continue, false); }

    void OnFirstFrame() override;

private:
    Routine ShowMatchResult();
    Routine ShowBattleResult();
    Routine WaitForContinue();

    Ref<KSUIBattleResultWin> m_Victory;
    Ref<KSUIBattleResultLose> m_Defeat;
    Ref<UIBattleResult> m_Summary;
    Ref<SceneObject> m_Continue; // Shown once the server has the result, until it is tapped.
};
