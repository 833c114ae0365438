// The gift code input. It closes immediately; the answer comes as a message.
#include "engine/ui/controls/input_field.h"
#include "lobby/settings/account_requests.h"
#include "ui/windows/animated_window.h"

class UIRedeemCodeWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Code", &UIRedeemCodeWindow::m_NameInputField);
        type.Method("ApplyRedeem", &UIRedeemCodeWindow::ApplyRedeem);
    }

    void ApplyRedeem()
    {
        PerformRedeem(m_NameInputField->text());
        Close();
    }

private:
    Ref<InputFieldEx> m_NameInputField;
};
REGISTER_COMPONENT(UIRedeemCodeWindow, "RedeemCodeWindow");
