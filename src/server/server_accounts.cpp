#include "server/server_accounts.h"

#include "base/digest.h"
#include "base/format.h"
#include "base/log.h"
#include "server/hooks.h"
#include "server/login/new_player.h"
#include "server/server_client.h"

namespace {

// The database stores only hashes of login codes.
std::string DigestOf(std::string_view code) { return Digest::Hex(Digest::Sha256(code)); }

} // namespace

ServerAccounts::ServerAccounts(GameServer& server) : m_Server(server)
{
    using CoreObjects::Account;
    for (const std::int64_t id : server.Records.StoredSerials(Account::Category)) {
        Account* const account = server.Records.getCoreObject<Account>(Account::Category, id);
        if (!account)
            throw std::runtime_error("the game's tables have no accounts");
        account->Status(CoreObjects::EAccountStatus::Offline); // The last server may have been killed.
        Enter(*account);
    }
}

ServerPlayer& ServerAccounts::Enter(CoreObjects::Account& account)
{
    m_ByCode[account.RCode()] = account.SerialNumber();
    return m_Players.try_emplace(account.SerialNumber(), m_Server, account).first->second;
}

ServerPlayer& ServerAccounts::Create(std::string_view code)
{
    ServerPlayer* player = nullptr;
    m_Server.Transactions.Run([&] {
        player = &Enter(m_Server.Records.Make<CoreObjects::Account>());
        m_Server.Transactions.OnRollback([this, id = player->ID()] { m_Players.erase(id); });
        ChangeCode(*player, code);
        Equip(*player);
        ServerHooks::All().NewPlayer.Run(*player);
    });
    return *player;
}

void ServerAccounts::ChangeCode(ServerPlayer& player, std::string_view code)
{
    player.Account.RCode(DigestOf(code));
    m_ByCode[player.Account.RCode()] = player.ID();
    m_Server.Transactions.AfterCommit([&player] {
        if (player.Client)
            player.Client->Kick();
    });
}

ServerPlayer* ServerAccounts::Find(std::int64_t id)
{
    const auto found = m_Players.find(id);
    return found == m_Players.end() ? nullptr : &found->second;
}

ServerPlayer* ServerAccounts::FindStored(std::int64_t id)
{
    ServerPlayer* const player = Find(id);
    if (!player && m_Missing.insert(id).second)
        Log::Error(Format("The database names player {0}, who doesn't exist.", id));
    return player;
}

ServerPlayer* ServerAccounts::FindByCode(std::string_view code)
{
    const std::string digest = DigestOf(code);
    const auto found = m_ByCode.find(digest);
    ServerPlayer* const player = found == m_ByCode.end() ? nullptr : Find(found->second);
    return player && player->Account.RCode() == digest ? player : nullptr;
}
