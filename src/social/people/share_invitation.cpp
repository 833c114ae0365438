#include "social/people/share_invitation.h"

#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "app/badges/badge_counts.h"
#include "app/web/invitation_links.h"
#include "base/numbers.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "engine/core/input.h"
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "net/client/social/recommendations.h"
#include "ui/windows/message_box.h"

namespace {

Routine CopyAndShow(std::string text, std::string)
{
    constexpr int CopiedText = 1500420008;
    World::Current().Get<Input>().ClipBoard(text);
    const std::string message = WLLocalization::Get(CopiedText), ok = WLClientAssistant::OKButton();
    co_await UIMessage::Instance->WaitClick(message, ok, false);
}

} // namespace

std::function<Routine(std::string text, std::string title)> ShareSheet = CopyAndShow;

Routine PerformInviteAndShare()
{
    const Ref<KSDynamicLinksHandler> links = KSDynamicLinksHandler::Instance;
    if (!links)
        co_return;
    const std::int64_t own = DataCenter::Account().SerialNumber();
    co_await links->GetShortInvitationUri(own, KSDynamicLinksHandler::InviteMethodType::Manual);
    const std::string link = links->shortLink();
    if (link.empty())
        co_return;
    KSAppsFlyer::Log("Send Friend Request");
    const std::string title = WLLocalization::Get(KSGlobalString::SOCIAL_INVITE_TO);
    co_await ShareSheet(link, title);
}

// At the next login the lobby would report it, too.
Routine ReportInvitation()
{
    const auto inviter = Numbers::ParseInt64(StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT));
    if (!inviter || *inviter == DataCenter::Account().SerialNumber())
        co_return;
    const std::string method = StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_METHOD);
    KSDeltaDNAHelper::Log_friendInviteSent("source");
    co_await RequestAnswer(WLClient::RecommendSet, *inviter, method);
    WLNotification::Refresh(WLNotification::Mail);
}
