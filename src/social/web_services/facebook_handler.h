// Signing in with Facebook, by the network's SDK. The shipped game doesn't use it.
#pragma once

#include "app/start/social_network_starter.h"
#include "social/web_services/social_handler.h"
#include "social/web_services/social_setting.h"

#include <optional>

namespace Kestova::SocialManagement {

// What the handler uses of the SDK. A desktop has none.
struct FacebookSdk : SocialNetworkSdk
{
    struct Result
    {
        std::string Error;
        bool Cancelled = false;
        std::string Raw; // JSON
    };
    using OnResult = std::function<void(const Result&)>;

    struct AccessToken
    {
        std::string UserID, Token;
        std::int64_t ExpirationTime; // UTC seconds
    };

    virtual bool IsInitialized() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual void LogIn(const std::vector<std::string>& permissions, OnResult done) = 0;
    virtual void LogOut() = 0;
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;
    virtual void RefreshAccessToken(OnResult done) = 0;
    virtual void ShareLink(const std::string& link, OnResult done) = 0; // In a native dialog.

    std::function<void(bool isShown)> OnGameShown; // Called when the SDK's own pages hide the game, and afterwards.
};

class Facebook_Handler final : public ISocial_Handler
{
public:
    static inline std::shared_ptr<FacebookSdk> Sdk;

    void InitSDK() override;
    void Login(OnSocialResult onResult) override;
    void Logout(OnCompleted onCompleted) override;
    void VerifyToken(OnSocialResult) override {} // The SDK has no such operation.
    void GetCurrentAccessToken(OnSocialResult onResult) override;
    void RefreshToken(OnSocialResult onResult) override;
    void GetProfile(OnSocialResult) override {} // Nor this one.
    void IsLoggedIn(std::function<void(bool)> onResult) override;
    void ShareLink(const std::string& link) override;

private:
    // Runs the operation when the SDK has started, or fails if there is none.
    static void WhenReady(std::function<void()> operation, std::function<void()> fail);
};

} // namespace Kestova::SocialManagement
