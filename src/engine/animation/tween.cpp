#include "engine/animation/tween.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/animation/motion.h"

class Tweening::State final : public Motion
{
public:
    State(const Ref<EngineObject>& owner, const TweenValue& to, float seconds, Ease ease)
        : Owner(owner), To(to.Numbers()), Seconds(seconds), By(ease)
    {
    }

    const Ref<EngineObject> Owner;
    AnimatedField Target;
    std::function<void(const Field::Numbers&)> Set; // A setter, used instead of a field.
    Field::Numbers From{}, To;
    const float Seconds;
    const Ease By;

    double Elapsed = 0; // Below 0 while the tween is delayed.
    int Loops = 1;
    bool PingPong = false;
    std::function<void()> OnEnd;

    void Retarget(const Field::Numbers& to)
    {
        To = to;
        if (std::exchange(m_Begun, false)) {
            From = m_Shown;
            Elapsed = 0;
        }
    }
    void Stop() { Rest(); }

private:
    void Advance(float seconds) override
    {
        Elapsed += seconds;
        if (!Owner || (!Set && !Target))
            return Rest();
        if (Elapsed < 0)
            return;
        if (!std::exchange(m_Begun, true) && !Set)
            Claim();

        const int ways = PingPong ? 2 : 1;
        if (Seconds <= 0 || (Loops > 0 && Elapsed >= static_cast<double>(Seconds) * Loops * ways)) {
            Rest();
            Show(PingPong ? From : To);
            if (const auto call = OnEnd) // The callback may restart this tween.
                call();
            return;
        }
        Show(Target.Blend(From, To, Eased(By, FractionOf(Elapsed / Seconds, PingPong))));
    }

    void Show(const Field::Numbers& numbers)
    {
        m_Shown = numbers;
        if (Set)
            Set(numbers);
        else
            Target.Set(numbers);
    }

    // Takes the field's current value as the start, and stops other tweens of that field.
    void Claim()
    {
        From = Target.Get();
        for (const auto& motion : World::Current().Get<Motions>().List())
            if (auto* other = dynamic_cast<State*>(motion.get()))
                if (other != this && other->m_Begun && other->Target.Overlaps(Target))
                    other->Rest();
    }

    Field::Numbers m_Shown{};
    bool m_Begun = false;
};

Tweening::Tweening(std::shared_ptr<State> state) : m_State(std::move(state))
{
    World::Current().Get<Motions>().Start(m_State);
}

Tweening& Tweening::Delay(float seconds)
{
    if (m_State)
        m_State->Elapsed -= seconds;
    return *this;
}

Tweening& Tweening::PingPong()
{
    if (m_State)
        m_State->PingPong = true;
    return *this;
}

Tweening& Tweening::Loops(int count)
{
    if (m_State)
        m_State->Loops = count;
    return *this;
}

Tweening& Tweening::Unscaled()
{
    if (m_State)
        m_State->Unscaled(true);
    return *this;
}

Tweening& Tweening::OnEnd(std::function<void()> call)
{
    if (m_State)
        m_State->OnEnd = std::move(call);
    return *this;
}

void Tweening::Retarget(const TweenValue& to)
{
    if (!m_State)
        return;
    m_State->Retarget(to.Numbers());
    World::Current().Get<Motions>().Start(m_State);
}

void Tweening::Stop()
{
    if (m_State)
        m_State->Stop();
}

float Tweening::SecondsLeft() const
{
    if (!Running())
        return 0;
    const int ways = std::max(m_State->Loops, 1) * (m_State->PingPong ? 2 : 1);
    return m_State->Seconds * static_cast<float>(ways) - static_cast<float>(m_State->Elapsed);
}

bool Tweening::Running() const { return m_State && m_State->Moving() && m_State->Owner; }

Tweening Tween::To(std::string_view field, const TweenValue& to, float seconds, Ease ease) const
{
    SceneObject* object = m_Object.Get();
    if (!object)
        return {};
    const auto state = std::make_shared<Tweening::State>(m_Owner, to, seconds, ease);
    try {
        const DataNode code; // A dummy source location.
        state->Target = AnimatedField(FieldPath::Parse(field, code), *object, code);
    } catch (const DataError& error) {
        Log::Error(Format("A tween of '{0}' moves nothing: {1}", object->Name(), error.what()));
        return {};
    }
    return Tweening(state);
}

Tweening Tween::Call(const TweenValue& from, const TweenValue& to, float seconds, Setter set, Ease ease) const
{
    if (!m_Owner)
        return {};
    const auto state = std::make_shared<Tweening::State>(m_Owner, to, seconds, ease);
    state->Set = std::move(set);
    state->From = from.Numbers();
    return Tweening(state);
}
