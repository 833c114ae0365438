#include "app/start/social_login.h"

#include "app/login_helpers.h"
#include "app/start/games_sign_in.h"
#include "app/stop_watch.h"
#include "base/log.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/login.h"
#include "ui/windows/message_box.h"

using namespace KSGlobalDefine;
using WLClient::ErrorCode;
using WLClient::SocialIDType;

namespace {

void LogInWithoutIdentity() { WLClient::OwnSocialAccount() = {}; }

void AdoptIdentity()
{
    KSDataCache::Clear();
    Credentials::Delete(SAVEKEY_MEMBER_RCODE);
    StoreSocialIdentity();
    UseSocialIdentity();
}

RoutineOf<UIMessage::ButtonClicked> Ask(std::string question)
{
    return UIMessage::Instance->WaitClick2(question, WLClientAssistant::OKButton(), WLLocalization::Get(1091090),
                                           false);
}

// The device has an account that isn't linked to an identity.
Routine AskForAccount()
{
    auto owner = WLClient::GetSocialInfo(SocialIDType::GooglePlayService, KsSocialAuth::GetSocialId());
    co_await owner;
    if (owner.error() == ErrorCode::ERROR_SERVER_MAINTENANCE ||
        owner.error() == ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED)
    {
        co_await WLClientAssistant::ShowRefusal(owner.error(), {});
        co_return;
    }
    const std::string question = owner.isError()
                                     ? Format(WLLocalization::Get(1091125), KsSocialAuth::GetSocialName())
                                     : Format(WLLocalization::Get(1091123), owner.data().name, owner.data().acclv);
    UIMessage::ButtonClicked answer = co_await Ask(question);
    if (answer == UIMessage::BUTTON_1)
        answer = co_await Ask(WLLocalization::Get(1091126));
    if (answer == UIMessage::BUTTON_1) {
        AdoptIdentity();
    } else if (answer == UIMessage::BUTTON_2) {
        KsSocialAuth::SignOut();
        LogInWithoutIdentity();
    }
}

} // namespace

void UseSocialIdentity()
{
    WLClient::OwnSocialAccount() = {SocialIDType::GooglePlayService, KsSocialAuth::GetSocialId(),
                                    KsSocialAuth::GetSocialName()};
}

void StoreSocialIdentity()
{
    StoredSettings::SetText(SAVEKEY_SOCIAL_ID, KsSocialAuth::GetSocialId());
    StoredSettings::SetText(SAVEKEY_SOCIAL_NAME, KsSocialAuth::GetSocialName());
    StoredSettings::Save();
}

Routine Do_SocialLogin()
{
    const KSStopWatch watch("WLInitial.Do_SocialLogin()");
    const std::string stored = StoredSettings::Text(SAVEKEY_SOCIAL_ID);
    if (!KsSocialAuth::IsAuthFinish())
        Log::Error("KsSocialAuth.Authenticate() should finish but when wrong!!!");
    // The player may have signed out since, by an answer below.
    if (!KsSocialAuth::IsAuthFinish() || !KsSocialAuth::GetAuthResult() || !KsSocialAuth::Authenticated())
        LogInWithoutIdentity();
    else if (stored.empty() && !Credentials::Get(SAVEKEY_MEMBER_RCODE).empty())
        co_await AskForAccount();
    else if (stored != KsSocialAuth::GetSocialId())
        AdoptIdentity();
    else
        UseSocialIdentity();
}
