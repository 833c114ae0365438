#include "server/account/platform_accounts.h"

#include "net/protocol/messages/account.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

struct PlatformLink // By the platform account's type and id.
{
    static constexpr std::string_view Kind = "platform link";
    std::int64_t Player;
};

StateKey LinkKey(const PlatformAccount& account) { return {static_cast<int>(account.Type), account.ID}; }

WLClient::NetBindSocialIdAck ServeBindSocialId(ServerPlayer& player, const WLClient::NetBindSocialId& request)
{
    auto& platform = player.Server.Service<PlatformAccounts>();
    const PlatformAccount account{request.socialType, request.socialID};
    RefuseUnless(player.Server.Accounts.FindByCode(request.rcode) == &player, ErrorCode::ERROR_UNAUTHORIZED);
    RefuseUnless(platform.IsConfirmed(account, request.deviceID), ErrorCode::ERROR_UNAUTHORIZED);
    if (const ServerPlayer* const owner = platform.FindOwner(account); owner != &player) {
        RefuseUnless(!owner && player.Account.SocialID().empty(), ErrorCode::ERROR_INVALID_PARAM);
        platform.Link(account, player);
    }
    return {};
}
SERVE(ServeBindSocialId);

} // namespace

bool PlatformAccounts::IsConfirmed(const PlatformAccount& account, std::string_view deviceID) const
{
    return account.Type != WLClient::SocialIDType::None && !account.ID.empty() && Confirm && Confirm(account, deviceID);
}

ServerPlayer* PlatformAccounts::FindOwner(const PlatformAccount& account) const
{
    const auto link = m_Server.State.Find<PlatformLink>(LinkKey(account));
    return link ? m_Server.Accounts.Find(link->Player) : nullptr;
}

void PlatformAccounts::Link(const PlatformAccount& account, ServerPlayer& player)
{
    m_Server.State.Put(LinkKey(account), PlatformLink{player.ID()});
    player.Account.SocialID(account.ID);
}
