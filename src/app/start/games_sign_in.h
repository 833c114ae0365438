// Signing in with the games service of the device, so that the account can follow the player to another one. One
// sign-in runs at a time.
//
//   if (const auto signedIn = co_await KsSocialAuth::AuthenticateWaitable(true); signedIn == true)
//       Show(KsSocialAuth::GetSocialName());
#pragma once

#include "kit/iks_singleton.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

// The platform's implementation. A platform without one leaves KsSocialAuth::Service empty, and nobody is ever signed
// in.
class GamesService
{
public:
    virtual ~GamesService() = default;
    virtual bool IsAuthenticated() const = 0;
    // May prompt the player, and completes asynchronously.
    virtual void Authenticate(std::function<void(bool success)> done) = 0;
    virtual void SignOut() = 0;
    virtual std::string UserID() const = 0;
    virtual std::string UserName() const = 0;
};

class KsSocialAuth final : public IKSSingleton<KsSocialAuth>
{
public:
    static inline std::shared_ptr<GamesService> Service;

    // False if no sign-in was started: the player is signed in, a sign-in is in progress, or one has ended and `again`
    // isn't set.
    static bool Authenticate(bool again);

    // Whether it succeeded; nullopt if no sign-in was started.
    static RoutineOf<std::optional<bool>> AuthenticateWaitable(bool again);

    static bool IsAuthFinish() { return Instance && Instance->m_Status == AuthenticateStatus::Finish; }
    static bool IsAuthencating() { return Instance && Instance->m_Status == AuthenticateStatus::Processing; }
    static bool GetAuthResult() { return Instance && Instance->m_Result; } // The result of the last finished sign-in.
    static bool Authenticated() { return Service && Service->IsAuthenticated(); }

    // The id of the last signed-in user.
    static std::string GetSocialId() { return Instance ? Instance->m_SocialID : ""; }
    static std::string GetSocialName() { return Instance ? Instance->m_SocialName : ""; }

    static void SignOut();

private:
    enum class AuthenticateStatus
    {
        Not_yet,
        Processing,
        Finish
    };

    void Finished(bool success);

    AuthenticateStatus m_Status = AuthenticateStatus::Not_yet;
    bool m_Result = false;
    std::string m_SocialID, m_SocialName;
};
