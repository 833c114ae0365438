// Animations as routines, for tasks that continue when the movement has ended:
//
//   co_await WLAnimator::TweenAlpha(m_Group, 0, 0.1f);
//   SetActive(m_Group, false);
//
// Where nothing waits, a Tween (engine/animation/tween.h) is shorter. All but the last two use smooth damping in game
// time: a move takes about 3.3 smoothing times. They end early when their target is destroyed; a routine that is
// stopped leaves everything where it is.
#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/ease.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace WLAnimator {

// On a canvas, relative to the anchors; the rotation in degrees.
Routine TransformLocalTo(Ref<RectTransform> target, Vec2 position, Vec3 rotation, float smoothTime);
Routine TransformLocalTo(Ref<SceneObject> target, Vec3 position, Quat rotation, float smoothTime);

Routine TweenPosition(Ref<SceneObject> target, Vec3 worldPosition, float smoothTime);
Routine TweenScale(Ref<SceneObject> target, Vec3 scale, float smoothTime);
Routine TweenAlpha(Ref<Group> group, float alpha, float smoothTime);
Routine TweenColor(Ref<Graphic> graphic, Color color, float smoothTime);

using Show = std::function<void(float value)>;
Routine TweenNumber(float from, float to, float smoothTime, Show show);

// In unscaled time, with an exact duration.
Routine TweenNumberUnscaled(float from, float to, float duration, Ease ease, Show show);

// Until the animator has changed to another state or, in one that doesn't loop, has finished.
Routine PlayUntilStateChangedOrEnd(Ref<Animator> animator, std::string state);

} // namespace WLAnimator
