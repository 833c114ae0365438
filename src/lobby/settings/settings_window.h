// The settings window: switches for sound and graphics, the language, the account, gift codes and legal pages.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "ui/windows/animated_window.h"

class UISettingWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Music", &UISettingWindow::m_MusicToggle);
        type.Field("Sound", &UISettingWindow::m_SoundToggle);
        type.Field("AR", &UISettingWindow::m_ARToggle);
        type.Field("AntiAliasing", &UISettingWindow::m_AAToggle);
        type.Field("HighFrameRate", &UISettingWindow::m_HighFrameRateToggle);
        type.Field("Language", &UISettingWindow::m_LanguageText);
        type.Field("Version", &UISettingWindow::m_VersionText);
        type.Field("Connect", &UISettingWindow::m_AccountConnectButton);
        type.Field("ConnectText", &UISettingWindow::m_AccountConnectText);
        type.Field("GiftCodeRoot", &UISettingWindow::m_GiftCodeRoot);
        type.Field("GiftCode", &UISettingWindow::m_CodeInputField);
        type.Method("OpenLink", &UISettingWindow::OpenLink);
        type.Method("Support", &UISettingWindow::ApplyCustomerSupport);
        type.Method("Redeem", &UISettingWindow::ApplyRedeem);
        type.Method("ChooseLanguage", &UISettingWindow::OpenLanguageSetting);
        type.Method("TransferAccount", &UISettingWindow::OpenAccountTransfer);
        type.Method("ConnectAccount", &UISettingWindow::OnAccountConnect);
    }

    // Whether the guild chat is filtered. The window has no switch for it.
    static bool FilterClanChat();
    static void FilterClanChat(bool filter);

    void OnCreate() override;

private:
    void SetUpSwitches();
    void OpenLink(std::string field); // Opens the URL in that field of GameConfig.
    void ApplyCustomerSupport();
    void ApplyRedeem();
    void OpenLanguageSetting();
    void OpenAccountTransfer();
    void OnAccountConnect();
    Routine CoAccountConnect();
    void ShowAccountConnection();

    Ref<Toggle> m_MusicToggle, m_SoundToggle, m_ARToggle, m_AAToggle, m_HighFrameRateToggle;
    Ref<Label> m_LanguageText, m_VersionText, m_AccountConnectText;
    Ref<Button> m_AccountConnectButton;
    Ref<SceneObject> m_GiftCodeRoot;
    Ref<InputFieldEx> m_CodeInputField;
    KSObjectCoroutine m_Connect{*this};
};
