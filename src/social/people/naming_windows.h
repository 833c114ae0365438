// Choosing a name: the first one in the naming window, which stays until it is accepted, later ones in the rename
// window. The server decides what is a name.
#pragma once

#include "app/tools/check_name_length_script.h"
#include "ui/windows/animated_window.h"

class UINameWindow : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Input", &UINameWindow::m_NameInputField);
        type.Field("Warning", &UINameWindow::m_WarningMsg);
        type.Field("Length", &UINameWindow::m_Length);
        type.Method("Confirm", &UINameWindow::Confirm);
        type.Method("Edited", &UINameWindow::OnEdited);
    }

    void SetWarningMsg(int resultCode); // A taken name is replaced by the server's suggestion.

    void OnCreate() override;

protected:
    virtual void Confirm() = 0;
    virtual void OnEdited() { SetActive(m_WarningMsg, false); }
    void Edit(const std::string& name); // Selects it, so that typing replaces it.

    Ref<InputFieldEx> m_NameInputField;
    Ref<Label> m_WarningMsg;

private:
    void GoOnTyping();

    Ref<CheckNameLengthScript> m_Length; // Has the limit.
};

class UINamingWindow final : public UINameWindow
{
public:
    static void Describe(auto& type)
    {
        UINameWindow::Describe(type);
        type.Field("Preview", &UINamingWindow::m_AgentName);
        type.Method("Random", &UINamingWindow::OnRandomName);
    }

    void Show();
    void NamingDone(); // The name was accepted.

    void Close() override {}

private:
    void Confirm() override;
    void OnEdited() override;
    void OnRandomName();

    Ref<Label> m_AgentName;
};

class UIModifyNameWindow final : public UINameWindow
{
public:
    static void Describe(auto& type) { UINameWindow::Describe(type); }

    void Show();

private:
    void Confirm() override;
};

void ShowNamingWindow();
void ShowRenameWindow();

void SetPlayerName(std::string text, bool isGuide); // isGuide: from the naming window.
