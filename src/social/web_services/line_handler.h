// Signing in with LINE, by a native plug-in that answers with messages. The shipped game doesn't use it.
#pragma once

#include "social/web_services/social_handler.h"

#include <memory>

namespace Kestova::SocialManagement {

// Answers each call by one of the handler's messages below.
class ILinePluginHandler
{
public:
    virtual ~ILinePluginHandler() = default;
    virtual void Init(class Line_Handler& receiver, const std::string& channelID) = 0;
    virtual void Login() = 0;
    virtual void LoginWebView() = 0;
    virtual void Logout() = 0;
    virtual void VerifyToken() = 0;
    virtual void GetCurrentAccessToken() = 0;
    virtual void RefreshToken() = 0;
    virtual void GetProfile() = 0;
    virtual bool IsAuthorized() = 0;
};

class Line_Handler final : public ISocial_Handler
{
public:
    static inline std::shared_ptr<ILinePluginHandler> Handler; // A desktop has none.

    void InitSDK() override { IsReady(); }
    void Login(OnSocialResult onResult) override { Ask(&ILinePluginHandler::Login, m_OnLoginSuccess, onResult); }
    void LoginWebView(OnSocialResult onResult) { Ask(&ILinePluginHandler::LoginWebView, m_OnLoginSuccess, onResult); }
    void Logout(OnCompleted onCompleted) override;
    void VerifyToken(OnSocialResult onResult) override
    {
        Ask(&ILinePluginHandler::VerifyToken, m_OnVerifyResultReceived, onResult);
    }
    void GetCurrentAccessToken(OnSocialResult onResult) override
    {
        Ask(&ILinePluginHandler::GetCurrentAccessToken, m_OnAccessTokenReceived, onResult);
    }
    void RefreshToken(OnSocialResult onResult) override
    {
        Ask(&ILinePluginHandler::RefreshToken, m_OnAccessTokenReceived, onResult);
    }
    void GetProfile(OnSocialResult onResult) override
    {
        Ask(&ILinePluginHandler::GetProfile, m_OnProfileReceived, onResult);
    }
    void IsLoggedIn(std::function<void(bool)> onResult) override;
    void ShareLink(const std::string& link) override;

    // The plug-in's messages. An error answers the last call.
    void OnMessageApiError(const std::string& json) { Receive(false, json, m_OnApiError); }
    void OnMessageLoginSuccess(const std::string& json) { Receive(true, json, m_OnLoginSuccess); }
    void OnMessageAccessTokenReceived(const std::string& json) { Receive(true, json, m_OnAccessTokenReceived); }
    void OnMessageVerifyResultReceived(const std::string& json) { Receive(true, json, m_OnVerifyResultReceived); }
    void OnMessageProfileReceived(const std::string& json) { Receive(true, json, m_OnProfileReceived); }
    void OnMessageCredentialReceived(const std::string& json) { Receive(true, json, nullptr); } // Nobody asks for it.

private:
    bool IsReady();
    void Ask(void (ILinePluginHandler::*operation)(), OnSocialResult& pending, const OnSocialResult& onResult);
    static void Receive(bool success, const std::string& json, OnSocialResult onResult);

    bool m_IsInitialized = false;
    OnSocialResult m_OnLoginSuccess, m_OnAccessTokenReceived, m_OnVerifyResultReceived, m_OnProfileReceived;
    OnSocialResult m_OnApiError;
};

} // namespace Kestova::SocialManagement
