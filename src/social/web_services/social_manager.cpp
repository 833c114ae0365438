#include "social/web_services/social_manager.h"

#include "app/web/invitation_links.h"
#include "base/format.h"
#include "engine/core/clock.h"
#include "net/client/session.h"
#include "social/web_services/facebook_handler.h"
#include "social/web_services/line_handler.h"
#include "social/web_services/remote_sync.h"

namespace Kestova::SocialManagement {

REGISTER_COMPONENT(SocialManager, "SocialManager");

namespace {

using Json = nlohmann::ordered_json;

std::string NameOf(SocialType type)
{
    constexpr std::string_view names[] = {"facebook", "line", "wechat"};
    return std::string(names[static_cast<std::size_t>(type)]);
}

// Adds what the network has said under the path, if it is a text.
void Add(Json& message, const char* name, const Json& response, const char* path)
{
    const Json::json_pointer pointer(path);
    if (response.contains(pointer) && response.at(pointer).is_string())
        message[name] = response.at(pointer);
}

} // namespace

void SocialManager::Initialize(std::string productID, std::string userID, std::string locale, OnSocialResult onResult)
{
    m_ProductID = std::move(productID);
    m_UserID = std::move(userID);
    m_Locale = std::move(locale);
    if (m_Handlers.empty()) {
        WLClient::Session& session = WLClient::Session::Current();
        m_Handlers[SocialType::Facebook] = &session.Get<Facebook_Handler>();
        if (SocialSetting::Load()->useLine)
            m_Handlers[SocialType::Line] = &session.Get<Line_Handler>();
        for (const auto& [type, handler] : m_Handlers)
            handler->InitSDK();
    }
    Send({{"product_userid", ProductUserID()}, {"action", "login"}}, std::move(onResult));
}

ISocial_Handler* SocialManager::Find(SocialType type, const OnSocialResult& onResult) const
{
    const auto found = m_Handlers.find(type);
    if (found != m_Handlers.end())
        return found->second;
    Answer(onResult, SocialResult::Failure(Format("There is no sign-in with {0}", NameOf(type))));
    return nullptr;
}

void SocialManager::Login(SocialType type, OnSocialResult onResult)
{
    ISocial_Handler* const handler = Find(type, onResult);
    if (!handler)
        return;
    handler->Login([this, type, onResult](const SocialResult& signedIn) {
        Log::Info(Format("{0} LoggedIn: {1}", NameOf(type), signedIn.Success ? "True" : "False"));
        if (!signedIn.Success)
            return Answer(onResult, signedIn);
        Bind(type, signedIn, [this, type, onResult, signedIn](const SocialResult& bound) {
            if (bound.Success)
                Answer(onResult, signedIn);
            else
                Logout(type, [onResult, bound] { Answer(onResult, bound); });
        });
    });
}

void SocialManager::Logout(SocialType type, OnCompleted onCompleted)
{
    if (ISocial_Handler* const handler = Find(type))
        handler->Logout([this, type, onCompleted] { Unbind(type, onCompleted); });
    else
        Answer(onCompleted);
}

void SocialManager::IsLoggedIn(SocialType type, std::function<void(bool)> onResult)
{
    if (ISocial_Handler* const handler = Find(type))
        handler->IsLoggedIn(std::move(onResult));
    else
        Answer(onResult, false);
}

void SocialManager::GetCurrentAccessToken(SocialType type, OnSocialResult onResult)
{
    if (ISocial_Handler* const handler = Find(type, onResult))
        handler->GetCurrentAccessToken(std::move(onResult));
}

void SocialManager::GetProfile(SocialType type, OnSocialResult onResult)
{
    if (ISocial_Handler* const handler = Find(type, onResult))
        handler->GetProfile(std::move(onResult));
}

void SocialManager::ShareLink(SocialType type, const std::string& link)
{
    IsLoggedIn(type, [handler = Find(type), link](bool isLoggedIn) {
        if (isLoggedIn)
            handler->ShareLink(link);
    });
}

void SocialManager::Bind(SocialType type, const SocialResult& signedIn, OnSocialResult onResult)
{
    if (!Find(type, onResult))
        return;
    Json message{{"action", "bind"},
                 {"product_userid", ProductUserID()},
                 {"im_platform", NameOf(type)},
                 {"im_locale", m_Locale}};
    if (type == SocialType::Facebook) {
        Add(message, "im_userid", signedIn.Response, "/user_id");
        Add(message, "im_token", signedIn.Response, "/access_token");
    } else {
        Add(message, "im_userid", signedIn.Response, "/profile/userId");
        Add(message, "im_pictureUrl", signedIn.Response, "/profile/pictureUrl");
        Add(message, "im_displayName", signedIn.Response, "/profile/displayName");
        Add(message, "im_token", signedIn.Response, "/credential/accessToken/accessToken");
    }
    if (message.contains("im_userid") && message.contains("im_token"))
        Send(std::move(message), std::move(onResult));
    else
        Answer(onResult, SocialResult::Failure("The sign-in has no user id or no token"));
}

void SocialManager::Unbind(SocialType type, OnCompleted onCompleted)
{
    if (!Find(type))
        return Answer(onCompleted);
    Send({{"action", "unbind"}, {"product_userid", ProductUserID()}, {"im_platform", NameOf(type)}},
         [onCompleted](const SocialResult&) { Answer(onCompleted); });
}

void SocialManager::Send(Json message, OnSocialResult onResult)
{
    message["ts"] = std::to_string(Time::UtcSeconds());
    std::string signedText;
    for (const char* const name :
         {"action", "product_userid", "im_platform", "im_userid", "im_token", "im_locale", "im_pictureUrl", "ts"})
        if (message.contains(name))
            signedText += message[name].get<std::string>();
    message["sig"] = KSDynamicLinksHandler::Instance->ComputeSaltedSha256Hash(signedText);
    const std::string action = message["action"];
    const auto finish = [action, onResult](const RemoteSyncResult& answer) {
        Log::Info(Format("Social web service: {0} {1}", action, answer.Success ? "succeeded" : "failed"));
        Answer(onResult, answer);
    };
    RemoteSyncManager::Instance().Send({"ksclient", "POST", std::move(message), finish});
}

} // namespace Kestova::SocialManagement
