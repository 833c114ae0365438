// The strip at the top of the screen: the players' names, both sides' goals, and the clock of a timed battle.
#pragma once

#include "app/localized_text.h"
#include "battle/hud/hud_part.h"
#include "battle/hud/score/score_board.h"

class ScoreStrip final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Names", &ScoreStrip::m_Names);
        type.Field("GoalsNeeded", &ScoreStrip::m_GoalsNeeded);
        type.Field("ScoreGet", &ScoreStrip::m_ScoreGet);
        type.Field("Boards", &ScoreStrip::m_Boards);
        type.Field("Time", &ScoreStrip::m_Time);
        type.Field("TimeTitle", &ScoreStrip::m_TimeTitle);
        type.Field("ExtraTimeStringID", &ScoreStrip::m_ExtraTimeStringID);
        type.Field("AlarmFrame", &ScoreStrip::m_AlarmFrame);
    }

    // No shipped battle has a time limit: the clock stays hidden until one of these is called.
    void RemainTime(float seconds);
    void TimeColor(Color color) { m_Time->Tint(color); }
    void ShowAlarm(bool show) { SetActive(m_AlarmFrame, show); }
    void OnExtraGame();

    void PerformGoal(Vec2 screenPosition, int side, int goals); // Side 0 is ours.
    void OnEvent(const BattleEvent& event) override;

private:
    void Begin() override;
    void Refresh() override;

    std::vector<Ref<Label>> m_Names;       // by HUD slot
    std::vector<Ref<Label>> m_GoalsNeeded; // ours, theirs
    Ref<WLBattleScoreGet> m_ScoreGet;
    std::vector<Ref<WLBattleScoreBoard>> m_Boards;
    Ref<Label> m_Time;
    Ref<UILocalizationText> m_TimeTitle;
    int m_ExtraTimeStringID = 0;
    Ref<SceneObject> m_AlarmFrame;
};
