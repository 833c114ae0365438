// What a training shows on top of its scene: the dimming, the guide character's bubble, the hand, and the controls that
// are lifted above the dimming.
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text/label.h"
#include "guide/window/gesture.h"

namespace Guides {

class TrainingModule;

class TrainingStoryBoard final : public Component, public OnClick
{
public:
    static void Describe(auto& type)
    {
        type.Field("Bubble", &TrainingStoryBoard::m_Bubble);
        type.Field("Text", &TrainingStoryBoard::m_ContentText);
        type.Field("NextMark", &TrainingStoryBoard::m_NextMark);
        type.Field("Mask", &TrainingStoryBoard::m_MaskImage);
        type.Field("Marks", &TrainingStoryBoard::m_MarkRoot);
        type.Field("AlwaysTop", &TrainingStoryBoard::m_AlwaysTopItems);
    }

    // The module has the line, its place and its sounds. With `block`, nothing below the board can be touched.
    Routine Show(Ref<TrainingModule> beat, bool dim, bool block);
    Routine Hide(Ref<TrainingModule> beat);
    void TweenColor(Color color); // Of the dimming.

    Routine WaitClick(); // Until the next tap on the board.
    bool IsWaitingForTap() const { return m_Taps < m_AwaitedTap; }

    // Above the dimming, until it is put back.
    void Lift(SceneObject& control);
    void LetTapsThrough(bool through) { m_MarkRoot->Hits(!through); } // From what is lifted to the board.
    void PutBack();

    // The hand. One gesture at a time: the last one shown.
    const Ref<UIGesture>& ShowTouch(SceneObject& target, bool noticesTap = true);
    void ShowDrag(Vec3 from, Vec3 to); // In the world.
    void HideGesture();

    void Reset(); // Puts everything back at once, wherever the story is.

    void Click(PointerEvent&) override;

private:
    Ref<Animator> m_Bubble; // With the states "Show" and "Hide".
    Ref<Label> m_ContentText;
    Ref<SceneObject> m_NextMark; // Shown while a tap goes on.
    Ref<Image> m_MaskImage;
    Ref<Group> m_MarkRoot;
    std::vector<Ref<SceneObject>> m_AlwaysTopItems; // Lifted whenever the board shows.
    Ref<UIGesture> m_Hand;
    int m_Taps = 0, m_AwaitedTap = 0;
};

} // namespace Guides
