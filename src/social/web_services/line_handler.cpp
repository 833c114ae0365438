#include "social/web_services/line_handler.h"

#include "app/global_scope.h"
#include "app/platform.h"
#include "social/web_services/social_setting.h"

REGISTER_GLOBAL_RESET([] { Kestova::SocialManagement::Line_Handler::Handler = nullptr; });

namespace Kestova::SocialManagement {

bool Line_Handler::IsReady()
{
    if (Handler && !std::exchange(m_IsInitialized, true)) {
        Log::Info("IsInitializing");
        Handler->Init(*this, SocialSetting::Load()->lineChannelID);
    }
    return Handler != nullptr;
}

void Line_Handler::Ask(void (ILinePluginHandler::*operation)(), OnSocialResult& pending, const OnSocialResult& onResult)
{
    if (!IsReady())
        return Answer(onResult, SocialResult::Failure("LINE isn't available on this device"));
    pending = m_OnApiError = onResult;
    (Handler.get()->*operation)();
}

void Line_Handler::Receive(bool success, const std::string& json, OnSocialResult onResult)
{
    const SocialResult result{success, success ? "" : json, json, ReadResponse(json)};
    LogResult("LINE", result);
    Answer(onResult, result);
}

void Line_Handler::Logout(OnCompleted onCompleted)
{
    if (IsReady())
        Handler->Logout();
    Answer(onCompleted);
}

void Line_Handler::IsLoggedIn(std::function<void(bool)> onResult)
{
    const bool isAuthorized = IsReady() && Handler->IsAuthorized();
    Log::Info(isAuthorized ? "IsAuthorized: True" : "IsAuthorized: False");
    Answer(onResult, isAuthorized);
}

void Line_Handler::ShareLink(const std::string& link) { Platform::OpenPage("line://msg/text/?" + link); }

} // namespace Kestova::SocialManagement
