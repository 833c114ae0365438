// EXERCISE_WINDOW: picks the race of the opponent in a practice battle, and remembers it.
#include "battle/matchmaking/lobby_matches.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/toggle.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "progression/deck/deck_windows.h"
#include "ui/windows/animated_window.h"
#include "ui/windows/message_box.h"

class UIExerciseWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Races", &UIExerciseWindow::m_RaceToggles);
        type.Method("Start", &UIExerciseWindow::OnStartButtonClicked);
        type.Method("StartField", &UIExerciseWindow::OnFieldButtonClicked);
        type.Method("StartFieldTraining", &UIExerciseWindow::StartFieldTraining);
    }

    int selectedRace() const { return std::max(m_RaceToggles->Selected(), 0); }

    void OnCreate() override
    {
        UIAnimatedWindow::OnCreate();
        m_RaceToggles->Select(static_cast<int>(StoredSettings::Int(KSGlobalDefine::SAVEKEY_SIMULATE_RACE)));
    }

    void OnStartButtonClicked() { Simulate(RememberRace()); }
    // The first time, its training is offered.
    void OnFieldButtonClicked()
    {
        if (StoredSettings::Int(TrainingOfferedKey) != 0)
            return SimulateField(RememberRace());
        StoredSettings::SetInt(TrainingOfferedKey, 1);
        StartTask(OfferFieldTraining());
    }
    void StartFieldTraining() { LobbyMatches::Exersise({.ModuleName = "FIELD_TRAINING"}); }

private:
    static constexpr std::string_view TrainingOfferedKey = "FieldTrainingOffered";

    Routine OfferFieldTraining()
    {
        constexpr int Question = 1600023050, Accept = 1600023051, Decline = 1600023052;
        const std::string question = WLLocalization::Get(Question), accept = WLLocalization::Get(Accept),
                          decline = WLLocalization::Get(Decline);
        const auto answer = co_await UIMessage::Instance->WaitClick2(question, accept, decline, false);
        if (answer == UIMessage::BUTTON_1)
            StartFieldTraining();
        else if (answer == UIMessage::BUTTON_2)
            SimulateField(RememberRace());
    }

    KSGlobalEnum::RACE_TYPE RememberRace() const
    {
        StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_SIMULATE_RACE, selectedRace());
        return static_cast<KSGlobalEnum::RACE_TYPE>(selectedRace());
    }

    Ref<ToggleGroup> m_RaceToggles; // In the order of RACE_TYPE.
};

REGISTER_COMPONENT(UIExerciseWindow, "ExerciseWindow");
