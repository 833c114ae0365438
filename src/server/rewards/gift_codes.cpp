#include "server/rewards/gift_codes.h"

#include "base/strings.h"
#include "coreobjects/records/chests.h"
#include "net/protocol/messages/rewards.h"
#include "server/hooks.h"
#include "server/people/mailbox.h"
#include "server/requests.h"

namespace {

struct GiftCode // By the code.
{
    static constexpr std::string_view Kind = "gift code";
    std::int64_t Chest;
};

struct RedeemedCode // By the player and the code.
{
    static constexpr std::string_view Kind = "redeemed code";
    std::int32_t Date;
};

WLClient::NetRedeemCodeAck RedeemGiftCode(ServerPlayer& player, const WLClient::NetRedeemCode& request)
{
    ServerState& state = player.Server.State;
    const std::string code = Strings::ToUpper(request.redeemCode);
    const std::optional<GiftCode> gift = state.Find<GiftCode>(code);
    RefuseUnless(gift, WLClient::ErrorCode::ERROR_DATA_NOT_FOUND);
    RefuseUnless(!state.Find<RedeemedCode>({player.ID(), code}), WLClient::ErrorCode::ERROR_SHORT_OF_RESOURCE);
    state.Put({player.ID(), code}, RedeemedCode{player.Server.UtcSeconds()});
    SendMail(player, {.Title = "1600061002",
                      .Message = "1600061003",
                      .Gifts = {{{std::string(CoreObjects::ChestConfig::Category), gift->Chest}, 1}},
                      .Type = WLClient::EMailType::EMT_REDEEM_CODE});
    return {};
}
SERVE(RedeemGiftCode);

// The code that the welcome news give away.
void IssueWelcomeCode(GameServer& server)
{
    constexpr std::string_view code = "STARWATCH";
    constexpr std::int64_t chest = 520001001;
    if (!server.State.Find<GiftCode>(code))
        IssueGiftCode(server, code, chest);
}
ON_SERVER_START(IssueWelcomeCode);

} // namespace

void IssueGiftCode(GameServer& server, std::string_view code, std::int64_t chest)
{
    server.Transactions.Run([&] { server.State.Put(Strings::ToUpper(code), GiftCode{chest}); });
}
