#include "guide/training/unit_marks.h"

#include "battle/battle_module.h"
#include "engine/core/handlers.h"
#include "engine/graphics/screen.h"
#include "engine/ui/screen_point.h"
#include "guide/training/training_behaviour.h"
#include "guide/window/screen_bounds.h"

namespace Guides {

REGISTER_COMPONENT(TrainingUnitMarker, "TrainingUnitMarker");

SceneObject* TrainingUnitMarker::CreateMark(SceneObject& parent, const Template& mark, const SceneObject& target)
{
    const UnitView* const unit = target.Get<UnitView>();
    const Camera* const camera = SceneCamera();
    const auto bounds = camera ? BoundsOnScreen(*camera, unit ? unit->Model() : target) : std::nullopt;
    if (!bounds)
        return nullptr;
    const auto toParent = [&](Vec2 point) {
        return PointOn(parent, {point.x, Screen::Size().y - point.y}).value_or(Vec2(0));
    };
    const Vec2 low = toParent(bounds->Min), high = toParent(bounds->Max());
    SceneObject& made = Instantiate(mark, &parent);
    RectTransform& place = RectTransform::Ensure(made);
    place.AnchoredPosition((low + high) * 0.5f - RectTransform::Ensure(parent).Area().Center());
    place.SizeDelta(high - low);
    made.Active(true);
    return &made;
}

std::vector<Ref<SceneObject>> TrainingUnitMarker::Realize(const std::vector<Ref<SceneObject>>& targets)
{
    std::vector<Ref<SceneObject>> marks;
    for (const Ref<SceneObject>& target : targets) {
        marks.emplace_back(CreateMark(*m_MarkRoot, *m_3DMarkPrefab, *target));
        if (m_RemoveMethod == RemoveMethod::OnDead && marks.back() && target->Get<UnitView>())
            StartTask(DestroyOnDead(marks.back(), target));
    }
    return marks;
}

// Not just hidden, as by the camera of a special attack.
static bool IsDead(const Ref<SceneObject>& unit)
{
    const UnitView* const view = unit ? unit->Get<UnitView>() : nullptr;
    return !view || view->Unit().IsDeadOrWillDestroy();
}

Routine TrainingUnitMarker::DestroyOnDead(Ref<SceneObject> mark, Ref<SceneObject> unit)
{
    while (!IsDead(unit))
        co_await NextFrame();
    if (mark)
        Destroy(mark.Get());
}

Routine TrainingUnitMarker::Run()
{
    if (m_Delay > 0)
        co_await Seconds(m_Delay);
    PauseBattle(true);
    if (m_StoryBoard)
        co_await m_StoryBoard->Show(*this, false, true);
    std::vector<Ref<SceneObject>> targets;
    m_Locator->GetMultipleObjects(targets);
    const std::vector<Ref<SceneObject>> marks = Realize(targets);
    if (m_StoryBoard) {
        co_await m_StoryBoard->WaitClick();
        co_await m_StoryBoard->Hide(*this);
    }
    if (m_RemoveMethod == RemoveMethod::OnStepFinished)
        for (const Ref<SceneObject>& mark : marks)
            if (mark)
                Destroy(mark.Get());
    PauseBattle(false);
}

namespace {

// The player fights on, until a unit has fallen.
class TrainingWaitUnitDead final : public TrainingModule
{
    Routine Run() override
    {
        const Ref<SceneObject> unit = m_Locator->GetSingleObject();
        TrainingBehaviour::Instance->BlockRaycast(false);
        while (!IsDead(unit))
            co_await NextFrame();
        TrainingBehaviour::Instance->BlockRaycast(true);
        if (m_Delay > 0)
            co_await Seconds(m_Delay);
        if (m_StoryBoard)
            co_await Say(true);
    }
};
REGISTER_COMPONENT(TrainingWaitUnitDead, "TrainingWaitUnitDead");

// The player chooses the target: the hand taps an enemy, and nothing else can be touched.
class TrainingChooseTarget final : public TrainingModule
{
public:
    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("Mark", &TrainingChooseTarget::m_Mark);
    }

private:
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        while (!WLBattle::Instance->UnitAwaitingCommand())
            co_await NextFrame();
        const Ref<SceneObject> unit = m_Locator->GetSingleObject();
        if (!unit) // It has fallen already.
            co_return;
        PauseBattle(true);
        co_await m_StoryBoard->Show(*this, false, true);
        const Ref<SceneObject> mark = TrainingUnitMarker::CreateMark(m_StoryBoard->Object(), *m_Mark, *unit);
        if (mark) {
            co_await UIGesture::WaitClickedAndDestroy(m_StoryBoard->ShowTouch(*mark));
            PointerEvent tap;
            CallHandlers<OnPointerDown>(*unit, [&](OnPointerDown& handler) { handler.PointerDown(tap); });
            CallHandlers<OnPointerUp>(*unit, [&](OnPointerUp& handler) { handler.PointerUp(tap); });
            Destroy(mark.Get());
        }
        co_await m_StoryBoard->Hide(*this);
        PauseBattle(false);
    }

    Asset<Template> m_Mark;
};
REGISTER_COMPONENT(TrainingChooseTarget, "TrainingChooseTarget");

} // namespace

} // namespace Guides
