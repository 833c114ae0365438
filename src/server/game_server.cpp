#include "server/game_server.h"

#include "base/format.h"
#include "base/log.h"
#include "server/requests.h"
#include "server/server_client.h"

using namespace WLClient;

namespace {

constexpr const char* Loopback = "127.0.0.1";

// The request's own answer with the code in it; false when that has no place for one.
template <class Request> bool Refuse(ServerClient& client, const Request& request, ErrorCode code)
{
    if constexpr (requires(typename Request::Answer answer) { answer.errorCode; }) {
        typename Request::Answer answer{};
        answer.errorCode = code;
        if constexpr (requires { answer.requestID = request.requestID; })
            answer.requestID = request.requestID;
        if constexpr (requires { answer.serviceAvailableTime; })
            answer.serviceAvailableTime = client.Server.MaintenanceEnd;
        client.Send(std::move(answer));
        return true;
    }
    return false;
}

// Calls the function that serves the request.
struct Servant
{
    ServerClient& Client;

    template <class Request> void operator()(const Request& request) const
    {
        try {
            if (const auto refused = Client.Server.Refused.find(Request::Op); refused != Client.Server.Refused.end())
                throw Refusal{refused->second};
            if constexpr (requires { Serve(Client, request); })
                Reply([&] { return Serve(Client, request); });
            else if constexpr (requires { Serve(*Client.Player, request); })
                Reply([&] { return Serve(Player(), request); });
            else
                throw Refusal{ErrorCode::ERROR_SERVICE_UNAVAILABLE}; // Isn't built yet.
        } catch (const Refusal& refusal) {
            const bool told = Refuse(Client, request, refusal.Code);
            const std::int16_t op = Request::Op;
            const std::string line = Format("request {0} {1} {2}", op, told ? "is answered by" : "has no answer, but",
                                            ToString(refusal.Code));
            refusal.Code == ErrorCode::ERROR_SERVICE_UNAVAILABLE ? Log::Warning(line) : Log::Info(line);
        }
    }

private:
    ServerPlayer& Player() const
    {
        if (!Client.Player)
            throw Refusal{ErrorCode::ERROR_UNAUTHORIZED};
        return *Client.Player;
    }

    // What the client is told is in the file by then.
    template <class Function> void Reply(Function serve) const
    {
        if constexpr (std::is_void_v<decltype(serve())>) {
            serve();
            Save();
        } else {
            auto answer = serve();
            Save();
            Client.Send(std::move(answer));
        }
    }
    void Save() const
    {
        if (Client.Player)
            Client.Player->Save();
    }
};

} // namespace

GameServer::GameServer(const Options& options, const Clock& clock)
    : Records(options.DataSheet), Accounts(*this, options.Data / "accounts"), m_Clock(clock),
      m_Login(m_Technology.Listen({Loopback, options.LoginPort})),
      m_Lobby(m_Technology.Listen({Loopback, options.LobbyPort})),
      m_Battle(m_Technology.Listen({Loopback, options.BattlePort}))
{
}

GameServer::~GameServer() = default;

IPEndPoint GameServer::AddressOf(const FrameListener& listener) { return {Loopback, listener.Port()}; }

void GameServer::Step()
{
    const RecordScope scope(Records);
    for (FrameListener* const listener : {m_Login.get(), m_Lobby.get(), m_Battle.get()})
        while (FrameConnectionPtr connection = listener->Accept())
            m_Clients.emplace_back(*this, std::move(connection));
    for (ServerClient& client : m_Clients)
        while (const auto frame = client.Connection->Take())
            Answer(client, *frame);
    std::erase_if(m_Clients, [](const ServerClient& client) {
        return client.Connection->Current() == FrameConnection::State::Closed && !client.Connection->HasFrames();
    });
    Matches.Step();
}

void GameServer::Answer(ServerClient& client, std::string_view content)
{
    try {
        MessageReader reader(content, Records);
        Servant servant{client};
        if (!ClientMessages::Dispatch(reader, servant))
            Log::Warning("a client has sent a message that nobody knows");
    } catch (const std::exception& error) {
        Log::Error(Format("a client's message can't be served: {0}", error.what()));
        client.Connection->Close();
    }
}
