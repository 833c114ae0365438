#include "app/start/games_sign_in.h"

REGISTER_COMPONENT(KsSocialAuth, "SocialAuth");

bool KsSocialAuth::Authenticate(bool again)
{
    if (!Instance || IsAuthencating() || (IsAuthFinish() && !again))
        return false;
    if (Authenticated()) { // Perhaps by the device itself.
        Instance->Finished(true);
        return false;
    }
    Instance->m_Status = AuthenticateStatus::Processing;
    if (Service)
        Service->Authenticate([self = Instance](bool success) {
            if (self)
                self->Finished(success);
        });
    else
        Instance->Finished(false);
    return true;
}

void KsSocialAuth::Finished(bool success)
{
    m_Status = AuthenticateStatus::Finish;
    m_Result = success;
    if (success) {
        m_SocialID = Service->UserID();
        m_SocialName = Service->UserName();
    }
}

RoutineOf<std::optional<bool>> KsSocialAuth::AuthenticateWaitable(bool again)
{
    if (!Authenticate(again))
        co_return std::nullopt;
    co_await Until([] { return !IsAuthencating(); });
    co_return GetAuthResult();
}

void KsSocialAuth::SignOut()
{
    if (Service)
        Service->SignOut();
}
