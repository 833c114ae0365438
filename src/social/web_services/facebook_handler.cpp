#include "social/web_services/facebook_handler.h"

#include "app/global_scope.h"
#include "base/dates.h"
#include "engine/core/clock.h"

REGISTER_GLOBAL_RESET([] { Kestova::SocialManagement::Facebook_Handler::Sdk = nullptr; });

namespace Kestova::SocialManagement {

namespace {

SocialResult Convert(const FacebookSdk::Result& result)
{
    return {result.Error.empty() && !result.Cancelled, result.Error, result.Raw, ReadResponse(result.Raw)};
}

std::function<void()> FailWith(const OnSocialResult& onResult)
{
    return [onResult] { Answer(onResult, SocialResult::Failure("Facebook isn't available on this device")); };
}

} // namespace

void Facebook_Handler::WhenReady(std::function<void()> operation, std::function<void()> fail)
{
    if (!Sdk)
        return fail();
    Sdk->OnGameShown = [](bool isShown) { Time::Scale(isShown ? 1 : 0); };
    if (Sdk->IsInitialized())
        return operation();
    Log::Info("FB Init");
    Sdk->Initialize(std::move(operation));
}

void Facebook_Handler::InitSDK()
{
    WhenReady([] {}, [] {});
}

void Facebook_Handler::Login(OnSocialResult onResult)
{
    const auto logIn = [onResult] {
        Log::Info("FB login start");
        Sdk->LogIn(SocialSetting::Load()->facebookPermissions, [onResult](const FacebookSdk::Result& result) {
            const SocialResult converted = Convert(result);
            LogResult("FB done", converted);
            Answer(onResult, converted);
        });
    };
    WhenReady(logIn, FailWith(onResult));
}

void Facebook_Handler::Logout(OnCompleted onCompleted)
{
    if (Sdk && Sdk->IsLoggedIn())
        Sdk->LogOut();
    Answer(onCompleted);
}

void Facebook_Handler::GetCurrentAccessToken(OnSocialResult onResult)
{
    const auto read = [onResult] {
        const auto token = Sdk->CurrentAccessToken();
        Answer(onResult, token ? SocialResult::Of({{"user_id", token->UserID}, {"access_token", token->Token}})
                               : SocialResult::Failure("There is no access token"));
    };
    WhenReady(read, FailWith(onResult));
}

void Facebook_Handler::RefreshToken(OnSocialResult onResult)
{
    const auto refresh = [onResult] {
        Sdk->RefreshAccessToken([onResult](const FacebookSdk::Result& result) {
            const SocialResult converted = Convert(result);
            LogResult("FB refresh", converted);
            if (const auto token = Sdk->CurrentAccessToken(); token && converted.Success)
                Log::Info("FB access token expires " + Dates::ToText(token->ExpirationTime));
            Answer(onResult, converted);
        });
    };
    WhenReady(refresh, FailWith(onResult));
}

// An expired token counts only if it can be refreshed.
void Facebook_Handler::IsLoggedIn(std::function<void(bool)> onResult)
{
    const auto check = [this, onResult] {
        if (Sdk->IsLoggedIn())
            RefreshToken([onResult](const SocialResult& result) { Answer(onResult, result.Success); });
        else
            Answer(onResult, false);
    };
    WhenReady(check, [onResult] { Answer(onResult, false); });
}

void Facebook_Handler::ShareLink(const std::string& link)
{
    const auto share = [link] {
        Sdk->ShareLink(link, [](const FacebookSdk::Result& result) { LogResult("FB share", Convert(result)); });
    };
    WhenReady(share, FailWith(nullptr));
}

} // namespace Kestova::SocialManagement
