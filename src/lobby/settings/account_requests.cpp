#include "lobby/settings/account_requests.h"

#include "app/badges/badge_counts.h"
#include "app/platform.h"
#include "datacenters/game_config.h"
#include "engine/services/device.h"
#include "engine/services/http.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/settings/language_window.h"
#include "lobby/settings/transfer_account_window.h"
#include "net/client/account.h"
#include "net/client/goods/rewards.h"
#include "ui/windows/message_box.h"

namespace {

// After a success the cleared data cache makes the lobby restart, which logs in with the new account.
Routine Do_TransferCode(std::string code)
{
    co_await Request(ClientErrors::BindAccountTransferCode, WLClient::BindAccountTransferCode, code);
}

Routine Do_PerformRedeem(std::string code)
{
    constexpr int UsedText = 1001033, InvalidText = 1001034, RedeemedText = 1001035;
    const auto request = co_await RequestAnswerOnce(WLClient::RedeemCode, code);
    if (!request.isError())
        WLNotification::Refresh(WLNotification::Mail);
    const bool isUsed = request.error() == WLClient::ErrorCode::ERROR_SHORT_OF_RESOURCE;
    const int text = !request.isError() ? RedeemedText : isUsed ? UsedText : InvalidText;
    // Holds the slot, or the gift's reveal would replace the message immediately.
    const std::string message = WLLocalization::Get(text), ok = WLClientAssistant::OKButton();
    co_await UIMessage::Instance->WaitClick(message, ok, false);
}

} // namespace

void ShowSettingWindow() { UILobby::Instance->DoWork(ShowWindow("SETTING_WINDOW")); }
void ShowLanguageWindow() { UILobby::Instance->DoWork(ShowWindow<UILanguageWindow>("LANG_WINDOW")); }
void ShowUsertermWindow() { UILobby::Instance->DoWork(ShowWindow("USERTERM_WINDOW")); }

void ShowTransferAccountWindow()
{
    UILobby::Instance->DoWork(ShowWindow<UITransferAccountWindow>("TRANSFERACCOUNT_WINDOW"));
}

void SetTransferCode(std::string code) { UILobby::Instance->DoWork(Do_TransferCode(std::move(code))); }
void PerformRedeem(std::string code) { UILobby::Instance->DoWork(Do_PerformRedeem(std::move(code))); }

void OpenSupportMail(std::string_view subject)
{
    const std::string title = Format(subject, DataCenter::Account().SerialNumber());
    const std::string body = Format("Build Version:{0}\n OS Version:{1}\n Device Model:{2}",
                                    Device::ApplicationVersion(), Device::OperatingSystem(), Device::Model());
    const std::string address =
        Format(KSGameConfigDataCenter::GConfig().AmericaMailTo(), Http::Escape(title), Http::Escape(body));
    Log::Warning(address);
    Platform::OpenPage(address);
}
