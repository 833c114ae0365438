#include "engine/ui/pointers.h"

#include "engine/core/handlers.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_point.h"

#include <glm/geometric.hpp>

REGISTER_SYSTEM(Pointers);

namespace {

constexpr float DragThreshold = 16; // In canvas units.
constexpr double HoldSeconds = 0.5;

template <class Handler> bool Handles(const SceneObject& object)
{
    for (const auto& component : object.Components())
        if (component->Running() && dynamic_cast<Handler*>(component.get()))
            return true;
    return false;
}

// The nearest object, from this one upwards, that has any of these handlers.
template <class... Handlers> SceneObject* Nearest(SceneObject* object)
{
    while (object && !(Handles<Handlers>(*object) || ...))
        object = object->Parent();
    return object;
}

SceneObject* TargetOf(SceneObject* hit) { return Nearest<OnPointerDown, OnClick>(hit); }

bool CostsAtOnce(const SceneObject* target)
{
    const OnClick* const click = target ? target->Get<OnClick>() : nullptr;
    return click && click->CostsAtOnce();
}

// Calls all handlers of that kind on the object. They may safely change or destroy it.
template <class Handler, class... More>
void SendPointerEvent(const Ref<SceneObject>& object, void (Handler::*call)(PointerEvent&, More...),
                      PointerEvent& event, std::type_identity_t<More>... more)
{
    if (object)
        CallHandlers<Handler>(*object, [&](Handler& handler) { (handler.*call)(event, more...); });
}

} // namespace

float Pointers::Pressure(int pointer) const
{
    const auto finger = m_Fingers.find(pointer);
    return m_HasPressure && finger != m_Fingers.end() ? finger->second.Event.Pressure : 1;
}

void Pointers::Frame()
{
    const std::vector<PointerInput> inputs = World::Current().Get<Input>().Pointers();
    for (const PointerInput& input : inputs) {
        Finger& finger = m_Fingers[input.Pointer];
        if (!m_MultiTouch && !finger.Down && OthersDown(input.Pointer))
            continue;
        PointerEvent& event = finger.Event;
        event.Pointer = input.Pointer;
        event.Delta = input.Position - event.Position;
        event.Position = input.Position;
        Hover(finger, PointerTargetAt(input.Position));
        event.Pressure = input.Pressure;
        switch (input.What) {
        case PointerInput::Phase::Down:
            Press(finger);
            break;
        case PointerInput::Phase::Move:
            Move(finger);
            break;
        case PointerInput::Phase::Up:
            Release(finger);
            if (input.Pointer != 0) { // A lifted finger is removed; the mouse persists.
                Hover(finger, nullptr);
                m_Fingers.erase(input.Pointer);
            }
            break;
        case PointerInput::Phase::Scroll:
            SendPointerEvent(Nearest<OnScroll>(event.Hit.Get()), &OnScroll::Scroll, event, input.Scroll);
            break;
        }
    }
    for (auto& [pointer, finger] : m_Fingers)
        HoldIfDue(finger);
    PointerEvent none;
    SendPointerEvent(m_Selected, &OnSelect::UpdateSelected, none);
}

void Pointers::HoldIfDue(Finger& finger)
{
    if (!finger.Down || !finger.Resting || Time::Unscaled() - finger.DownAt < HoldSeconds)
        return;
    finger.Tapped = nullptr;
    SendPointerEvent(std::exchange(finger.Resting, nullptr), &OnHold::Hold, finger.Event);
}

bool Pointers::OthersDown(int pointer) const
{
    return std::any_of(m_Fingers.begin(), m_Fingers.end(),
                       [&](const auto& entry) { return entry.first != pointer && entry.second.Down; });
}

void Pointers::Hover(Finger& finger, SceneObject* hit)
{
    finger.Event.Hit = hit;
    const Ref<SceneObject> over = Nearest<OnPointerEnter, OnPointerExit>(hit);
    if (over == finger.Over)
        return;
    SendPointerEvent(std::exchange(finger.Over, over), &OnPointerExit::PointerExit, finger.Event);
    SendPointerEvent(over, &OnPointerEnter::PointerEnter, finger.Event);
}

bool Pointers::FollowsLastPress(Vec2 position, const Succession& closely) const
{
    return Time::Unscaled() - m_LastPress.At < closely.Seconds &&
           glm::distance(position, m_LastPress.Position) < closely.Units * Canvas::PixelsPerUnit();
}

bool Pointers::FollowsLastPress(Vec2 position) const
{
    return FollowsLastPress(position, CostsAtOnce(TargetOf(PointerTargetAt(position))) ? TappingOn : DoubleClick);
}

bool Pointers::IsLastTargetGone() const
{
    const SceneObject* const there = TargetOf(PointerTargetAt(m_LastPress.Position));
    return m_LastPress.OnNothing ? there != nullptr : !there || m_LastPress.Target != there;
}

// Many people double-click out of habit, or tap on through rewards. False: the press follows another one so soon that
// it isn't meant for what that has opened or uncovered.
bool Pointers::AcceptPress(Finger& finger)
{
    const Vec2 position = finger.Event.Position;
    SceneObject* const target = TargetOf(finger.Event.Hit.Get());
    const bool isSameTarget = target && m_LastPress.Target == target;
    const bool hasCome = !isSameTarget && (m_LastPress.TapsOn || IsLastTargetGone());
    const bool follows = FollowsLastPress(position, TappingOn), tapsOn = hasCome && follows;
    // A press on nothing opens nothing.
    finger.Repeats = !m_LastPress.OnNothing && FollowsLastPress(position, DoubleClick);

    const double now = Time::Unscaled();
    const bool isNewCost = tapsOn && CostsAtOnce(target);
    if (isNewCost && now - m_LastPress.MeantAt < Insistence) {
        const bool isQuick = now - m_LastPress.At < DoubleClick.Seconds;
        // What the last press was for is still there if that has opened this: a shop's question about something else.
        const bool isOpened = m_LastPress.Target && m_LastPress.Target->ActiveInTree();
        if (isQuick || (m_LastPress.InRow > 0 && (isOpened || m_LastPress.Opener != target))) {
            m_LastPress.At = now; // It takes a pause from here on.
            m_LastPress.InRow -= isQuick ? 0 : 1;
            return false;
        }
    }
    if (target && finger.Repeats && (hasCome || m_LastPress.IsReplaced))
        return false;
    const Ref<SceneObject> opener = target && m_LastPress.OnNothing ? m_LastPress.Opener
                                    : m_LastPress.InRow == 1        ? m_LastPress.Target
                                                                    : nullptr;
    m_LastPress = {.Target = target,
                   .Opener = follows ? opener : nullptr,
                   .Position = position,
                   .At = now,
                   .MeantAt = now,
                   .InRow = follows && !isNewCost ? m_LastPress.InRow + 1 : 1,
                   .OnNothing = !target,
                   .TapsOn = !target && tapsOn};
    return true;
}

void Pointers::ReplacePressed()
{
    m_LastPress.IsReplaced = true;
    for (auto& [pointer, finger] : m_Fingers)
        if (finger.Repeats)
            finger.Tapped = nullptr;
}

void Pointers::Press(Finger& finger)
{
    PointerEvent& event = finger.Event;
    if (finger.Down) { // The system swallowed the end of the last touch: its position is unknown.
        const Ref<SceneObject> hit = std::exchange(event.Hit, nullptr);
        Release(finger);
        event.Hit = hit;
    }
    if (!AcceptPress(finger))
        return;
    finger.Down = true;
    event.Delta = {0, 0};
    event.PressPosition = event.Position;
    event.Pressed = event.Hit;
    event.Dragged = Nearest<OnDrag>(event.Hit.Get());
    finger.Holding = Nearest<OnPointerDown, OnPointerUp>(event.Hit.Get());
    finger.Tapped = Nearest<OnClick>(event.Hit.Get());
    finger.Resting = Nearest<OnHold>(event.Hit.Get());
    finger.DownAt = Time::Unscaled();
    if (SceneObject* selected = Nearest<OnSelect>(event.Hit.Get()); std::exchange(m_Selected, selected) != selected)
        SendPointerEvent(m_Selected, &OnSelect::Select, event);
    SendPointerEvent(finger.Holding, &OnPointerDown::PointerDown, event);
    SendPointerEvent(event.Dragged, &OnDrag::DragPossible, event);
}

void Pointers::Move(Finger& finger)
{
    PointerEvent& event = finger.Event;
    if (!finger.Down)
        return;
    if (glm::distance(event.Position, event.PressPosition) > DragThreshold * Canvas::PixelsPerUnit()) {
        finger.Resting = nullptr;
        if (!finger.Dragging && event.Dragged)
            BeginDrag(finger);
    }
    if (finger.Dragging)
        NotifyDragged(finger, &OnDrag::Drag);
}

void Pointers::BeginDrag(Finger& finger)
{
    PointerEvent& event = finger.Event;
    finger.Dragging = true;
    finger.Tapped = nullptr;
    m_LastPress = {};
    if (finger.Holding != event.Dragged) // A control that is being scrolled is no longer pressed.
        SendPointerEvent(std::exchange(finger.Holding, nullptr), &OnPointerUp::PointerUp, event);
    NotifyDragged(finger, &OnDrag::DragBegin);
}

// The handler may redirect the drag; each receiver gets its own begin and end.
void Pointers::NotifyDragged(Finger& finger, void (OnDrag::*call)(PointerEvent&))
{
    PointerEvent& event = finger.Event;
    Ref<SceneObject> dragged = event.Dragged;
    SendPointerEvent(dragged, call, event);
    constexpr int MaxRedirects = 8; // Two handlers that pass it back and forth would loop for ever.
    for (int hands = 0; event.Dragged != dragged && hands < MaxRedirects; ++hands) {
        const Ref<SceneObject> next = event.Dragged;
        SendPointerEvent(dragged, &OnDrag::DragEnd, event);
        event.Dragged = dragged = next;
        SendPointerEvent(dragged, &OnDrag::DragBegin, event);
    }
    finger.Dragging = bool(event.Dragged);
}

void Pointers::Release(Finger& finger)
{
    PointerEvent& event = finger.Event;
    if (!std::exchange(finger.Down, false))
        return;
    SendPointerEvent(std::exchange(finger.Holding, nullptr), &OnPointerUp::PointerUp, event);
    if (std::exchange(finger.Dragging, false)) {
        const Ref<SceneObject> dragged = event.Dragged;
        SendPointerEvent(Nearest<OnDrop>(event.Hit.Get()), &OnDrop::Drop, event);
        SendPointerEvent(dragged, &OnDrag::DragEnd, event);
    } else if (finger.Tapped && finger.Tapped == Nearest<OnClick>(event.Hit.Get())) {
        SendPointerEvent(finger.Tapped, &OnClick::Click, event);
    }
    event.Pressed = event.Dragged = finger.Tapped = nullptr;
}
