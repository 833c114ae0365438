// EXERCISE_WINDOW: picks the race of the opponent in a practice battle, and remembers it.
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/toggle.h"
#include "kit/saved_keys.h"
#include "progression/deck/deck_windows.h"
#include "ui/windows/animated_window.h"

class UIExerciseWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Races", &UIExerciseWindow::m_RaceToggles);
        type.Method("Start", &UIExerciseWindow::OnStartButtonClicked);
        type.Method("StartField", &UIExerciseWindow::OnFieldButtonClicked);
    }

    int selectedRace() const { return std::max(m_RaceToggles->Selected(), 0); }

    void OnCreate() override
    {
        UIAnimatedWindow::OnCreate();
        m_RaceToggles->Select(static_cast<int>(StoredSettings::Int(KSGlobalDefine::SAVEKEY_SIMULATE_RACE)));
    }

    void OnStartButtonClicked() { Simulate(RememberRace()); }
    void OnFieldButtonClicked() { SimulateField(RememberRace()); }

private:
    KSGlobalEnum::RACE_TYPE RememberRace() const
    {
        StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_SIMULATE_RACE, selectedRace());
        return static_cast<KSGlobalEnum::RACE_TYPE>(selectedRace());
    }

    Ref<ToggleGroup> m_RaceToggles; // In the order of RACE_TYPE.
};

REGISTER_COMPONENT(UIExerciseWindow, "ExerciseWindow");
