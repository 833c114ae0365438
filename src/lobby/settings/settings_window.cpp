#include "lobby/settings/settings_window.h"

#include "app/platform.h"
#include "app/start/games_sign_in.h"
#include "app/start/social_login.h"
#include "base/strings.h"
#include "datacenters/game_config.h"
#include "engine/graphics/screen.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "kit/anti_aliasing.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/settings/account_requests.h"
#include "lobby/settings/language_window.h"
#include "net/client/account.h"

using KSGameConfigDataCenter::GConfig;

REGISTER_COMPONENT(UISettingWindow, "SettingWindow");

bool UISettingWindow::FilterClanChat() { return StoredSettings::Int(KSGlobalDefine::SAVEKEY_FILTER_CLAN_CHAT) != 0; }

void UISettingWindow::FilterClanChat(bool filter)
{
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_FILTER_CLAN_CHAT, filter);
    StoredSettings::Save();
}

void UISettingWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    SetUpSwitches();
    SetActive(m_GiftCodeRoot, GConfig().RedeemCodeEnable());
    SetText(m_LanguageText, UILanguageWindow::NameOf(WLLocalization::LocaleOfTexts()));
    const std::string suffix = WLModuleManager::Instance ? WLModuleManager::Settings().VersionSuffix : "";
    SetText(m_VersionText,
            Format(suffix.empty() ? "Ver: {0}" : "Ver: {0} ({1})", Device::ApplicationVersion(), suffix));
    ShowAccountConnection();
}

void UISettingWindow::SetUpSwitches()
{
    using namespace KSGlobalDefine;
    struct Switch
    {
        Ref<Toggle> Control;
        std::string_view Key;
        bool StoresOff; // "True" is stored for off.
        bool OnByDefault;
        void (*Apply)(bool on);
    };
    const Switch switches[] = {
        {m_MusicToggle, SAVEKEY_SKIPBGM, true, true,
         [](bool on) {
             // While music is skipped the manager ignores both calls.
             AudioManager::Instance->skipPlayBGM(false);
             on ? UILobby::Instance->PlayBGM() : AudioManager::StopBGM();
             AudioManager::Instance->skipPlayBGM(!on);
         }},
        {m_SoundToggle, SAVEKEY_SKIPSOUNDEFFECT, true, true,
         [](bool on) { AudioManager::Instance->skipPlaySound(!on); }},
        {m_ARToggle, SAVEKEY_ENABLE_AR, false, true, [](bool) {}},
        {m_AAToggle, SAVEKEY_ENABLE_AA, false, true,
         [](bool on) {
             Screen::AntiAliasing(on);
             Extension::EnableFMAA(on);
         }},
        {m_HighFrameRateToggle, SAVEKEY_ENABLE_HIGH_FRAME_RATE, false, false,
         [](bool) { WLModuleManager::Instance->ResetTargetFrameRate(); }},
    };
    for (const Switch& entry : switches) {
        const std::string stored = StoredSettings::Text(entry.Key);
        const bool isSet = stored == "True" || stored == "False";
        entry.Control->Show(isSet ? (stored == "True") != entry.StoresOff : entry.OnByDefault);
        entry.Control->OnChange.Add(*this, [entry](bool on) {
            Log::Info(Format("{0}.OnValueChanged = {1}", entry.Control->Object().Parent()->Name(), on));
            StoredSettings::SetText(entry.Key, on != entry.StoresOff ? "True" : "False");
            StoredSettings::Save();
            entry.Apply(on);
        });
    }
    if (StoredSettings::Text(SAVEKEY_HARDWARE_SUPPORT_AR) == "False" || !LobbyLinks::HasCameraPermission()) {
        m_ARToggle->Show(false);
        m_ARToggle->Interactable(false);
    }
}

void UISettingWindow::OpenLink(std::string field)
{
    Platform::OpenPage(GConfig().getAttribute(field).As<std::string>());
}

void UISettingWindow::ApplyCustomerSupport() { OpenSupportMail("Report Issue(ID:{0})"); }

void UISettingWindow::ApplyRedeem() { PerformRedeem(Strings::ToUpper(m_CodeInputField->text())); }
void UISettingWindow::OpenLanguageSetting() { ShowLanguageWindow(); }
void UISettingWindow::OpenAccountTransfer() { ShowTransferAccountWindow(); }

void UISettingWindow::ShowAccountConnection()
{
    constexpr int ConnectedText = 1001010, ConnectText = 1001011;
    const bool isConnected = !DataCenter::Account().SocialID().empty();
    SetInteractable(m_AccountConnectButton, !isConnected && KsSocialAuth::Service);
    SetText(m_AccountConnectText, WLLocalization::Get(isConnected ? ConnectedText : ConnectText));
}

void UISettingWindow::OnAccountConnect()
{
    Log::Info("AccountConnect Button on click");
    if (!m_Connect && !KsSocialAuth::IsAuthencating())
        KESTOVA::Coroutines::CoroutineManager::Start(m_Connect, CoAccountConnect());
}

Routine UISettingWindow::CoAccountConnect()
{
    Log::Info("start Social Authenticate");
    co_await KsSocialAuth::AuthenticateWaitable(true); // Returns immediately for a player who is signed in.
    Log::Info(Format("KsSocialAuth.AuthenticateWaitable finish. result:{0}",
                     KsSocialAuth::GetAuthResult() ? "Success" : "Fail"));
    if (!KsSocialAuth::IsAuthFinish() || !KsSocialAuth::GetAuthResult())
        co_return;
    UseSocialIdentity(); // Start-up hasn't set an identity if the player has only just signed in.
    Log::Info("start WLClient.BindSocialId");
    auto request = WLClient::BindSocialId();
    co_await request;
    if (request.isError())
        co_await WLClientAssistant::ShowError(ClientErrors::BindSocialId, request.error());
    else
        StoreSocialIdentity();
    ShowAccountConnection();
}
