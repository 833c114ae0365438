#include "server/game_server.h"

#include "base/format.h"
#include "base/log.h"
#include "server/dispatch/dispatch.h"
#include "server/hooks.h"
#include "server/make_code.h"
#include "server/server_client.h"

namespace {

// A client that floods the server, or doesn't read its answers, stalls only itself.
constexpr double BurstSeconds = 4;                   // How long a connection can save up requests.
constexpr std::size_t MaxUnsentBytes = 256 * 1024;   // Above it, no request is served…
constexpr std::size_t MaxUnsentPushes = 4096 * 1024; // …and above this, what others send has piled up: it is cut off.

struct ServerIdentity
{
    static constexpr std::string_view Kind = "server identity";
    std::string ID;
};

// Under another identity no game would find its account again. So it is stored twice, which tells when one is damaged:
// then it is nullopt.
std::optional<std::string> LoadIdentity(ServerState& state)
{
    constexpr int Copy = 1;
    const std::size_t stored = state.Count<ServerIdentity>();
    if (stored == 0)
        state.Put({}, ServerIdentity{MakeCode()});
    const auto identity = state.Find<ServerIdentity>({});
    if (identity && stored < 2) // Earlier versions had no copy.
        state.Put(Copy, *identity);
    const auto copy = state.Find<ServerIdentity>(Copy);
    return identity && copy && identity->ID == copy->ID ? std::optional(identity->ID) : std::nullopt;
}

// A player may take his time before he logs in. But a process can only have so many connections, and those of clients
// that never do mustn't use them up: the oldest make room.
void CloseOldStrangers(const std::list<ServerClient>& clients)
{
    constexpr std::ptrdiff_t MaxStrangers = 200;
    const auto isStranger = [](const ServerClient& client) {
        return !client.Player && client.Connection->Current() != FrameConnection::State::Closed;
    };
    std::ptrdiff_t tooMany = std::ranges::count_if(clients, isStranger) - MaxStrangers;
    for (auto client = clients.begin(); tooMany > 0; ++client)
        if (isStranger(*client)) {
            client->Connection->Close();
            --tooMany;
        }
}

} // namespace

GameServer::GameServer(const Options& options, const Clock& clock)
    : DataFolder(options.Data), Tiles(std::make_shared<TileStore>(options.Tiles, DataFolder / "tiles")), m_Clock(clock),
      m_RequestsPerSecond(options.RequestsPerSecond), m_Lock(DataFolder, "Another server"),
      m_Database(DataFolder / DatabaseName, options.SyncToDisk), Records(options.DataSheet, m_Database),
      Transactions(m_Database, Records, [this](const ServerRecords::Change& change) { Readers.MarkChanged(change); }),
      Random(options.Seed ? *options.Seed : std::random_device()()), m_Address(options.Address),
      m_Login(m_Technology.Listen({m_Address, options.LoginPort})),
      m_Lobby(m_Technology.Listen({m_Address, options.LobbyPort})),
      m_Battle(m_Technology.Listen({m_Address, options.BattlePort}))
{
    Transactions.Run([this] {
        const std::optional<std::string> identity = LoadIdentity(State);
        if (!identity)
            throw DamagedDatabase(m_Database.File(), "its identity has changed");
        m_ID = *identity;
        ServerHooks::All().Start.Run(*this);
    });
}

GameServer::~GameServer() { Close(); }

void GameServer::Close()
{
    const RecordScope scope(Records);
    m_Clients.clear();
    Transactions.Flush();
    m_Database.Close();
}

bool GameServer::CanServe(const ServerClient& client) const
{
    const FrameConnection& connection = *client.Connection;
    return connection.HasFrames() && client.Requests.Allows(Now()) &&
           (connection.UnsentBytes() < MaxUnsentBytes || connection.Current() == FrameConnection::State::Closed);
}

void GameServer::Step()
{
    const RecordScope scope(Records);
    for (FrameListener* const listener : {m_Login.get(), m_Lobby.get(), m_Battle.get()})
        while (FrameConnectionPtr connection = listener->Accept())
            m_Clients.emplace_back(*this, std::move(connection));
    CloseOldStrangers(m_Clients);
    for (ServerClient& client : m_Clients) {
        if (CanServe(client)) { // One request of each in turn, so that nobody waits for somebody's whole queue.
            client.Requests.Count(Now(), 1 / m_RequestsPerSecond, BurstSeconds * m_RequestsPerSecond);
            DispatchFrame(client, *client.Connection->Take());
        }
        if (client.Connection->UnsentBytes() > MaxUnsentPushes)
            client.Connection->Close();
    }
    std::erase_if(m_Clients, [](const ServerClient& client) {
        return client.Connection->Current() == FrameConnection::State::Closed && !client.Connection->HasFrames();
    });
    Matches.Step();
    for (const auto step : ServerHooks::All().Step.Steps) {
        try {
            Transactions.Run([&] { step(*this); });
        } catch (const std::exception& error) {
            Log::Error(Format("A step of the server has failed: {0}", error.what()));
        }
    }
    Transactions.Flush();
    for (ServerClient& client : m_Clients)
        client.SendChanges();
}

void GameServer::Wait(double seconds)
{
    if (std::ranges::none_of(m_Clients, [this](const ServerClient& client) { return CanServe(client); }))
        m_Technology.Wait(seconds);
}
