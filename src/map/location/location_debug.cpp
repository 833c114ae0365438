// The testers' window "DEBUG_UI": sets the distance from which the avatar runs.
#include "base/numbers.h"
#include "engine/ui/controls/input_field.h"
#include "lobby/lobby.h"
#include "map/map_world.h"
#include "ui/windows/animated_window.h"

class UIDebug final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("RunMoveInput", &UIDebug::m_RunMoveInput);
        type.Method("ApplyAvatarRunMove", &UIDebug::ApplyAvatarRunMove);
        type.Method("ShowQATools", &UIDebug::ShowQATools);
    }

    void ShowQATools() { UILobby::Instance->DoWork(ShowWindow("QA_TOOLS_WINDOW")); }

    void OnAssignForeground() override
    {
        UIAnimatedWindow::OnAssignForeground();
        if (KSGameWorld::Instance)
            m_RunMoveInput->text(std::to_string(KSGameWorld::Instance->Avatar().MoveValue));
    }

    void ApplyAvatarRunMove()
    {
        if (const auto value = Numbers::ParseInt32(m_RunMoveInput->text()))
            KSGameWorld::Instance->Avatar().MoveValue = *value;
    }

private:
    Ref<InputFieldEx> m_RunMoveInput;
};

REGISTER_COMPONENT(UIDebug, "MapDebugWindow");
