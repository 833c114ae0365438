#include "server/progress/inviter.h"

#include "datacenters/arenas.h"
#include "server/economy/progress.h"
#include "server/game_server.h"

namespace {

struct InviterCredited
{
    static constexpr std::string_view Kind = "inviter credited";
    std::int64_t Inviter;
};

} // namespace

void CreditInviter(ServerPlayer& player)
{
    constexpr int CountingArena = 2;
    GameServer& server = player.Server;
    if (player.Account.Recommend().empty() ||
        KSArenaConfigDataCenter::GetArena(player.Account.Trophy()) < CountingArena ||
        server.State.Find<InviterCredited>(player.ID()))
        return;
    if (ServerPlayer* const inviter = server.Accounts.Find(player.Account.Recommend().First().ID)) {
        server.State.Put(player.ID(), InviterCredited{inviter->ID()});
        CountProgress(*inviter, Progress::Recommend);
    }
}
