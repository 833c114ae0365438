// The testers' panel in the capture HUD: edits the tuning record, and applies some changes to the running fight. The
// setting EnableCaptureDebugger shows the button that opens it.
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "capture/testers/my_debugger.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/slider.h"
#include "kit/tools/scene_tools.h"
#include "ui/windows/message_box.h"

namespace {

struct TuningRow
{
    std::string_view Name; // Of its object.
    std::string_view Label;
    std::variant<int MYDebugger::*, float MYDebugger::*> Field;
    float Min = 0, Max = 0; // Of a slider; without a range it is a number field.
    void (*Apply)(KSCaptureWorld& world, float value) = nullptr;
};

void SetAlienHPMax(KSCaptureWorld& world, float)
{
    world.Target()->HPMax(MYDebugger::Save().AlienHPMax);
    KSCaptureWorld::UI().AlienHealthBar->UpdateBar(world.Target()->HPMax(), world.Target()->HPMax(), false);
}

void SetAgentHPMax(KSCaptureWorld& world, float)
{
    world.Avatar().ResetHP(MYDebugger::Save().AgentHPMax);
    KSCaptureWorld::UI().AgentHealthBar->UpdateBar(world.Avatar().HPMax, world.Avatar().HPMax, false);
}

const TuningRow TuningRows[] = {
    {"Timer", "Timer:{0} min", &MYDebugger::Timer, 1, 10},
    {"CrosshairSpeed", "Speed:{0:0.0}", &MYDebugger::CrosshairSpeed, 0.2f, 5,
     [](KSCaptureWorld& world, float value) { world.Target()->Crosshair().Duration(value); }},
    {"CrosshairMove", "Move:{0}", &MYDebugger::CrosshairMove, 0, 3,
     [](KSCaptureWorld& world, float value) { world.Target()->Crosshair().Move(value); }},
    {"AlienHPMax", "HPMax:{0}", &MYDebugger::AlienHPMax, 0, 0, SetAlienHPMax},
    {"AlienDamage", "Damage:{0}", &MYDebugger::AlienDamage},
    {"AgentHPMax", "HPMax:{0}", &MYDebugger::AgentHPMax, 0, 0, SetAgentHPMax},
    {"AgentDamage", "Damage:{0}", &MYDebugger::AgentDamage},
    {"RateOfFire", "RateOfFire:{0:0.0}", &MYDebugger::RateOfFire, 0.5f, 10,
     [](KSCaptureWorld& world, float) { world.Gun()->Assign(); }},
    {"Ammo", "Ammo:{0}", &MYDebugger::Ammo, 1, 50},
    {"JumpProbability", "Jump:{0}", &MYDebugger::JumpProbability, 0, 100},
    {"ActionPoint", "ActionPoint:{0:0.0}", &MYDebugger::ActionPoint, 1, 20,
     [](KSCaptureWorld& world, float value) { world.Target()->SimpleBehaviour().ActionPoint(value); }},
    {"BulletSpeed", "BulletSpeed:{0}", &MYDebugger::BulletSpeed, 1, 100},
    {"ScanAngle", "ScanAngle:{0}", &MYDebugger::ScanAngle, 5, 90},
    {"AlienYAxis", "AlienYAxis:{0}", &MYDebugger::AlienYAxis, 0, 10},
    {"AlienDistance", "AlienDistance:{0}", &MYDebugger::AlienDistance, 1, 20},
    {"AlienScale", "AlienScale:{0}", &MYDebugger::AlienScale, 0.1f, 5},
};

class KSCaptureDebug final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Rows", &KSCaptureDebug::m_Rows);
        type.Field("SliderRow", &KSCaptureDebug::m_SliderRow);
        type.Field("NumberRow", &KSCaptureDebug::m_NumberRow);
        type.Method("Toggle", &KSCaptureDebug::Toggle);
        type.Method("OnGUISave", &KSCaptureDebug::OnGUISave);
        type.Method("OnGUIDefault", &KSCaptureDebug::OnGUIDefault);
    }

    void OnEnable() override
    {
        KSCoreTools::DestroyChildren(*m_Rows);
        for (const TuningRow& row : TuningRows)
            AddRow(row);
    }

private:
    static double ValueOf(const TuningRow& row)
    {
        return std::visit([](auto field) -> double { return MYDebugger::Save().*field; }, row.Field);
    }

    static void ShowLabel(const TuningRow& row, const Ref<Label>& label)
    {
        SetText(label,
                std::visit([&row](auto field) { return Format(row.Label, MYDebugger::Save().*field); }, row.Field));
    }

    static void Change(const TuningRow& row, double value, const Ref<Label>& label)
    {
        if (const auto* const whole = std::get_if<int MYDebugger::*>(&row.Field))
            MYDebugger::Save().** whole = static_cast<int>(std::lrint(value));
        else
            MYDebugger::Save().*std::get<float MYDebugger::*>(row.Field) = static_cast<float>(value);
        ShowLabel(row, label);
        if (row.Apply && KSCaptureWorld::Instance->Target())
            row.Apply(*KSCaptureWorld::Instance, static_cast<float>(ValueOf(row)));
    }

    void AddRow(const TuningRow& row)
    {
        SceneObject& object = Instantiate(row.Max > row.Min ? *m_SliderRow : *m_NumberRow, m_Rows.Get());
        object.Name(std::string(row.Name));
        object.Active(true);
        object.Find("Name")->Get<Label>()->Text(std::string(row.Name));
        const Ref<Label> label = object.Find("Value")->Get<Label>();
        ShowLabel(row, label);
        for (Slider* slider : object.GetInChildren<Slider>()) {
            slider->Min = row.Min;
            slider->Max = row.Max;
            slider->Show(static_cast<float>(ValueOf(row)));
            slider->OnChange.Add(*this, [&row, label](float value) { Change(row, value, label); });
        }
        for (InputFieldEx* input : object.GetInChildren<InputFieldEx>()) {
            input->text(std::to_string(std::lrint(ValueOf(row))));
            input->onValueChange.Add(*this, [&row, label](const std::string& text) {
                if (const auto number = Numbers::ParseInt32(text))
                    Change(row, *number, label);
            });
        }
    }

    void Toggle() { Object().Active(!Object().Active()); }

    void OnGUISave()
    {
        MYDebugger::Store();
        UIMessage::Instance->PopHint("SAVE", 2);
    }

    void OnGUIDefault()
    {
        MYDebugger::Save() = {};
        OnEnable();
    }

    Ref<SceneObject> m_Rows, m_SliderRow, m_NumberRow;
};

REGISTER_COMPONENT(KSCaptureDebug, "CaptureDebug");

} // namespace
