/*
 * Answers ray casts and turns the paths of moving bodies into begin and end calls on handlers.
 * Frame runs fixed steps for the game time that has passed. Each step moves the bodies, refreshes
 * the tree, gathers touches with FindTouches and hands them to Report in order of distance. Report
 * compares them with m_Touching, the pairs kept from earlier steps. UpdateTree has to run before
 * the tree is queried, since the tree's indices are positions in m_Colliders.
 */
#include "engine/physics/physics.h"

#include "engine/core/handlers.h"
#include "engine/core/vectors.h"

REGISTER_SYSTEM(Physics);

namespace {

// Layer n is bit n of the mask: a mask of 5 accepts layers 0 and 2.
bool OnLayers(const Collider& collider, std::uint32_t mask) { return mask >> collider.Object().Layer() & 1; }

Rigidbody* BodyOf(const Collider& collider) { return collider.Object().GetInParents<Rigidbody>(); }

template <class Handler, class Call> void NotifyCollider(Collider& collider, Call call)
{
    const Rigidbody* body = BodyOf(collider);
    CallHandlers<Handler>(collider.Object(), call);
    // If the body sits on the collider's own object, its handlers have just been called.
    if (body && &body->Object() != &collider.Object())
        CallHandlers<Handler>(body->Object(), call);
}

void NotifyBegin(Collider& own, Collider& other, bool trigger, Vec3 point)
{
    if (trigger)
        NotifyCollider<OnTrigger>(own, [&](OnTrigger& handler) { handler.TriggerEnter(other); });
    else
        NotifyCollider<OnContact>(own, [&](OnContact& handler) { handler.ContactBegin({own, other, point}); });
}

void NotifyEnd(Collider& own, Collider& other, bool trigger)
{
    if (trigger)
        NotifyCollider<OnTrigger>(own, [&](OnTrigger& handler) { handler.TriggerExit(other); });
    else
        NotifyCollider<OnContact>(own, [&](OnContact& handler) { handler.ContactEnd(other); });
}

} // namespace

bool Physics::Touch::SamePair(const Touch& touch) const
{
    // When two bodies meet, each finds the touch from its own side, so the order doesn't count.
    return (Mover == touch.Mover && Other == touch.Other) || (Mover == touch.Other && Other == touch.Mover);
}

void Physics::Add(Collider& collider)
{
    m_Colliders.push_back({&collider, {}});
    m_TreeDirty = true;
}

// Its contacts end here, so that a pooled projectile that is reused immediately reports them again.
void Physics::Remove(Collider& collider)
{
    std::erase_if(m_Colliders, [&](const Entry& entry) { return entry.Shape == &collider; });
    // Erasing shifts the entries behind it, so the tree's indices are stale until it is rebuilt.
    m_TreeDirty = true;
    const auto involved = [&](const Touch& touch) {
        return touch.Mover.Get() == &collider || touch.Other.Get() == &collider;
    };
    // The ended touches leave m_Touching before a handler runs, because a handler may disable
    // another collider and so come back here.
    std::vector<Touch> ended;
    std::ranges::copy_if(m_Touching, std::back_inserter(ended), involved);
    std::erase_if(m_Touching, involved);
    for (const Touch& touch : ended) {
        NotifyEnd(*touch.Mover, *touch.Other, touch.Trigger);
        NotifyEnd(*touch.Other, *touch.Mover, touch.Trigger);
    }
}

void Physics::UpdateTree()
{
    // After Invalidate the optional is empty and equals no frame number, which forces the pass
    // below.
    if (m_CheckedInFrame == Time::Frame() && !m_TreeDirty)
        return;
    m_CheckedInFrame = Time::Frame();
    for (Entry& entry : m_Colliders) {
        const Volume now = entry.Shape->WorldVolume();
        // The volume is stored even if the tree is already dirty, as the rebuild reads it from
        // here. When nothing has changed, the old tree stays.
        m_TreeDirty |= std::exchange(entry.Where, now) != now;
    }
    if (!std::exchange(m_TreeDirty, false))
        return;
    std::vector<Bounds> boxes;
    for (const Entry& entry : m_Colliders)
        boxes.push_back(entry.Where.GetBounds());
    m_Tree.Build(boxes);
}

std::optional<RaycastHit> Physics::Raycast(Vec3 origin, Vec3 direction, float maxDistance, std::uint32_t mask)
{
    UpdateTree();
    // Distances along the ray are in world units only if the direction has length 1.
    direction = Normalized(direction);
    std::optional<RaycastHit> hit;
    m_Tree.Query([&](const Bounds& box) { return box.Entry(origin, direction, maxDistance).has_value(); },
                 [&](std::size_t index) {
                     const Entry& entry = m_Colliders[index];
                     const auto distance = entry.Where.Sweep(origin, direction, maxDistance);
                     // An empty distance compares as false, and 0 means that the ray starts
                     // inside.
                     if (distance > 0.0f && OnLayers(*entry.Shape, mask)) {
                         // Both lambdas share maxDistance, so each hit shortens the ray: after one
                         // at 7, a box that begins at 9 is skipped.
                         maxDistance = *distance;
                         hit = RaycastHit{entry.Shape, origin + direction * *distance, *distance};
                     }
                 });
    return hit;
}

void Physics::Frame()
{
    constexpr float Rounding = 1e-5f; // Frames of exactly one step must not alternate between zero and two steps.
    // The remainder carries over: 0.05 seconds run two steps and leave 0.01. Time is used up even
    // with nothing to step, so that no backlog awaits the first body. Remaining touches still need
    // a step to end once the last body is gone.
    for (m_Accumulator += Time::Delta(); m_Accumulator >= StepTime - Rounding; m_Accumulator -= StepTime)
        if (!m_Bodies.empty() || !m_Touching.empty())
            Step();
}

void Physics::Step()
{
    // Handlers may enable or disable bodies, which changes m_Bodies, hence the copy and the check.
    for (const Ref<Rigidbody>& body : std::vector(m_Bodies)) {
        if (!body->Running())
            continue;
        SceneObject& object = body->Object();
        // Taken before the handlers run, so that a move made in FixedStep is swept too.
        if (!body->m_SweptTo)
            body->m_SweptTo = object.WorldPosition();
        CallHandlers<OnFixedStep>(object, [](OnFixedStep& handler) { handler.FixedStep(StepTime); });
        if (body->Kinematic)
            continue;
        // Velocity changes before the position does: from rest, a gravity of -10 gives -0.2 and a
        // move of -0.004 in the first step.
        body->Velocity += body->Gravity * StepTime;
        if (body->Velocity != Vec3(0))
            object.WorldPosition(object.WorldPosition() + body->Velocity * StepTime);
    }

    // The tree may already have been refreshed in this frame, before the bodies moved.
    Invalidate();
    UpdateTree();
    std::vector<Touch> touches;
    for (const Ref<Rigidbody>& body : m_Bodies)
        FindTouches(*body, touches);
    // What was touched first is reported first. If its handler disables the mover, Report skips
    // the touches farther along.
    std::ranges::stable_sort(touches, {}, &Touch::Distance);
    Report(touches);
    Invalidate(); // The frame's updates will move objects again.
}

void Physics::FindTouches(Rigidbody& body, std::vector<Touch>& touches)
{
    const Vec3 position = body.Object().WorldPosition();
    // Stores the present position as the start of the next sweep and returns the previous one.
    // After a teleport there is none, and the way is zero.
    const Vec3 way = position - std::exchange(body.m_SweptTo, position).value_or(position);
    const float length = glm::length(way);
    for (Collider* mover : body.Object().GetInChildren<Collider>()) {
        // A collider below a nested body belongs to that body's own sweep.
        if (!mover->Running() || BodyOf(*mover) != &body)
            continue;
        // A box is swept as the largest sphere inside it, and tested as itself where it ends up.
        const Volume end = mover->WorldVolume();
        // Half sizes of 2, 1 and 0.5 give a radius of 0.5. A sphere has half sizes of 0 and keeps
        // its own radius.
        const float radius = end.Radius + std::min({end.HalfSize.x, end.HalfSize.y, end.HalfSize.z});
        const Vec3 start = end.Center - way, direction = Normalized(way);
        // The bounds at both ends joined cover the whole straight path.
        const Bounds bounds = end.GetBounds(), swept = bounds.Joined({bounds.Min - way, bounds.Max - way});
        const auto test = [&](std::size_t index) {
            const Entry& other = m_Colliders[index];
            if (BodyOf(*other.Shape) == &body || mover->Ignores(*other.Shape))
                return;
            // Touching at the start alone is the last step's contact, not this one's.
            std::optional<float> distance = other.Where.Sweep(start, direction, length, radius);
            // Neither an empty distance nor 0 passes the first test; such a pair counts only if
            // the shapes overlap at the end.
            if (!(distance > 0.0f) && !other.Where.Overlaps(end))
                return;
            // An overlap that the sweep missed counts as touched at the end of the way.
            const float travelled = distance.value_or(length);
            touches.push_back({mover, other.Shape, mover->Trigger || other.Shape->Trigger,
                               other.Where.ClosestPoint(start + direction * travelled), travelled});
        };
        m_Tree.Query([&](const Bounds& box) { return box.Overlaps(swept); }, test);
    }
}

// Handlers may disable colliders, which changes m_Touching.
void Physics::Report(const std::vector<Touch>& touches)
{
    const auto among = [](const std::vector<Touch>& list, const Touch& touch) {
        return std::ranges::any_of(list, [&](const Touch& known) { return known.SamePair(touch); });
    };
    // An earlier handler may have ended this pair through Remove. Then nothing is erased, and the
    // end isn't reported twice.
    for (const Touch& touch : std::vector(m_Touching))
        if (!among(touches, touch) &&
            std::erase_if(m_Touching, [&](const Touch& known) { return known.SamePair(touch); }) > 0) {
            NotifyEnd(*touch.Mover, *touch.Other, touch.Trigger);
            NotifyEnd(*touch.Other, *touch.Mover, touch.Trigger);
        }
    // Pairs in m_Touching are skipped, both those that last from an earlier step and those that
    // two bodies found twice in this one.
    for (const Touch& touch : touches)
        if (touch.Mover->Running() && touch.Other->Running() && !among(m_Touching, touch)) {
            // The mover is notified last: it is the one most likely to be destroyed.
            m_Touching.push_back(touch);
            NotifyBegin(*touch.Other, *touch.Mover, touch.Trigger, touch.Point);
            NotifyBegin(*touch.Mover, *touch.Other, touch.Trigger, touch.Point);
        }
}
