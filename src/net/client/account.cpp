#include "net/client/account.h"

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "engine/services/credentials.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "kit/data_cache.h"
#include "kit/saved_keys.h"
#include "net/client/login.h"

#include <nlohmann/json.hpp>

namespace WLClient {

namespace {

struct TransferState
{
    bool Asked = false; // A transfer has been requested, even if nobody waits for it any more.
};

} // namespace

NetAsyncOperationOf<NetApplyAccountTransferAck> applyAccountTransfer()
{
    const CoreObjects::Account* const account = Account();
    if (!account)
        return Refuse<NetApplyAccountTransfer>();
    const std::string accountID = std::to_string(account->SerialNumber());
    const std::string model = Device::Model();
    Log::Info(Format("[applyAccountTransfer] accdata:{0}", accountID));
    Log::Info(Format("[applyAccountTransfer] deviceModeldata:{0}", model));
    return Ask(NetApplyAccountTransfer{{accountID}, {Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE)}, {model}});
}

NetAsyncOperationOf<NetBindAccountTransferCodeAck> BindAccountTransferCode(const std::string& transcode)
{
    SocialAccount& social = OwnSocialAccount();
    if (social.ID.empty() && StoredSettings::Int(KSGlobalDefine::SAVEKEY_FAST_LOGIN_OFF) == 0) {
        social.ID = StoredSettings::Text(KSGlobalDefine::SAVEKEY_SOCIAL_ID);
        if (!social.ID.empty())
            social.Type = SocialIDType::GooglePlayService;
    }
    const auto wait = Await<NetBindAccountTransferCode>();
    if (Send(NetBindAccountTransferCode{transcode, PlatformType::ANDROID, Device::ID(), social.Type, social.ID}))
        Session::Current().Get<TransferState>().Asked = true;
    return wait;
}

NetAsyncOperationOf<NetBindSocialIdAck> BindSocialId()
{
    const std::string rcode = Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE);
    const SocialAccount& social = OwnSocialAccount();
    if (rcode.empty() || social.Type == SocialIDType::None || social.ID.empty())
        return Refuse<NetBindSocialId>();
    const nlohmann::json data{{"name", social.Name}};
    return Ask(NetBindSocialId{rcode, Device::ID(), social.Type, social.ID, data.dump()});
}

void Receive(NetBindAccountTransferCodeAck&& answer)
{
    bool& asked = Session::Current().Get<TransferState>().Asked;
    if (answer.errorCode == ErrorCode::SUCCEED) {
        const std::string& accountID = answer.AccountData.Text;
        const std::string& rcode = answer.RCodeData.Text;
        if (!asked || !Numbers::ParseInt64(accountID) || rcode.empty()) {
            answer.errorCode = ErrorCode::FAILED;
        } else {
            asked = false;
            KSDataCache::Clear();
            StoredSettings::SetText(KSGlobalDefine::SAVEKEY_ACCOUNT_ID, accountID);
            StoredSettings::Save();
            Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, rcode);
        }
    }
    Finish<NetBindAccountTransferCode>(std::move(answer));
}

} // namespace WLClient
