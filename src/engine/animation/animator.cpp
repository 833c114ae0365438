/*
 * Runs a state machine over clips, with further clips layered on top. Play, Trigger and Number
 * lead to Wake, which hands a Step to the world's Motions; the step calls Advance until nothing is
 * left to do, then rests until the next Wake. Advance lifts the layers, moves the current clip on,
 * follows at most one transition and lays the layers on again. m_State is empty while a clip plays
 * outside the state machine.
 */
#include "engine/animation/animator.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/animation/motion.h"

namespace {

REGISTER_COMPONENT(Animator, "Animator");

} // namespace

class Animator::Step final : public Motion
{
public:
    explicit Step(Animator& animator) : m_Animator(animator) {}

private:
    void Advance(float seconds) override
    {
        Animator* animator = m_Animator.Get();
        if (!animator || !animator->Running() || !animator->Advance(seconds))
            Rest();
    }

    // A Ref, so that the step notices when its animator has been destroyed and rests.
    Ref<Animator> m_Animator;
};

void Animator::OnEnable()
{
    // Leaves alone what Play chose while the object was inactive.
    if (m_State.empty() && !PlayingClip() && !m_States.List.empty())
        Begin(m_States.List.front(), 0);
    Wake();
}

void Animator::OnDisable()
{
    // Empties m_State, so the next activation doesn't resume the old state. Triggers are dropped
    // as well, but the numbers are kept.
    Stop();
    m_Triggers.clear();
}

void Animator::Wake()
{
    // Set even while inactive, so that parameters changed meanwhile are examined after activation.
    m_ParametersDirty = true;
    if (!Running())
        return;
    if (!m_Step)
        m_Step = std::make_shared<Step>(*this);
    m_Step->Unscaled(m_Unscaled);
    World::Current().Get<Motions>().Start(m_Step);
}

AnimatorState* Animator::Need(std::string_view name)
{
    AnimatorState* state = m_States.Find(name);
    if (!state)
        Log::Error(Format("The animator of '{0}' has no state '{1}'", Object().Name(), name));
    return state;
}

bool Animator::Play(std::string_view name, float fade)
{
    const AnimatorState* state = Need(name);
    if (state)
        Begin(*state, fade);
    return state != nullptr;
}

void Animator::Play(Asset<Clip> clip, float fade, float from)
{
    // Without a state, the end of this clip doesn't by itself set off a transition.
    m_State.clear();
    m_StateSpeed = 1;
    Start(std::move(clip), fade, from);
}

void Animator::Begin(const AnimatorState& state, float fade)
{
    // A state on a layer leaves m_State as it is, so the current state plays on beneath it.
    if (state.Layer > 0)
        return StartLayer(state, state.Weight, fade);
    m_State = state.Name;
    m_StateSpeed = state.Speed;
    Start(state.Source, fade, 0, state.Mask);
}

// The clip's first frame may activate objects whose hooks re-enter this animator, so sampling comes last.
void Animator::Start(Asset<Clip> clip, float fade, float from, const ClipMask& mask)
{
    Wake();
    if (clip)
        m_Player.Play(std::move(clip), Object(), fade, from, mask);
    else
        m_Player.Stop();
}

void Animator::Stop()
{
    m_State.clear();
    m_Player.Stop();
    LiftLayers();
    // The map is emptied before the layers stop, so that anything this calls back finds no old
    // layers and can't disturb the loop.
    for (const auto& [number, layer] : std::exchange(m_Layers, {}))
        layer->Stop();
}

void Animator::SetLayer(std::string_view name, int layer)
{
    // A layer that is already playing keeps its old number; the new one counts from the next
    // start.
    if (AnimatorState* state = Need(name))
        state->Layer = layer;
}

void Animator::AddToMask(std::string_view name, SceneObject& object, bool recursive)
{
    if (AnimatorState* state = Need(name))
        state->Mask.push_back({object, recursive});
}

bool Animator::Blend(std::string_view name, float weight, float fade)
{
    const AnimatorState* state = Need(name);
    if (!state)
        return false;
    // A state already on its layer just changes its weight and isn't restarted. Another state
    // there is replaced, unless the weight is 0, when nothing happens.
    if (const auto found = m_Layers.find(state->Layer); found != m_Layers.end() && found->second->Name() == name)
        found->second->FadeTo(weight, fade);
    else if (weight > 0)
        StartLayer(*state, weight, fade);
    return true;
}

void Animator::StartLayer(const AnimatorState& state, float weight, float fade)
{
    if (!state.Source)
        return;
    LiftLayers();
    const auto layer =
        std::make_shared<ClipLayer>(state.Name, state.Source, Object(), state.Mask, state.Speed, weight, fade);
    // The new layer takes its place before the old one is stopped. The entry is null if the number
    // was free.
    if (const auto replaced = std::exchange(m_Layers[state.Layer], layer))
        replaced->Stop();
    Wake();
}

void Animator::LiftLayers()
{
    const auto layers = m_Layers; // Setting a field may stop them.
    // From the top down, the reverse of the order in which Advance lays them on.
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer)
        layer->second->Lift();
}

bool Animator::Playing(std::string_view state) const
{
    return (m_State == state && Playing()) ||
           std::ranges::any_of(m_Layers, [&](const auto& entry) { return entry.second->Name() == state; });
}

void Animator::Trigger(std::string name)
{
    // Duplicates are kept, and a transition consumes one: after two calls with "Hit", the state
    // can be entered twice, on successive frames.
    m_Triggers.push_back(std::move(name));
    Wake();
}

void Animator::Number(const std::string& name, float value)
{
    m_Numbers[name] = value;
    Wake();
}

void Animator::Unscaled(bool unscaled)
{
    m_Unscaled = unscaled;
    Wake();
}

void Animator::Add(std::string name, Asset<Clip> clip)
{
    if (!m_States.Find(name))
        m_States.List.push_back({std::move(name), std::move(clip), 1, {}, {}});
}

float Animator::Progress() const
{
    const Asset<Clip> clip = PlayingClip();
    // Zero without a clip or for one of no length, which avoids a division by zero.
    return clip && clip->Length() > 0 ? Time() / clip->Length() : 0;
}

std::vector<std::string> Animator::Faults() const
{
    std::vector<std::string> faults;
    // Binds each clip to this object just to collect what couldn't be resolved; nothing is played.
    for (const AnimatorState& state : m_States.List)
        if (state.Source)
            for (std::string& fault : BoundClip(state.Source, Object()).Faults)
                faults.push_back(std::move(fault));
    return faults;
}

bool Animator::Advance(float seconds)
{
    LiftLayers();
    // The state's speed applies to the current clip alone. Layers were given their own at the
    // start, so below they receive just the animator's.
    m_Player.Advance(seconds * m_Speed * m_StateSpeed);
    if (!Running())
        return false; // One of its own animation events has deactivated it.
    if (m_ParametersDirty || (m_Player.Ended() && !m_State.empty()))
        Follow();
    // Iterates over a copy, because a layer's step may start or stop layers and so change the map.
    for (const auto layers = m_Layers; const auto& [number, layer] : layers)
        layer->Advance(seconds * m_Speed);
    std::erase_if(m_Layers, [](const auto& entry) { return entry.second->Over(); });
    // A transition sets the flag again through Wake, which earns one more frame to examine the new
    // state's conditions.
    return m_ParametersDirty || !m_Player.Ended() || !m_Layers.empty();
}

// At most one transition a frame, so that a cycle of states can't hang the program.
void Animator::Follow()
{
    // Cleared first: a transition below sets it again, and clearing it afterwards would lose that.
    m_ParametersDirty = false;
    // A state already playing isn't entered again by a number's condition, or it would restart
    // each time the parameters are examined. A trigger may restart it. These conditions come
    // before the current state's own exits.
    for (const AnimatorState& state : m_States.List)
        if (const bool entered = state.Name == m_State || Playing(state.Name);
            (!entered || state.When.What == AnimatorCondition::Kind::Trigger) && Take(state.When, state))
            return;
    if (const AnimatorState* current = m_States.Find(m_State))
        for (const AnimatorExit& exit : current->Next)
            if (Take(exit.When, *m_States.Find(exit.State)))
                return;
}

// Enters the state when the condition holds.
bool Animator::Take(const AnimatorCondition& condition, const AnimatorState& state)
{
    using Kind = AnimatorCondition::Kind;
    const auto found = m_Numbers.find(condition.Name);
    // A number that was never set counts as 0, so "Speed < 0.1" holds from the start.
    const float number = found == m_Numbers.end() ? 0 : found->second;
    const auto trigger = std::find(m_Triggers.begin(), m_Triggers.end(), condition.Name);
    const bool holds = (condition.What == Kind::End && m_Player.Ended()) ||
                       (condition.What == Kind::Trigger && trigger != m_Triggers.end()) ||
                       (condition.What == Kind::Above && number > condition.Value) ||
                       (condition.What == Kind::Below && number < condition.Value) ||
                       (condition.What == Kind::Equal && number == condition.Value);
    if (!holds)
        return false;
    // Consumed before the state begins, so that one trigger can't cause two transitions.
    if (condition.What == Kind::Trigger)
        m_Triggers.erase(trigger);
    Begin(state, m_Fade);
    return true;
}
