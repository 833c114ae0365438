/*
 * Runs the window for moving an account by code. ShowCode switches between two states: with a
 * code, the label, the countdown and the copy button serve it and requesting is disabled; with an
 * empty string the prompt is back and requesting is enabled. OnCreate starts in the prompt state,
 * and Do_RequestCode leads to the other.
 */
#include "lobby/settings/transfer_account_window.h"

#include "kit/localization.h"
#include "lobby/lobby_work.h"
#include "lobby/settings/account_requests.h"
#include "net/client/account.h"

REGISTER_COMPONENT(UITransferAccountWindow, "TransferAccountWindow");

void UITransferAccountWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    Expire();
}

void UITransferAccountWindow::Show()
{
    UIAnimatedWindow::Show();
    // Set from code, so OnEditCodeEnd is called by hand to disable the transfer button for the
    // emptied field.
    m_CodeInputField->text("");
    OnEditCodeEnd();
}

void UITransferAccountWindow::OnEditCodeEnd() { SetInteractable(m_TransferButton, !m_CodeInputField->text().empty()); }

void UITransferAccountWindow::OnTransferClicked() { SetTransferCode(m_CodeInputField->text()); }

// Copies whatever the label shows. ShowCode keeps the copy button disabled while that is the
// prompt.
void UITransferAccountWindow::OnCopyCodeClicked() { World::Current().Get<Input>().ClipBoard(m_RequestText->Text()); }

void UITransferAccountWindow::OnRequestCodeClicked()
{
    if (!m_Request)
        KESTOVA::Coroutines::CoroutineManager::Start(m_Request, Do_RequestCode());
}

Routine UITransferAccountWindow::Do_RequestCode()
{
    const auto answer = co_await Request(ClientErrors::ApplyAccountTransfer, WLClient::applyAccountTransfer);
    ShowCode(answer.data().transferCode.Text);
    // Comes after ShowCode, which has just activated the countdown.
    m_CountDown->RunFor(answer.data().ttl);
}

void UITransferAccountWindow::ShowCode(const std::string& code)
{
    constexpr int PromptText = 1501300025;
    SetText(m_RequestText, code.empty() ? WLLocalization::Get(PromptText) : code);
    SetActive(m_CountDown, !code.empty());
    SetInteractable(m_CopyCodeButton, !code.empty());
    SetInteractable(m_RequestCodeButton, code.empty());
}
