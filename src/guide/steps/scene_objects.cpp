// Statements that change objects of the scene, the time, and stored values.
#include "app/location_permission.h"
#include "app/platform.h"
#include "app/tools/placement.h"
#include "base/dates.h"
#include "base/numbers.h"
#include "engine/graphics/renderer.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/steps/time_scale.h"
#include "guide/steps/together.h"
#include "guide/window/guide_window.h"
#include "guide/window/pulsing.h"
#include "kit/guide_flags.h"
#include "kit/tools/scene_tools.h"

#include <glm/common.hpp>

namespace Guides {

namespace {

enum class Switch
{
    Add,
    Remove
};
// The texts stand in the order of the enumerators, here and in the other Names functions, so a new
// enumerator needs its text at the same place.
EnumNames Names(Switch) { return {"Add", "Remove"}; }

enum class Ability
{
    Enable,
    Disable
};
EnumNames Names(Ability) { return {"Enable", "Disable"}; }

// Moving things

enum class TransformType
{
    Transform,
    RectTransform
};
EnumNames Names(TransformType) { return {"Transform", "RectTransform"}; }

enum class TransformData
{
    LocalPosition,
    LocalRotation,
    LocalScale
};
EnumNames Names(TransformData) { return {"LocalPosition", "LocalRotation", "LocalScale"}; }

// One movement as the guide's data gives it. Find looks up the object, Apply writes one value to
// it, and Animate uses both to carry the value from From to To.
struct StepInfo
{
    static void Describe(auto& type)
    {
        type.Field("GoPath", &StepInfo::GoPath);
        type.Field("GoParentPathTemp", &StepInfo::GoParentPathTemp);
        type.Field("GoPathTemp", &StepInfo::GoPathTemp);
        type.Field("TType", &StepInfo::TType);
        type.Field("TDType", &StepInfo::TDType);
        type.Field("HandleObjectActive", &StepInfo::HandleObjectActive);
        type.Field("ActiveObject", &StepInfo::ActiveObject);
        type.Field("From", &StepInfo::From);
        type.Field("To", &StepInfo::To);
        type.Field("InterpolateValue", &StepInfo::InterpolateValue);
        type.Field("Period", &StepInfo::Period);
    }

    // Tries GoPath first, inactive objects included. The pair of parent and name is a fallback,
    // used only when both are filled in. The result may be null, and Animate then skips the step.
    SceneObject* Find() const
    {
        SceneObject* const found = ObjectFinder(GoPath).FindInactive();
        if (found || GoParentPathTemp.empty() || GoPathTemp.empty())
            return found;
        return KSGameTools::Find(GoParentPathTemp, GoPathTemp, true);
    }

    // Scale and rotation are written the same way for both kinds of transform, so TType matters
    // only for a position. With a RectTransform the value (10, 20, 5) sets the anchored position
    // (10, 20) and its z is dropped. An object that has no RectTransform gets its ordinary
    // position set instead, even if TType asks for one.
    void Apply(SceneObject& object, Vec3 value) const
    {
        RectTransform* const rect = TType == TransformType::RectTransform ? RectTransform::Of(object) : nullptr;
        if (TDType == TransformData::LocalScale)
            object.Scale(value);
        else if (TDType == TransformData::LocalRotation)
            object.Euler(value);
        else if (rect)
            rect->AnchoredPosition(Vec2(value));
        else
            object.Position(value);
    }

    std::string GoPath, GoParentPathTemp, GoPathTemp;
    TransformType TType = TransformType::Transform;
    TransformData TDType = TransformData::LocalPosition;
    // ActiveObject counts only if HandleObjectActive is set. Otherwise the object stays as active
    // or inactive as it was.
    bool HandleObjectActive = false, ActiveObject = false;
    Vec3 From{0}, To{0};
    float InterpolateValue = 0; // The fraction of the rest in each thirtieth of a second.
    float Period = 0;           // In seconds of real time.
};

// Takes its step by value, so the routine has its own copy through all the frames for which it is
// suspended.
Routine Animate(StepInfo step)
{
    // Held as a Ref and tested again after each wait, because the object can be destroyed while
    // the movement runs.
    const Ref<SceneObject> object = step.Find();
    if (!object)
        co_return;
    if (step.HandleObjectActive)
        object->Active(step.ActiveObject);
    // The object jumps to From before the first wait, wherever it stood until now.
    Vec3 value = step.From;
    step.Apply(*object, value);
    // Measured on the real clock, so a changed time scale does not alter how long it lasts. With a
    // Period of 0 the body never runs and the object goes on to To within the same frame.
    for (const double end = Time::Real() + step.Period; Time::Real() < end; co_await NextFrame()) {
        if (!object)
            co_return;
        // Each frame covers a fraction of what is left, so the movement starts fast and slows
        // down. From 0 to 100 with a frame's fraction of 0.5 it passes 50, 75 and 87.5.
        // FractionOfFrame turns the stored fraction into the one for this frame.
        value = glm::mix(value, step.To, FractionOfFrame(step.InterpolateValue));
        step.Apply(*object, value);
    }
    // The steps above only come closer to the target, so the exact end value is set here.
    if (object)
        step.Apply(*object, step.To);
}

enum class TransformOrder
{
    Simultaneous,
    Individual
};
EnumNames Names(TransformOrder) { return {"Simultaneous", "Individual"}; }

// Individual plays the steps one after the other, Simultaneous plays them side by side and ends
// with the longest. Steps of 1 and 2 seconds take about 3 seconds in the first case and about 2 in
// the second.
GUIDE_STATEMENT(GuideStatementObjectTransform, ("EType", "Steps"),
                [](TransformOrder order, std::vector<StepInfo> steps) -> Routine {
                    std::vector<Routine> together;
                    for (const StepInfo& step : steps)
                        if (order == TransformOrder::Individual)
                            co_await Animate(step);
                        else
                            together.push_back(Animate(step));
                    // For Individual the list is still empty here, and RunTogether returns without
                    // waiting.
                    co_await RunTogether(std::move(together));
                    co_await NextFrame();
                });

// Switching things

enum class ButtonStep
{
    Add,
    Remove,
    interactable
};
EnumNames Names(ButtonStep) { return {"Add", "Remove", "interactable"}; }

// Adds, removes or switches a button. The third argument matters only for interactable, where
// Enable lets the button be used and Disable does not. That switch goes through UIGuideMachine
// under a name made from the path, while adding and removing act on the object directly.
GUIDE_STATEMENT(GuideStatementObjectButtonOperation, ("GoPath", "Operation", "action"),
                [](ObjectFinder finder, ButtonStep operation, Ability action) {
                    SceneObject* const object = finder.Need();
                    Button* const button = object ? object->Get<Button>() : nullptr;
                    // Each branch tests for what it needs: Add does nothing if there is a button
                    // already, so repeating it gives no second one, and the other two do nothing
                    // without a button.
                    if (operation == ButtonStep::Add && object && !button)
                        object->Add<Button>();
                    else if (operation == ButtonStep::Remove && button)
                        Destroy(button);
                    else if (operation == ButtonStep::interactable && button)
                        UIGuideMachine::Instance->Allow(
                            "Button " + finder.Path(), action == Ability::Enable,
                            [control = Ref<Control>(button)](bool allow) { SetInteractable(control, allow); });
                });

// Starts or ends the pulsing of several objects with the same scale and the same pace. Each object
// gets its own entry in UIGuideMachine, named by its path.
GUIDE_STATEMENT(GuideStatementObjectPulsingOperation,
                ("Operation", "Finders", "ScaleMultiplier", "GoPeriod", "GoInterpolateValue", "BackPeriod",
                 "BackInterpolateValue"),
                [](Switch operation, std::vector<ObjectFinder> finders, float scale, float goPeriod,
                   float goInterpolate, float backPeriod, float backInterpolate) {
                    for (const ObjectFinder& finder : finders) {
                        const Ref<SceneObject> object =
                            operation == Switch::Add ? finder.Need() : finder.FindGameObject();
                        // Captures by value, so that it does not depend on the variables of the
                        // loop. It handles both directions: it shows the pulsing, or destroys the
                        // component if there is one. A missing object makes it do nothing.
                        const auto pulse = [=](bool rests) {
                            if (object && !rests)
                                KSCoreTools::GetAddComponent<UIPulsing>(*object).ShowPulsing(
                                    scale, {goPeriod, goInterpolate}, {backPeriod, backInterpolate});
                            else if (UIPulsing* const pulsing = object ? object->Get<UIPulsing>() : nullptr)
                                Destroy(pulsing);
                        };
                        // What is allowed here is rest, the opposite of pulsing. Add therefore
                        // passes false, which reaches pulse as rests == false and starts the
                        // pulsing, while Remove passes true and ends it.
                        UIGuideMachine::Instance->Allow("Rest of " + finder.Path(), operation == Switch::Remove, pulse);
                    }
                });

// Whether the object and what is on it take taps.
GUIDE_STATEMENT(GuideStatementGraphicRaycasterOperation, ("GoPath", "Operation"),
                [](ObjectFinder finder, Ability operation) {
                    SceneObject* const object = finder.Need();
                    if (!object)
                        return;
                    // The switch works through a Group, which is added to the object if it has
                    // none.
                    const Ref<Group> group = KSCoreTools::GetAddComponent<Group>(*object);
                    UIGuideMachine::Instance->Allow("Taps " + finder.Path(), operation == Ability::Enable,
                                                    [group](bool allow) {
                                                        // The group may have been destroyed along with its
                                                        // object by the time this is called.
                                                        if (group)
                                                            group->Hits(allow);
                                                    });
                });

// Finds the object by its parent's name and its own. If it is missing or has no Renderer, nothing
// changes.
GUIDE_STATEMENT(GuideStatementSetRender, ("GoParentName", "GoName", "RenderQueueValue"),
                [](std::string parent, std::string name, int order) {
                    const SceneObject* const object = KSGameTools::Find(parent, name, true);
                    if (Renderer* const renderer = object ? object->Get<Renderer>() : nullptr)
                        renderer->Order = order;
                });

GUIDE_STATEMENT(GuideStatementSetTimeScale, ("TimeScale"), [](float scale) -> Routine {
    SetGuideTimeScale(scale);
    co_await NextFrame();
});

struct GuideStatementSetTipBackground : GuideStatement
{
    static void Describe(auto& type) { type.Field("_Show", &GuideStatementSetTipBackground::Show); }
    Routine Execute() const override
    {
        if (Show)
            UIGuideWindow::Instance->ForceTipBackground();
        else
            UIGuideWindow::Instance->ClearTipBackground();
        // The work is already done, so the routine handed back is empty. The other Execute methods
        // here do the same.
        return {};
    }
    bool Show = true;
};
GUIDE_CLASS(GuideStatementSetTipBackground);

// Storing values

enum class PreferenceType
{
    String,
    Number,
    Integer
};
EnumNames Names(PreferenceType) { return {"String", "Number", "Integer"}; }

// Stores one value under a key. The value comes as text whatever its type, and Type decides how it
// is parsed and which kind of setting is written.
struct GuideStatementSetPlayerPreference : GuideStatement
{
    static void Describe(auto& type)
    {
        using This = GuideStatementSetPlayerPreference;
        type.Field("Type", &This::Type);
        type.Field("IsGuideKey", &This::IsGuideKey);
        type.Field("Key", &This::Key);
        type.Field("Value", &This::Value);
    }
    Routine Execute() const override
    {
        // An empty value counts as missing, so this statement cannot store an empty text.
        if (Key.empty() || Value.empty())
            return {};
        const std::string key = IsGuideKey ? GuideFlags::SettingOf(Key) : Key;
        // A number that cannot be parsed is not stored, and the old setting stays. The tests build
        // a chain: for an Integer "7" the real number parses too, but the test of Type fails
        // there, and the last branch stores 7.
        if (Type == PreferenceType::String)
            StoredSettings::SetText(key, Value);
        else if (const auto real = Numbers::ParseReal(Value); real && Type == PreferenceType::Number)
            StoredSettings::SetFloat(key, static_cast<float>(*real));
        else if (const auto whole = Numbers::ParseInt32(Value); whole && Type == PreferenceType::Integer)
            StoredSettings::SetInt(key, *whole);
        StoredSettings::Save();
        return {};
    }
    PreferenceType Type = PreferenceType::Integer;
    // If set, the key goes through GuideFlags::SettingOf first. If not, it is used exactly as
    // written.
    bool IsGuideKey = true;
    std::string Key, Value;
};
GUIDE_CLASS(GuideStatementSetPlayerPreference);

// A time so long from now, or just its seconds.
struct GuideStatementSetEpochSecondsKey : GuideStatement
{
    static void Describe(auto& type)
    {
        using This = GuideStatementSetEpochSecondsKey;
        type.Field("_IsGuideKey", &This::IsGuideKey);
        type.Field("_Key", &This::Key);
        type.Field("_RelatedToCurrent", &This::RelatedToCurrent);
        type.Field("_Days", &This::Days);
        type.Field("_Hours", &This::Hours);
        type.Field("_Minutes", &This::Minutes);
        type.Field("_Seconds", &This::Seconds);
    }
    Routine Execute() const override
    {
        if (Key.empty())
            return {};
        // The parts are simply added up, so none has to stay below its usual limit: 1 day, 2 hours
        // and 30 minutes give 86400 + 7200 + 1800 = 95400, and 90 minutes are as good as 1 hour
        // and 30.
        const std::int64_t seconds = Days * Dates::SecondsPerDay + Hours * 3600 + Minutes * 60 + Seconds;
        StoredSettings::SetInt(IsGuideKey ? GuideFlags::SettingOf(Key) : Key,
                               seconds + (RelatedToCurrent ? Time::UtcSeconds() : 0));
        StoredSettings::Save();
        return {};
    }
    bool IsGuideKey = true, RelatedToCurrent = true;
    std::string Key;
    int Days = 0, Hours = 0, Minutes = 0, Seconds = 0;
};
GUIDE_CLASS(GuideStatementSetEpochSecondsKey);

GUIDE_STATEMENT(GuideStatementOpenLocationSetting, (), [] {
    if (Program::CheckPermissionDenied())
        Program::CheckAndRequestPermission(); // After a refusal it opens the settings.
});

} // namespace

} // namespace Guides
