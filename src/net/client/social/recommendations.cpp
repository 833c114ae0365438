#include "net/client/social/recommendations.h"

#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"

namespace WLClient {

Event<int>& OnRecommendRewards()
{
    struct RecommendState
    {
        Event<int> OnRewards;
    };
    return Session::Current().Get<RecommendState>().OnRewards;
}

void Receive(NetRecommendInfoAck&& answer)
{
    const bool known = answer.errorCode == ErrorCode::SUCCEED;
    const int rewards = answer.rewardCount;
    Finish<NetRecommendInfo>(std::move(answer));
    if (known)
        OnRecommendRewards()(rewards);
}

void Receive(NetRecommendSetAck&& answer)
{
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT);
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_DL_INVITATION_METHOD);
    StoredSettings::Save();
    Finish<NetRecommendSet>(std::move(answer));
}

} // namespace WLClient
