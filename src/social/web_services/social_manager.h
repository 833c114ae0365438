// Links the player to accounts on social networks, by a web service. Each of its messages is signed, so that the
// service trusts what it says about the player. The shipped game doesn't use it.
#pragma once

#include "kit/iks_singleton.h"
#include "social/web_services/social_handler.h"

#include <map>

namespace Kestova::SocialManagement {

class SocialManager final : public Utility::IComponentSingleton<SocialManager>
{
public:
    // Logs the player in with the web service. Needed before anything else.
    void Initialize(std::string productID, std::string userID, std::string locale, OnSocialResult onResult);
    bool IsInitialized() const { return !m_Handlers.empty(); }

    // Signs in with the network and binds the account there to the player; if that fails, signs out again.
    void Login(SocialType type, OnSocialResult onResult);
    void Logout(SocialType type, OnCompleted onCompleted);

    void IsLoggedIn(SocialType type, std::function<void(bool)> onResult);
    void GetCurrentAccessToken(SocialType type, OnSocialResult onResult);
    void GetProfile(SocialType type, OnSocialResult onResult);
    void ShareLink(SocialType type, const std::string& link); // If the player is signed in there.

    // The result is that of a login with the network.
    void Bind(SocialType type, const SocialResult& signedIn, OnSocialResult onResult);
    void Unbind(SocialType type, OnCompleted onCompleted);

    // Declared by the service, which doesn't offer them yet: they do nothing, and never call back.
    void SendMessage(SocialType, const std::string& /*id*/, const std::string& /*message*/, OnSocialResult) {}
    void JoinGroup(const std::string& /*groupID*/, OnSocialResult) {}
    void LeaveGroup(const std::string& /*groupID*/, OnSocialResult) {}
    void AddFriend(const std::string& /*id*/, OnSocialResult) {}
    void RemoveFriend(const std::string& /*id*/, OnSocialResult) {}

private:
    ISocial_Handler* Find(SocialType type,
                          const OnSocialResult& onResult = nullptr) const; // Fails it if there is none.
    std::string ProductUserID() const { return m_ProductID + ":" + m_UserID; }
    static void Send(nlohmann::ordered_json message, OnSocialResult onResult);

    std::string m_ProductID, m_UserID, m_Locale = "en_us";
    std::map<SocialType, ISocial_Handler*> m_Handlers;
};

} // namespace Kestova::SocialManagement
