#include "programs/bench/compare.h"

#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/cards.h"
#include "engine/core/world.h"
#include "net/client/c_network_manager.h"
#include "net/protocol/catalogue.h"

#include <arpa/inet.h>
#include <cstring>
#include <thread>
#include <unistd.h>

namespace {

// A request is encoded and decoded.

void PackAndRead(benchmark::State& state)
{
    const WLClient::NetLogin login{.dataVersion = 7, .loginData = std::string(300, 'x')};
    for (auto _ : state) {
        const std::string frame = PackFrame(login);
        MessageReader reader(std::string_view(frame).substr(4));
        benchmark::DoNotOptimize(reader.Read<WLClient::NetLogin>());
    }
}

void Copy(benchmark::State& state)
{
    const std::string frame = PackFrame(WLClient::NetLogin{.dataVersion = 7, .loginData = std::string(300, 'x')});
    std::string there(frame.size(), ' '), back = there;
    for (auto _ : state) {
        std::memcpy(there.data(), frame.data(), frame.size());
        benchmark::DoNotOptimize(there);
        std::memcpy(back.data(), there.data(), frame.size());
        benchmark::DoNotOptimize(back);
    }
}

const Compare packing("Sending and reading a login request", {"as a message", PackAndRead}, {"memcpy", Copy});

// All that a player has, in one answer.

struct PlayerInfo
{
    CoreObjectManager Store;
    std::vector<CoreObjects::CardEntity*> Cards;
    std::string Frame;

    // As much as a frame holds.
    PlayerInfo()
    {
        DataSheet sheet;
        sheet.Sections.push_back({RecordClass::Of("CardEntity").Declared, {}});
        Store.loadBinary(sheet.Write());

        WLClient::NetGetPlayerInfoAck answer{};
        const auto add = [&](int number) {
            for (int i = 0; i < number; ++i) {
                const auto serial = -static_cast<std::int64_t>(Cards.size()) - 1;
                Cards.push_back(Store.getCoreObject<CoreObjects::CardEntity>("CardEntity", serial));
                answer.records.Add(*Cards.back());
            }
            Frame = PackFrame(answer, Store);
        };
        add(100);
        add(static_cast<int>(MaxFramePayload / Frame.size()) * 100 - 100);
    }
};

void ReadAndMerge(benchmark::State& state)
{
    PlayerInfo player;
    for (auto _ : state) {
        MessageReader reader(std::string_view(player.Frame).substr(4), player.Store);
        reader.Read<WLClient::NetGetPlayerInfoAck>().records.ApplySync(player.Store);
    }
}

void SetFields(benchmark::State& state)
{
    const PlayerInfo player;
    int count = 0;
    for (auto _ : state) {
        ++count;
        for (CoreObjects::CardEntity* const card : player.Cards) {
            card->Template(count);
            card->Lv(count);
            card->Count(count);
            card->IsSPActivated(count % 2 == 0);
        }
    }
}

const Compare mergingAnswer("Taking over an answer of 64 KB with all that a player has",
                            {"read and merged", ReadAndMerge}, {"the same fields set in code", SetFields});

// A thousand answers have arrived since the last frame.

const std::string OneFrame = PackFrame(WLClient::NetGetServerTimestampAck{1}).substr(2);
constexpr int Waiting = 1'000;

class FullConnection final : public FrameConnection
{
public:
    void Fill() { m_Left = Waiting; }

    State Current() const override { return State::Open; }
    void Send(std::string) override {}
    std::optional<std::string> Take() override
    {
        return m_Left > 0 ? std::optional((--m_Left, OneFrame)) : std::nullopt;
    }
    bool HasFrames() const override { return m_Left > 0; }
    void Close() override {}
    IPEndPoint Local() const override { return {}; }

private:
    int m_Left = 0;
};

void Deliver(benchmark::State& state)
{
    const ManualClock clock;
    World world(clock);
    const auto connection = std::make_shared<FullConnection>();
    CNetworkManager::Instance().Use(connection);
    for (auto _ : state) {
        connection->Fill();
        world.Frame();
    }
}

void OnlyRead(benchmark::State& state)
{
    for (auto _ : state) {
        for (int i = 0; i < Waiting; ++i) {
            const std::string frame = OneFrame;
            MessageReader reader(frame);
            benchmark::DoNotOptimize(reader.Int16());
            benchmark::DoNotOptimize(reader.Read<WLClient::NetGetServerTimestampAck>());
        }
    }
}

const Compare draining("A frame with 1,000 answers", {"handed on", Deliver}, {"only read", OnlyRead});

// A loopback round trip of a short message.

const std::string Ping = PackFrame(WLClient::NetPing{});

void EchoFrames(benchmark::State& state)
{
    using KESTOVA::Network::Technology::CTechnologyTCP;
    CTechnologyTCP server, client;
    const auto listener = server.Listen({"127.0.0.1", 0});
    const std::jthread serving([&](const std::stop_token& stop) {
        FrameConnectionPtr accepted;
        while (!stop.stop_requested()) {
            server.Wait(0.1);
            if (!accepted)
                accepted = listener->Accept();
            while (accepted && accepted->Take())
                accepted->Send(Ping);
        }
    });
    const FrameConnectionPtr connection = client.Connect({"127.0.0.1", listener->Port()});
    for (auto _ : state) {
        connection->Send(Ping);
        while (!connection->Take())
            client.Wait(1);
    }
}

void EchoBytes(benchmark::State& state)
{
    const int listener = socket(AF_INET, SOCK_STREAM, 0), client = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, any, size) || listen(listener, 1) || getsockname(listener, any, &size) ||
        connect(client, any, size))
        return state.SkipWithError("no sockets");
    const std::jthread serving([&] {
        const int accepted = accept(listener, nullptr, nullptr);
        char bytes[16];
        for (ssize_t count; (count = read(accepted, bytes, sizeof bytes)) > 0;)
            if (write(accepted, bytes, static_cast<std::size_t>(count)) < 0)
                break;
        close(accepted);
    });
    char answer[16];
    for (auto _ : state)
        if (write(client, Ping.data(), Ping.size()) < 0 || read(client, answer, sizeof answer) <= 0)
            state.SkipWithError("the echo broke off");
    close(client);
    close(listener);
}

const Compare echo("To a server on this machine and back", {"as frames", EchoFrames}, {"plain sockets", EchoBytes});

} // namespace
