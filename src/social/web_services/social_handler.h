// One interface for signing in with any social network. The shipped game doesn't use it.
#pragma once

#include "base/log.h"
#include "social/web_services/social_result.h"

namespace Kestova::SocialManagement {

class ISocial_Handler
{
public:
    virtual ~ISocial_Handler() = default;

    virtual void InitSDK() = 0; // The other operations also do it, if needed.
    virtual void Login(OnSocialResult onResult) = 0;
    virtual void Logout(OnCompleted onCompleted) = 0;
    virtual void VerifyToken(OnSocialResult onResult) = 0;
    virtual void GetCurrentAccessToken(OnSocialResult onResult) = 0;
    virtual void RefreshToken(OnSocialResult onResult) = 0;
    virtual void GetProfile(OnSocialResult onResult) = 0;
    virtual void IsLoggedIn(std::function<void(bool)> onResult) = 0;
    virtual void ShareLink(const std::string& link) = 0;

protected:
    // Only the names of the answer's values, since these may be tokens.
    static void LogResult(std::string_view operation, const SocialResult& result)
    {
        std::string line(operation);
        line += result.Success ? ": Success" : result.Error.empty() ? ": Cancelled" : ": Error";
        if (result.Error != result.RawResult)
            line += " " + result.Error;
        if (result.Response.is_object())
            for (const auto& [name, value] : result.Response.items())
                line += " " + name;
        Log::Info(line);
    }
};

} // namespace Kestova::SocialManagement
