#include "battle/hud/score/score_board.h"

#include "engine/ui/image.h"
#include "engine/ui/screen_point.h"
#include "kit/animation_tasks.h"
#include "kit/audio/audio_manager.h"
#include "kit/tools/scene_tools.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(WLBattleScoreGet, "BattleScoreGet");
REGISTER_COMPONENT(WLBattleScoreBoard, "BattleScoreBoard");

void WLBattleScoreGet::Perform(Vec2 screenPosition, int side, int goals)
{
    const auto start = PointOn(Object(), screenPosition);
    if (!start || !Running())
        return;
    RectTransform& mark = RectTransform::Ensure(Instantiate(*m_ScoreGetPrefab, &Object()));
    mark.AnchoredPosition(*start);
    mark.Object().Get<Image>()->Tint(m_Colors[side]);
    StartTask(CoFly(mark, side, goals));
}

void WLBattleScoreGet::Show(int side, int goals)
{
    if (m_InFlight[side] == 0)
        SetText(m_ScoreRoot[side], goals);
}

Routine WLBattleScoreGet::CoFly(Ref<RectTransform> mark, int side, int goals)
{
    ++m_InFlight[side];
    const Vec2 score = KSCoreTools::GetRelativePosition(m_ScoreRoot[side]->Object(), Object());
    co_await WLAnimator::TransformLocalTo(mark, score, Vec3(0), m_SmoothTime);
    --m_InFlight[side];
    SetText(m_ScoreRoot[side], goals);
    AudioManager::PlaySound(m_ArrivalSounds[side]);
    mark->Object().Get<Animator>()->Trigger("OUT");
    co_await Seconds(0.5);
    Destroy(&mark->Object());
}

void WLBattleScoreBoard::Show(int tokens)
{
    StopTasks();
    Object().Active(true);
    for (Image* const token : ShowChildren<Image>(Object(), *m_ScoreToken, tokens))
        token->Tint(m_Color);
    StartTask(CoShow());
}

Routine WLBattleScoreBoard::CoShow()
{
    constexpr float SmoothTime = 0.15f;
    StartTask(WLAnimator::TweenAlpha(m_BoardGroup, 1, SmoothTime));
    co_await Seconds(2);
    co_await WLAnimator::TweenAlpha(m_BoardGroup, 0, SmoothTime);
}
