// Moves an account between devices: the old one asks for a code, which is valid for a while, and the new one enters it.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "lobby/goods/countdown.h"
#include "ui/windows/animated_window.h"

// Keeps no copy of the code: the label holds it, and m_Request tells whether a request is under
// way. All changes between prompt and code go through ShowCode, so that label, countdown and
// buttons stay in step.
class UITransferAccountWindow final : public UIAnimatedWindow
{
public:
    // The names are the keys by which controls and events are bound. The handlers can stay private
    // because they are reached through this table.
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Transfer", &UITransferAccountWindow::m_TransferButton);
        type.Field("Request", &UITransferAccountWindow::m_RequestCodeButton);
        type.Field("Copy", &UITransferAccountWindow::m_CopyCodeButton);
        type.Field("Input", &UITransferAccountWindow::m_CodeInputField);
        type.Field("Code", &UITransferAccountWindow::m_RequestText);
        type.Field("Countdown", &UITransferAccountWindow::m_CountDown);
        type.Method("RequestCode", &UITransferAccountWindow::OnRequestCodeClicked);
        type.Method("CopyCode", &UITransferAccountWindow::OnCopyCodeClicked);
        type.Method("Transfer", &UITransferAccountWindow::OnTransferClicked);
        type.Method("CodeEdited", &UITransferAccountWindow::OnEditCodeEnd);
        type.Method("Expire", &UITransferAccountWindow::Expire);
    }

    void Show();

    void OnCreate() override;

private:
    void OnRequestCodeClicked();
    void OnCopyCodeClicked();
    void OnTransferClicked();
    void OnEditCodeEnd();
    // Also bound by name, so that an event can bring the prompt back.
    void Expire() { ShowCode({}); }
    void ShowCode(const std::string& code); // An empty code shows the prompt.
    Routine Do_RequestCode();

    Ref<Button> m_TransferButton, m_RequestCodeButton, m_CopyCodeButton;
    Ref<InputFieldEx> m_CodeInputField;
    Ref<Label> m_RequestText;
    Ref<UICountdown> m_CountDown;
    // The slot for Do_RequestCode. OnRequestCodeClicked starts nothing while it is taken, so a
    // second tap sends no second request.
    KSObjectCoroutine m_Request{*this};
};
