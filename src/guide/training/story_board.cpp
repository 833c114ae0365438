/*
 * Shows and clears the layer that a beat puts over the scene. A beat calls Show, lifts controls
 * and points the hand at them, waits, then calls Hide, which ends in Reset and so leaves the board
 * inactive for the next beat. Lifted controls are children of the mark root and carry a
 * TransformRestorable that takes them back. Taps are a running count that waiting compares
 * against.
 */
#include "guide/training/story_board.h"

#include "guide/training/training_module.h"
#include "kit/animation_tasks.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "ui/widgets/transform_restorable.h"

namespace Guides {

REGISTER_COMPONENT(TrainingStoryBoard, "TrainingStoryBoard");

static constexpr Color Clear{0, 0, 0, 0}, Dimmed{0, 0, 0, 0.7f};

Routine TrainingStoryBoard::Show(Ref<TrainingModule> beat, bool dim, bool block)
{
    Object().Active(true);
    m_MaskImage->Hits(block);
    for (const Ref<SceneObject>& item : m_AlwaysTopItems)
        if (item)
            Lift(*item);
    SetActive(m_Bubble, beat->StoryId() != 0);
    if (beat->StoryId() != 0) {
        if (const RectTransform* const place = RectTransform::Of(beat->Object()))
            RectTransform::Ensure(m_Bubble->Object()).AnchoredPosition(place->AnchoredPosition());
        SetText(m_ContentText, WLLocalization::Get(beat->StoryId()));
        m_Bubble->Play("Show");
    }
    // Each beat starts from a clear mask, so the fade runs up from nothing, and without dim the
    // mask stays clear.
    m_MaskImage->Tint(Clear);
    if (dim)
        TweenColor(Dimmed);
    AudioManager::PlaySound(beat->SoundBegin());
    co_await Seconds(0.25);
}

Routine TrainingStoryBoard::Hide(Ref<TrainingModule> beat)
{
    HideGesture();
    AudioManager::PlaySound(beat->SoundEnd());
    TweenColor(Clear);
    if (m_Bubble->Object().ActiveInTree())
        m_Bubble->Play("Hide");
    // Outlasts the fade of 0.1 seconds, since Reset then switches the board off.
    co_await Seconds(0.15);
    Reset();
}

void TrainingStoryBoard::TweenColor(Color color)
{
    // A fade still running would go on writing its own color to the mask.
    StopTasks();
    StartTask(WLAnimator::TweenColor(m_MaskImage, color, 0.1f));
}

Routine TrainingStoryBoard::WaitClick()
{
    // Earlier taps don't count: after 4 taps this waits for the fifth. The local copy keeps that
    // goal even if Reset changes the member.
    const int awaited = m_AwaitedTap = m_Taps + 1;
    SetActive(m_NextMark, true);
    co_await Until([this, awaited] { return m_Taps >= awaited; });
    SetActive(m_NextMark, false);
}

void TrainingStoryBoard::Lift(SceneObject& control)
{
    // A second lift would store the mark root as the control's home, and it could not go back.
    if (!control.Get<TransformRestorable>())
        control.Add<TransformRestorable>().StoreAndSetParent(m_MarkRoot->Object());
}

void TrainingStoryBoard::PutBack()
{
    for (TransformRestorable* const lifted : m_MarkRoot->Object().GetInChildren<TransformRestorable>(true))
        lifted->RestoreAndDestroy();
}

const Ref<UIGesture>& TrainingStoryBoard::ShowTouch(SceneObject& target, bool noticesTap)
{
    HideGesture();
    return m_Hand = UIGesture::CreateTouch(target, noticesTap);
}

void TrainingStoryBoard::ShowDrag(Vec3 from, Vec3 to)
{
    HideGesture();
    m_Hand = UIGesture::CreateDrag(Object(), from, to);
}

void TrainingStoryBoard::HideGesture()
{
    if (m_Hand)
        m_Hand->Remove();
    m_Hand = nullptr;
}

void TrainingStoryBoard::Click(PointerEvent&) { ++m_Taps; }

void TrainingStoryBoard::Reset()
{
    HideGesture();
    PutBack();
    LetTapsThrough(false);
    SetActive(m_NextMark, false);
    // Nothing is awaited any more, so IsWaitingForTap turns false.
    m_AwaitedTap = m_Taps;
    Object().Active(false);
}

} // namespace Guides
