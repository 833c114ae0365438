#include "battle/hud/score/score_strip.h"

#include "base/format.h"
#include "battle/scene/view_space.h"

#include <cmath>

REGISTER_COMPONENT(ScoreStrip, "ScoreStrip");

void ScoreStrip::Begin()
{
    for (const BattleSession::Player& player : Module().Session().Players) {
        SetActive(m_Names[HudSlot(player.PlayerID)], true);
        SetText(m_Names[HudSlot(player.PlayerID)], player.Name);
    }
    for (int shown = 0; shown < 2; ++shown)
        SetText(m_GoalsNeeded[shown], Format("/{0}", Battle().GoalFinal(MainID().Side ^ shown)));
}

void ScoreStrip::Refresh()
{
    for (int shown = 0; shown < 2; ++shown)
        m_ScoreGet->Show(shown, Battle().Goal(MainID().Side ^ shown));
    if (Module().gameState() == WLBattle::State::FINISH)
        ShowAlarm(false);
}

void ScoreStrip::OnEvent(const BattleEvent& event)
{
    if (event.Type != BattleEvent::Kind::Goal)
        return;
    PerformGoal(Scene().ScreenPointOf(ToVec3(event.Unit->Position)), event.Value ^ MainID().Side,
                Battle().Goal(event.Value));
}

void ScoreStrip::PerformGoal(Vec2 screenPosition, int side, int goals)
{
    m_ScoreGet->Perform(screenPosition, side, goals);
    m_Boards[side]->Show(goals);
}

void ScoreStrip::RemainTime(float seconds)
{
    const int whole = static_cast<int>(std::ceil(seconds));
    SetActive(m_Time, true);
    SetText(m_Time, Format("{0:0}:{1:00}", whole / 60 % 60, whole % 60));
}

void ScoreStrip::OnExtraGame()
{
    ShowAlarm(true);
    TimeColor({1, 0, 0, 1});
    if (m_TimeTitle)
        m_TimeTitle->StringID(m_ExtraTimeStringID);
}
