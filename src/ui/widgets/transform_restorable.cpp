#include "ui/widgets/transform_restorable.h"

#include "engine/core/world.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/layout/layout.h"

REGISTER_COMPONENT(TransformRestorable, "TransformRestorable");

namespace {

struct StandIn final : Component
{
    Ref<SceneObject> For;
};
REGISTER_COMPONENT(StandIn, "StandIn");

SceneObject& LeaveStandIn(SceneObject& object, bool asCopy)
{
    SceneObject& standIn =
        asCopy ? Instantiate(object, object.Parent()) : World::Current().Create("RestoreSubstitution", object.Parent());
    standIn.Name("RestoreSubstitution");
    standIn.Add<StandIn>().For = object;
    standIn.Position(object.Position());
    standIn.Rotation(object.Rotation());
    const RectTransform* const rect = RectTransform::Of(object);
    if (!rect || asCopy)
        return standIn;
    RectTransform& place = RectTransform::Ensure(standIn);
    for (const auto& field : DescriptionFor<RectTransform>().Fields())
        field->Copy(rect, &place);
    const LayoutItem* const item = object.Get<LayoutItem>();
    LayoutItem& wish = standIn.Add<LayoutItem>();
    wish.Min = wish.Preferred = rect->Size();
    wish.Flexible = item ? item->Flexible : Vec2(0);
    wish.Ignore = item && item->Ignore;
    return standIn;
}

} // namespace

static bool IsToggledOn(const SceneObject& object)
{
    const Toggle* const toggle = object.Get<Toggle>();
    return toggle && toggle->On();
}

// A toggle that was turned on elsewhere turns off the others of its group only now.
static void RejoinGroup(const SceneObject& object)
{
    ToggleGroup* const group = object.GetInParents<ToggleGroup>();
    if (!group)
        return;
    for (Toggle* const other : group->Object().GetInChildren<Toggle>(true))
        if (&other->Object() != &object && other->Object().GetInParents<ToggleGroup>() == group)
            other->On(false);
    group->OnChange(group->Selected());
}

void TransformRestorable::StoreAndSetParent(SceneObject& parent, bool leaveCopy)
{
    SceneObject& object = Object();
    m_WasActive = object.Active();
    m_WasOn = IsToggledOn(object);
    m_RestorePosition = object.Position();
    m_RestoreRotation = object.Rotation();
    const std::size_t place = object.SiblingIndex();
    m_Substitution = LeaveStandIn(object, leaveCopy);

    RectTransform* const rect = RectTransform::Of(object);
    const Vec2 size = rect ? rect->Size() : Vec2(0);
    if (rect)
        m_RestorePlace = {rect->AnchorPreset(), rect->AnchorMin(),        rect->AnchorMax(),
                          rect->Pivot(),        rect->AnchoredPosition(), rect->SizeDelta()};
    object.Parent(&parent, true);
    m_Substitution->SiblingIndex(place);
    if (rect) { // Its size no longer depends on what is around it.
        rect->AnchorMin(Vec2(0.5f));
        rect->AnchorMax(Vec2(0.5f));
        rect->SizeDelta(size);
        if (const RectTransform* const around = RectTransform::Of(parent))
            rect->AnchoredPosition(Vec2(object.Position()) - around->Area().Center());
    }
    object.Active(true);
}

SceneObject& TransformRestorable::Original(SceneObject& object)
{
    const StandIn* const standIn = object.Get<StandIn>();
    return standIn && standIn->For ? *standIn->For : object;
}

void TransformRestorable::OnLateUpdate()
{
    if (m_Substitution)
        Object().WorldPosition(m_Substitution->WorldPosition());
}

void TransformRestorable::RestoreAndDestroy()
{
    SceneObject& object = Object();
    if (!m_Substitution)
        return Destroy(&object);
    const std::size_t place = m_Substitution->SiblingIndex();
    object.Parent(m_Substitution->Parent());
    object.SiblingIndex(place);
    object.Position(m_RestorePosition);
    object.Rotation(m_RestoreRotation);
    if (RectTransform* const rect = RectTransform::Of(object)) {
        rect->AnchorPreset(m_RestorePlace.AnchorPreset);
        rect->AnchorMin(m_RestorePlace.AnchorMin);
        rect->AnchorMax(m_RestorePlace.AnchorMax);
        rect->Pivot(m_RestorePlace.Pivot);
        rect->AnchoredPosition(m_RestorePlace.Position);
        rect->SizeDelta(m_RestorePlace.Size);
    }
    object.Active(m_WasActive);
    if (!m_WasOn && IsToggledOn(object))
        RejoinGroup(object);
    Destroy(this);
    OnDestroy();
}

// The stand-in leaves at once, and not at the end of the frame, so that a layout never sees both.
void TransformRestorable::OnDestroy()
{
    if (SceneObject* const standIn = m_Substitution.Get()) {
        m_Substitution = nullptr;
        standIn->Active(false);
        Destroy(standIn);
    }
}
