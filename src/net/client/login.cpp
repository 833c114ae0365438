#include "net/client/login.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/game_config.h"
#include "engine/core/clock.h"
#include "engine/services/credentials.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/c_network_manager.h"
#include "net/protocol/messages/game_records.h"
#include "net/protocol/messages/matches.h"

#include <ctime>
#include <nlohmann/json.hpp>

namespace WLClient {

namespace {

using Json = nlohmann::ordered_json;

constexpr std::uint32_t UnknownTime = 0xffffffff;
constexpr std::string_view ClientVariant = "0";
constexpr int TutorialSteps = 500;

struct LoginState : EngineObject
{
    LoginState()
    {
        KSDataCache::OnClear.Add(*this, [this] { Account = 0; });
    }

    std::int64_t Account = 0; // The record's serial; 0: nobody is logged in.
    std::int64_t ServerTimestamp = 0;
    double TimestampAsked = 0; // In real time.
    std::uint32_t ServiceAvailableTime = UnknownTime;
    std::string NotificationToken, AttributionID;
    SocialAccount Social;
};

LoginState& GetLoginState() { return Session::Current().Get<LoginState>(); }

// The login server sees the device's address only if there is no proxy in between.
std::string PublicAddress()
{
    const std::string stored = StoredSettings::Text(KSGlobalDefine::SAVEKEY_PUBLIC_IP);
    return stored.empty() ? CNetworkManager::Instance().getLocalIP() : stored;
}

// "Android OS 9 /API-28…" is "android 9".
std::string VersionOfSystem()
{
    const std::string system = Device::OperatingSystem();
    return std::string(Strings::Trim(Strings::Replace(Strings::Split(system, '/').front(), "Android OS", "android")));
}

std::tm LocalTime(std::int64_t utcSeconds)
{
    const std::time_t time = utcSeconds;
    std::tm local{};
    localtime_r(&time, &local);
    return local;
}

template <class Request> void FinishOnLoginServer(typename Request::Answer&& answer)
{
    if (answer.errorCode == ErrorCode::ERROR_SERVER_MAINTENANCE)
        GetLoginState().ServiceAvailableTime = answer.serviceAvailableTime;
    Finish<Request>(std::move(answer));
}

} // namespace

CoreObjects::Account* Account()
{
    const std::int64_t serial = GetLoginState().Account;
    const bool there = CoreObjectManager::Instance().contains({std::string(CoreObjects::Account::Category), serial});
    return there ? CoreObjects::Account::Resolve(serial) : nullptr;
}

std::int64_t AccountSerial() { return GetLoginState().Account; }

bool IsInTutorial()
{
    const CoreObjects::Account* const account = Account();
    return account && account->Tutorial_Steps() < TutorialSteps;
}

int ABVersion() { return CoreObjects::GameConfig::InForce(0).ABVersion(); }

SocialAccount& OwnSocialAccount() { return GetLoginState().Social; }
std::string& NotificationToken() { return GetLoginState().NotificationToken; }
std::string& AttributionID() { return GetLoginState().AttributionID; }
std::int64_t ServerTimestamp() { return GetLoginState().ServerTimestamp; }

NetAsyncOperationOf<NetGetRCodeAck> GetRCode()
{
    return Ask(NetGetRCode{Device::ID(), PublicAddress(), OwnSocialAccount().Type, OwnSocialAccount().ID});
}

NetAsyncOperationOf<NetMemberLoginAck> MemberLogin()
{
    const std::string rcode = Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE);
    if (rcode.empty())
        return Refuse<NetMemberLogin>();
    Json data{{"uid", Device::ID()},
              {"rcode", rcode},
              {"ip", PublicAddress()},
              {"variant", ClientVariant},
              {"platform", "ANDROID"}};
    if (!AttributionID().empty())
        data["appsflyer_id"] = AttributionID();
    return Ask(NetMemberLogin{.loginData = data.dump()});
}

NetAsyncOperationOf<NetUniversalRequestAck> Login()
{
    const auto& config = CoreObjects::GameConfig::InForce(0);
    const Json data{
        {"deviceID", Device::ID()},
        {"RCode", Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE)},
        {"NotificationToken", NotificationToken()},
        {"device", Device::Model()},
        {"osVersion", VersionOfSystem()},
        {"platform", "android"},
        {"ip", StoredSettings::Text(KSGlobalDefine::SAVEKEY_PUBLIC_IP, config.DefaultIPAddressException())},
        {"countryCode", StoredSettings::Text(KSGlobalDefine::SAVEKEY_COUNTRY_CODE, config.DefaultCountryCode())},
        {"language", WLLocalization::Locale()},
        {"variant", ClientVariant},
        {"bundleVersion", Device::ApplicationVersion()},
        {"timezone", GetCurrentTimezoneOffset()}};
    return Ask(NetLogin{.dataVersion = ABVersion(), .loginData = data.dump()});
}

NetAsyncOperationOf<NetGetPlayerUpdateInfoAck> GetPlayerUpdateInfo()
{
    const CoreObjects::Account* const account = Account();
    return account ? Ask(NetGetPlayerUpdateInfo{account->SerialNumber()}) : Refuse<NetGetPlayerUpdateInfo>();
}

std::string GetServerOnlineTimeString()
{
    return GetServerOnlineTimeString(WLLocalization::Get(1091058, "Maintenance time ends at : {0}"));
}

std::string GetServerOnlineTimeString(std::string_view format)
{
    const std::uint32_t end = GetLoginState().ServiceAvailableTime;
    if (end == UnknownTime)
        return {};
    const std::tm local = LocalTime(end);
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M", &local);
    return " " + Format(format, text);
}

std::string GetCurrentTimezoneOffset() { return std::to_string(LocalTime(Time::UtcSeconds()).tm_gmtoff / 3600); }

void Receive(NetCheckVersionAck&& answer) { FinishOnLoginServer<NetCheckVersion>(std::move(answer)); }
void Receive(NetGetSocialInfoAck&& answer) { FinishOnLoginServer<NetGetSocialInfo>(std::move(answer)); }
void Receive(NetMemberLoginAck&& answer) { FinishOnLoginServer<NetMemberLogin>(std::move(answer)); }

void Receive(NetGetRCodeAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED) {
        if (answer.rcode.empty())
            answer.errorCode = ErrorCode::ERROR_GET_RCODE_FAILED;
        else
            Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, answer.rcode);
    }
    FinishOnLoginServer<NetGetRCode>(std::move(answer));
}

void Receive(NetUniversalRequestAck&& answer)
{
    switch (answer.requestID) {
    case RequestID::GetGameRecord:
        Finish<NetGetGameRecord>(std::move(answer));
        break;
    case RequestID::MatchRequest:
    case RequestID::MatchRequestAI:
        Finish<NetMatchRequest>(std::move(answer));
        break;
    case RequestID::Login:
    case RequestID::LoginAI:
        Finish<NetLogin>(std::move(answer));
        break;
    default:
        break;
    }
}

void Receive(NetGetPlayerInfoAck&& answer)
{
    GetLoginState().Account = answer.AccId;
    if (!Account()) {
        Log::Error(Format("The server names the account {0} but doesn't send it", answer.AccId));
        GetLoginState().Account = 0;
        Finish<NetGetPlayerInfo>(std::move(answer), ErrorCode::FAILED);
        return;
    }
    Log::Info(Format("Account:{0}", answer.AccId));
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_ACCOUNT_ID, std::to_string(answer.AccId));
    StoredSettings::Save();
    Finish<NetGetPlayerInfo>(std::move(answer));
}

NetAsyncOperationOf<NetGetServerTimestampAck> GetServerTimestamp()
{
    GetLoginState().TimestampAsked = Time::Real();
    return Ask(NetGetServerTimestamp{});
}

// A device that is ahead of the server would offer what isn't ready yet.
void Receive(NetGetServerTimestampAck&& answer)
{
    GetLoginState().ServerTimestamp = answer.timestamp;
    const double oldest = Time::Real() - GetLoginState().TimestampAsked; // The answer's age, at most.
    const auto ahead = static_cast<double>(Time::UtcSeconds() - answer.timestamp);
    if (ahead < 0 || ahead > oldest)
        Time::SetUtc(answer.timestamp);
    Finish<NetGetServerTimestamp>(std::move(answer));
}

} // namespace WLClient
