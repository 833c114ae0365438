#include "net/transport/technology_tcp.h"

#include "base/log.h"

#include <arpa/inet.h>
#include <atomic>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

using KESTOVA::Network::Technology::CTechnologyTCP;
using State = FrameConnection::State;

namespace {

const IPEndPoint Anywhere{"127.0.0.1", 0};

std::string Frame(const std::string& content)
{
    const std::size_t length = content.size();
    return std::string{static_cast<char>(length & 0xff), static_cast<char>(length >> 8)} + content;
}

// Both ends of a connection, with an I/O thread each.
struct Pair
{
    CTechnologyTCP Server, Client;
    std::shared_ptr<FrameListener> Listener = Server.Listen(Anywhere);
    FrameConnectionPtr Sending = Client.Connect({"127.0.0.1", Listener->Port()});
    FrameConnectionPtr Receiving = Accept(Server, *Listener);

    static FrameConnectionPtr Accept(CTechnologyTCP& server, FrameListener& listener)
    {
        for (;;) {
            if (FrameConnectionPtr accepted = listener.Accept())
                return accepted;
            server.Wait(1);
        }
    }

    std::vector<std::string> TakeUntilClosed()
    {
        std::vector<std::string> frames;
        for (;;) {
            const bool closed = Receiving->Current() == State::Closed;
            while (auto frame = Receiving->Take())
                frames.push_back(std::move(*frame));
            if (closed)
                return frames;
            Server.Wait(1);
        }
    }
};

// A socket of the system, for a peer that does nothing.
struct PlainSocket
{
    const int File = socket(AF_INET, SOCK_STREAM, 0);

    void Connect(std::uint16_t port) const
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ASSERT_EQ(connect(File, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    ~PlainSocket() { close(File); }
};

} // namespace

TEST(Connection, CutsFramesHoweverTheyArrive)
{
    Pair pair;
    std::vector<std::string> sent;
    std::string stream;
    for (const std::size_t length : {1, 65535, 2, 0, 255, 256, 40000, 0, 3}) {
        const std::string content(length, static_cast<char>('a' + sent.size()));
        stream += Frame(content);
        if (length > 0) // An empty frame is passed over.
            sent.push_back(content);
    }
    for (std::size_t at = 0; at < stream.size(); at += 777)
        pair.Sending->Send(stream.substr(at, 777));
    pair.Sending->Close(); // Everything still goes out.
    EXPECT_EQ(pair.Sending->Current(), State::Closed);
    EXPECT_EQ(pair.TakeUntilClosed(), sent);
}

TEST(Connection, OutlivesItsThread)
{
    FrameConnectionPtr sending, receiving;
    std::shared_ptr<FrameListener> listener;
    {
        Pair pair;
        pair.Sending->Send(Frame("early"));
        while (!pair.Receiving->HasFrames())
            pair.Server.Wait(1);
        sending = pair.Sending;
        receiving = pair.Receiving;
        listener = pair.Listener;
    }
    EXPECT_EQ(sending->Current(), State::Closed);
    EXPECT_EQ(receiving->Current(), State::Closed);
    EXPECT_TRUE(receiving->Alive());
    EXPECT_EQ(receiving->Take(), "early");
    EXPECT_FALSE(receiving->Alive());
    sending->Send(Frame("late"));
    receiving->Close();
    EXPECT_EQ(listener->Accept(), nullptr);
}

TEST(Connection, CutsOffAPeerThatTakesNothing)
{
    CTechnologyTCP server(std::chrono::milliseconds(50));
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;
    peer.Connect(listener->Port());
    const FrameConnectionPtr connection = Pair::Accept(server, *listener);
    const std::string frame = Frame(std::string(60'000, 'x'));
    for (int i = 0; i < 300; ++i) // More than the system keeps for a peer.
        connection->Send(frame);
    while (connection->Current() == State::Open)
        server.Wait(1);
}

TEST(Connection, IsTakenOnceThereAreFilesAgain)
{
    CTechnologyTCP server;
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;

    std::atomic<int> failures = 0;
    const Log::Listening listening([&](auto, auto) { ++failures; });
    rlimit before;
    getrlimit(RLIMIT_NOFILE, &before);
    const int next = dup(peer.File);
    close(next);
    const rlimit none{static_cast<rlim_t>(next), before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    const auto begin = std::chrono::steady_clock::now();
    peer.Connect(listener->Port());
    while (failures < 3)
        server.Wait(0.01);
    EXPECT_GT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(150)) << "It tries without a pause.";
    setrlimit(RLIMIT_NOFILE, &before);
    EXPECT_TRUE(Pair::Accept(server, *listener));
}
