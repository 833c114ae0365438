#include "server/server_client.h"

#include "net/protocol/messages/account.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/login.h"
#include "server/economy/daily_reset.h"
#include "server/requests.h"

namespace {

std::size_t PackedSize(const MultiCoreObjectSync& updates, const CoreObjectManager& records)
{
    ByteWriter writer;
    updates.Pack(writer, records);
    return writer.Take().size();
}

template <class T> std::vector<T> TakeFirst(std::vector<T>& list, std::size_t count)
{
    const auto end = list.begin() + static_cast<std::ptrdiff_t>(count);
    std::vector<T> taken(std::make_move_iterator(list.begin()), std::make_move_iterator(end));
    list.erase(list.begin(), end);
    return taken;
}

// Sends in as many messages as it takes, keeping the order: whole records, then fields.
void SendInOwnMessages(ServerClient& client, MultiCoreObjectSync updates)
{
    constexpr std::size_t Room = MaxFramePayload - 16; // Leaves room for the rest of the message.
    const std::size_t whole = updates.UpdateList.size(), count = whole + updates.SyncList.size();
    if (count > 1 && PackedSize(updates, client.Server.Records) > Room) {
        const std::size_t half = count / 2, wholeInHalf = std::min(whole, half);
        SendInOwnMessages(
            client, {TakeFirst(updates.UpdateList, wholeInHalf), TakeFirst(updates.SyncList, half - wholeInHalf)});
        return SendInOwnMessages(client, std::move(updates));
    }
    WLClient::NetGetPlayerUpdateInfoAck message{};
    message.records = std::move(updates);
    client.Connection->Send(PackFrame(message, client.Server.Records));
}

} // namespace

void ServerPlayer::Subscribe(const CoreObject& record)
{
    Server.Transactions.AfterCommit([this, id = record.ID()] {
        if (Client)
            Client->Updates.Subscribe(id);
    });
}

void ServerPlayer::Unsubscribe(const CoreObject& record)
{
    Server.Transactions.AfterCommit([this, id = record.ID()] {
        if (Client)
            Client->Updates.Unsubscribe(id);
    });
}

void ServerClient::LogIn(ServerPlayer& player, std::int32_t matchID)
{
    if (player.Client && player.Client != this)
        player.Client->Kick();
    LogOut();
    Player = &player;
    MatchID = matchID;
    player.Client = this;
    player.Account.Status(CoreObjects::EAccountStatus::Online);
    Server.Accounts.Online.insert(this);
}

void ServerClient::LogOut()
{
    if (!Player)
        return;
    Server.Matches.Leave(*Player);
    Server.Accounts.Online.erase(this);
    Updates.Reset();
    Player->Account.Status(CoreObjects::EAccountStatus::Offline);
    Player->Client = nullptr;
    Player = nullptr;
    MatchID = 0;
}

void ServerClient::Kick()
{
    Send(WLClient::NetUserKickAck{});
    LogOut();
}

void ServerClient::SendChanges()
{
    constexpr double Interval = 1; // A guild of fifty changes often.
    const double now = Server.Now();
    if (!Player || MatchID != 0 || !Updates.HasChanges() || now < m_NextChanges)
        return;
    m_NextChanges = now + Interval;
    Send(WLClient::NetGetPlayerUpdateInfoAck{});
}

ServerPlayer& ServerClient::Authorize(Access needed)
{
    RefuseUnless(Player && (needed == Access::Match) == (MatchID != 0), WLClient::ErrorCode::ERROR_UNAUTHORIZED);
    if (needed == Access::Lobby) // In a transaction of its own, or a refused request would reroll the day.
        Server.Transactions.Run([this] { ResetIfNewDay(*Player); });
    return *Player;
}

void ServerClient::AddUpdates(MultiCoreObjectSync& records, std::size_t frameSize)
{
    if (!Player || MatchID != 0)
        return;
    MultiCoreObjectSync updates;
    Updates.Collect(Player->Account, updates);
    if (frameSize + PackedSize(updates, Server.Records) > MaxFramePayload)
        return SendInOwnMessages(*this, std::move(updates));
    std::ranges::move(updates.UpdateList, std::back_inserter(records.UpdateList));
    std::ranges::move(updates.SyncList, std::back_inserter(records.SyncList));
}
