// Tweens, started from code in one line:
//
//   Tween(m_Card).Position({0, 2, 0}, 0.3f, Ease::OutBack);
//   Tween(m_Panel).To("Group.Alpha", 1, 0.2f).Delay(0.1f).Unscaled();
//   Tween(m_Star).Scale(1.2f, 0.5f).PingPong().Loops();
//   Tween(*this).Value(0.0f, 250.0f, 1, [this](float gold) { ShowGold(gold); });
//   co_await Tween(m_Door).To("Hinge.rotation.y", 90, 0.5f);
//
//   m_Slide = Tween(m_Marker).To("Rect.position", Vec2(0, 80), 0.3f); // a Tweening
//   m_Slide.Retarget(Vec2(0, 160));
//
// A tween ends with its owner. If two drive the same field, the later one wins.
#pragma once

#include "engine/animation/animated_field.h"
#include "engine/animation/ease.h"

// A number, a vector or a colour. A scalar fills all elements of a vector.
class TweenValue
{
public:
    TweenValue(float value) : m_Numbers{value, value, value, value} {}
    template <Animated T>
    requires(ChannelsOf<T>() > 1) TweenValue(const T& value) : m_Numbers(ToNumbers(value)) {}

    const Field::Numbers& Numbers() const { return m_Numbers; }

private:
    Field::Numbers m_Numbers;
};

// A handle to a running tween. Dropping it doesn't stop the tween.
class Tweening final : public Waitable
{
public:
    Tweening() = default;

    Tweening& Delay(float seconds);
    Tweening& PingPong();                        // Goes there and back.
    Tweening& Loops(int count = 0);              // The loop count; 0 is infinite.
    Tweening& Unscaled();                        // Ignores the time scale.
    Tweening& OnEnd(std::function<void()> call); // Not called when it is stopped.

    // Restarts from the current value towards a new target, also after it has ended.
    void Retarget(const TweenValue& to);
    void Stop(); // Leaves the value where it is.
    bool Running() const;
    float SecondsLeft() const; // Includes its delay. An endless loop counts once.
    bool KeepWaiting() override { return Running(); }

private:
    friend class Tween;
    class State;
    explicit Tweening(std::shared_ptr<State> state);

    std::shared_ptr<State> m_State; // Null when there was nothing to move.
};

class Tween
{
public:
    explicit Tween(SceneObject& object) : m_Owner(object), m_Object(object) {}
    explicit Tween(Component& component) : m_Owner(component), m_Object(component.Object()) {}
    // Does nothing when the reference is unset.
    template <class T> explicit Tween(const Ref<T>& owner)
    {
        if (T* target = owner.Get())
            *this = Tween(*target);
    }

    // As SceneObject::Position(). On a canvas, To("Rect.position", ...) is relative to the anchors instead.
    Tweening Position(Vec3 to, float seconds, Ease ease = Ease::OutCubic) const
    {
        return To("position", to, seconds, ease);
    }
    Tweening Rotation(Vec3 degrees, float seconds, Ease ease = Ease::OutCubic) const // Takes the shortest path.
    {
        return To("rotation", degrees, seconds, ease);
    }
    Tweening Scale(const TweenValue& to, float seconds, Ease ease = Ease::OutCubic) const
    {
        return To("scale", to, seconds, ease);
    }

    // Any field, named as in a clip.
    Tweening To(std::string_view field, const TweenValue& to, float seconds, Ease ease = Ease::OutCubic) const;

    // Passes the values to a setter.
    template <class T, std::invocable<T> Set>
    Tweening Value(T from, T to, float seconds, Set set, Ease ease = Ease::OutCubic) const
    {
        return Call(
            from, to, seconds, [set](const Field::Numbers& numbers) mutable { set(FromNumbers<T>(numbers)); }, ease);
    }

private:
    using Setter = std::function<void(const Field::Numbers&)>;
    Tweening Call(const TweenValue& from, const TweenValue& to, float seconds, Setter set, Ease ease) const;

    Ref<EngineObject> m_Owner;
    Ref<SceneObject> m_Object;
};
