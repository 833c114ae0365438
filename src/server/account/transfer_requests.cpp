// Moving an account to another device by a code that is random, expires and works once.
#include "base/digest.h"
#include "base/strings.h"
#include "net/protocol/messages/account.h"
#include "server/make_code.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

constexpr std::uint32_t TransferSeconds = 600;
constexpr std::size_t TransferCodeLength = 14; // 56 bits.

// By the player's id: a new code replaces the last one.
struct AccountTransfer
{
    static constexpr std::string_view Kind = "account transfer";
    std::int64_t Account;
    std::string CodeDigest;
    std::int64_t Expires;
    std::int64_t TakenBy; // The previous account of the device that redeemed it; 0: unused.
};

struct TransferCode // By its digest.
{
    static constexpr std::string_view Kind = "transfer code";
    std::int64_t Account;
};

std::string TransferDigest(std::string_view code) { return Digest::Hex(Digest::Sha256(Strings::ToUpper(code))); }

WLClient::NetApplyAccountTransferAck ServeApplyAccountTransfer(ServerPlayer& player,
                                                               const WLClient::NetApplyAccountTransfer& request)
{
    RefuseUnless(player.Server.Accounts.FindByCode(request.rcode.Text) == &player, ErrorCode::ERROR_UNAUTHORIZED);
    const std::string code = Strings::ToUpper(MakeCode().substr(0, TransferCodeLength));
    const std::int64_t expires = player.Server.UtcSeconds() + TransferSeconds;
    ServerState& state = player.Server.State;
    if (const auto replaced = state.Find<AccountTransfer>(player.ID()))
        state.Erase<TransferCode>(replaced->CodeDigest);
    state.Put(player.ID(), AccountTransfer{player.ID(), TransferDigest(code), expires, 0});
    state.Put(TransferDigest(code), TransferCode{player.ID()});
    return {ErrorCode::SUCCEED, TransferSeconds, {code}};
}
SERVE(ServeApplyAccountTransfer);

WLClient::NetBindAccountTransferCodeAck
ServeBindAccountTransferCode(ServerPlayer& caller, const WLClient::NetBindAccountTransferCode& request)
{
    GameServer& server = caller.Server;
    const auto code = server.State.Find<TransferCode>(TransferDigest(request.transcode));
    auto transfer = code ? server.State.Find<AccountTransfer>(code->Account) : std::nullopt;
    RefuseUnless(transfer, ErrorCode::ERROR_DATA_NOT_FOUND);
    RefuseUnless(server.UtcSeconds() < transfer->Expires, ErrorCode::ERROR_TOKEN_TIMEOUT);
    // The same caller may retry: after a lost answer no device would know the account's login code otherwise.
    RefuseUnless(transfer->TakenBy == 0 || transfer->TakenBy == caller.ID(), ErrorCode::ERROR_DATA_NOT_FOUND);
    ServerPlayer* const owner = server.Accounts.Find(transfer->Account);
    RefuseUnless(owner && owner != &caller, ErrorCode::ERROR_INVALID_PARAM);

    transfer->TakenBy = caller.ID();
    server.State.Put(owner->ID(), *transfer);
    const std::string loginCode = MakeCode();
    server.Accounts.ChangeCode(*owner, loginCode);
    return {ErrorCode::SUCCEED, {std::to_string(owner->ID())}, {loginCode}};
}
SERVE(ServeBindAccountTransferCode);

} // namespace
