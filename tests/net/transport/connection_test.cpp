/*
 * Runs the TCP layer over real loopback sockets, either between two CTechnologyTCP objects or
 * against a bare socket that a test controls byte by byte. Connections and listeners do their work
 * on I/O threads, so the tests poll a state and call Wait in between. Several of these loops have
 * no time limit, and a failure there shows as a test that never ends. The cases cover framing,
 * closing, slow and flooding peers, and a lack of file descriptors.
 */
#include "net/transport/technology_tcp.h"

#include "base/log.h"
#include "tests/expected_errors.h"

#include <arpa/inet.h>
#include <atomic>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

using KESTOVA::Network::Technology::CTechnologyTCP;
using State = FrameConnection::State;

namespace {

// Port 0 lets the OS pick a free port, which Listener->Port() then tells. Tests thus don't collide
// over a fixed number.
const IPEndPoint Anywhere{"127.0.0.1", 0};

// The prefix is the content's length without the prefix itself, lowest byte first: 300 bytes give
// 2c 01. Content may have at most 65,535 bytes, since a larger length wouldn't fit.
std::string Frame(const std::string& content)
{
    const std::size_t length = content.size();
    return std::string{static_cast<char>(length & 0xff), static_cast<char>(length >> 8)} + content;
}

// Both ends of a connection, with an I/O thread each.
struct Pair
{
    // The order of the members matters. Connect needs the listener's port, and Accept blocks until
    // the client's connection has arrived. On destruction the connections go first and the two
    // technologies last.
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
            // The state is read before the frames are drained. Read afterwards, it could turn to
            // Closed just after the last Take, and frames that arrived in between would be lost.
            const bool closed = Receiving->Current() == State::Closed;
            while (auto frame = Receiving->Take())
                frames.push_back(std::move(*frame));
            if (closed)
                return frames;
            Server.Wait(1);
        }
    }
};

// A raw OS socket, for a peer that does nothing.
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

// Exhausts the file descriptors for its lifetime.
class ExhaustedDescriptors
{
public:
    // dup returns the lowest free number, say 5 when 0 to 4 are in use. A limit of 5 then permits
    // only those, so the next open fails while open files go on working. The limit holds for the
    // whole process. Only the soft limit is lowered, because the hard one couldn't be raised again
    // without privileges.
    ExhaustedDescriptors()
    {
        getrlimit(RLIMIT_NOFILE, &m_Before);
        const int next = dup(0);
        close(next);
        const rlimit none{static_cast<rlim_t>(next), m_Before.rlim_max};
        setrlimit(RLIMIT_NOFILE, &none);
    }
    ~ExhaustedDescriptors() { setrlimit(RLIMIT_NOFILE, &m_Before); }

private:
    rlimit m_Before;
};

} // namespace

TEST(Connection, ReassemblesFramesFromAnyChunks)
{
    Pair pair;
    std::vector<std::string> sent;
    std::string stream;
    // 65,535 is the longest content the prefix can express, and 255 and 256 lie on either side of
    // the carry into its second byte.
    for (const std::size_t length : {1, 65535, 2, 0, 255, 256, 40000, 0, 3}) {
        const std::string content(length, static_cast<char>('a' + sent.size()));
        stream += Frame(content);
        if (length > 0) // An empty frame is skipped.
            sent.push_back(content);
    }
    // The stream is 106,070 bytes long and goes out in 137 pieces that ignore where frames begin,
    // so one piece may hold several frames or just part of one.
    for (std::size_t at = 0; at < stream.size(); at += 777)
        pair.Sending->Send(stream.substr(at, 777));
    pair.Sending->Close(); // Queued data is still flushed.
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
        // The frame has to have arrived before the pair is destroyed, as nothing can be received
        // after that.
        while (!pair.Receiving->HasFrames())
            pair.Server.Wait(1);
        sending = pair.Sending;
        receiving = pair.Receiving;
        listener = pair.Listener;
    }
    EXPECT_EQ(sending->Current(), State::Closed);
    EXPECT_EQ(receiving->Current(), State::Closed);
    // A closed connection counts as alive while it still holds a frame to take; taking the last
    // one ends that.
    EXPECT_TRUE(receiving->Alive());
    EXPECT_EQ(receiving->Take(), "early");
    EXPECT_FALSE(receiving->Alive());
    sending->Send(Frame("late"));
    receiving->Close();
    EXPECT_EQ(listener->Accept(), nullptr);
}

TEST(Connection, DisconnectsAPeerThatReadsNothing)
{
    CTechnologyTCP server(std::chrono::milliseconds(50));
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;
    peer.Connect(listener->Port());
    const FrameConnectionPtr connection = Pair::Accept(server, *listener);
    const std::string frame = Frame(std::string(60'000, 'x'));
    for (int i = 0; i < 300; ++i) // More than the OS socket buffer holds.
        connection->Send(frame);
    // The loop is the check itself: it ends only when the connection leaves the Open state.
    while (connection->Current() == State::Open)
        server.Wait(1);
}

TEST(Connection, FlushesOnCloseThoughThePeerStillSends)
{
    CTechnologyTCP server;
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;
    peer.Connect(listener->Port());
    FrameConnectionPtr connection = Pair::Accept(server, *listener);
    const std::string frame = Frame(std::string(60'000, 'x'));
    constexpr std::size_t count = 20;
    for (std::size_t i = 0; i < count; ++i)
        connection->Send(frame);
    // Drops the last reference held here while most of the 1,200,040 bytes may still be queued.
    connection = nullptr;
    std::this_thread::sleep_for(std::chrono::milliseconds(50));

    std::string buffer = Frame("late");
    // Closing a TCP socket with unread input resets the connection, which can destroy data still
    // on its way. These bytes create that situation. A reset would end the read loop early with -1
    // and leave the total short.
    ASSERT_EQ(write(peer.File, buffer.data(), buffer.size()), static_cast<ssize_t>(buffer.size()));
    buffer.resize(frame.size());
    std::size_t arrived = 0;
    for (ssize_t more; (more = read(peer.File, buffer.data(), buffer.size())) > 0;)
        arrived += static_cast<std::size_t>(more);
    EXPECT_EQ(arrived, count * frame.size());
}

TEST(Connection, SendsFramesQueuedBeforeItConnected)
{
    CTechnologyTCP server, client;
    const auto listener = server.Listen(Anywhere);
    // Send follows Connect at once and may come before the connection is made. That is a matter of
    // timing, hence the repetition.
    for (int i = 0; i < 20; ++i) {
        const FrameConnectionPtr sending = client.Connect({"127.0.0.1", listener->Port()});
        sending->Send(Frame("early"));
        sending->Close();
        const FrameConnectionPtr receiving = Pair::Accept(server, *listener);
        while (receiving->Current() == State::Open)
            server.Wait(1);
        ASSERT_EQ(receiving->Take(), "early");
    }
}

TEST(Connection, AppliesBackpressureToAFloodingPeer)
{
    CTechnologyTCP server;
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;
    peer.Connect(listener->Port());
    const FrameConnectionPtr connection = Pair::Accept(server, *listener);

    // Makes a blocked write give up after 200 ms, so a full connection shows as a failed send and
    // not as a hang.
    const timeval timeout{0, 200'000};
    setsockopt(peer.File, SOL_SOCKET, SO_SNDTIMEO, &timeout, sizeof timeout);
    const std::string frame = Frame(std::string(998, 'x'));
    constexpr std::size_t flood = 100'000'000;
    std::size_t sent = 0;
    // Goes on where the last write stopped, as a write may be partial. With 2,300 bytes sent, it
    // starts at offset 300 of the 1,000-byte frame, and the caller asks for the remaining 700.
    const auto send = [&](std::size_t count) {
        const ssize_t taken = write(peer.File, frame.data() + sent % frame.size(), count);
        sent += taken > 0 ? static_cast<std::size_t>(taken) : 0;
        return taken > 0;
    };
    while (sent < flood && send(frame.size() - sent % frame.size())) {
    }
    EXPECT_LT(sent, flood);

    std::size_t taken = 0;
    // Takes just the frames that were sent completely; a partial one at the end would never arrive
    // and the loop would wait forever.
    for (; taken < sent / frame.size(); ++taken)
        while (!connection->Take())
            server.Wait(1);
    EXPECT_TRUE(send(frame.size() - sent % frame.size())) << "It may go on.";
}

TEST(Connection, FailsAtOnceWithoutFileDescriptors)
{
    ExpectError("client connect fail");
    CTechnologyTCP client;
    const auto listener = client.Listen(Anywhere);
    // Has to come after the listener, which needs a descriptor of its own.
    const ExhaustedDescriptors none;
    const FrameConnectionPtr connection = client.Connect({"127.0.0.1", 1});
    client.Wait(5);
    EXPECT_EQ(connection->Current(), State::Closed);
}

TEST(Connection, IsAcceptedOnceFileDescriptorsAreFree)
{
    CTechnologyTCP server;
    const auto listener = server.Listen(Anywhere);
    const PlainSocket peer;

    // Atomic because the log may be written from the I/O thread.
    std::atomic<int> failures = 0;
    const Log::Listening listening([&](auto, auto) { ++failures; });
    std::optional<ExhaustedDescriptors> none(std::in_place);
    const auto begin = std::chrono::steady_clock::now();
    // This works without a free descriptor on the server's side: the OS completes the connection
    // and keeps it in the listener's queue. The peer's own socket was opened earlier.
    peer.Connect(listener->Port());
    while (failures < 3)
        server.Wait(0.01);
    // Retrying in a tight loop would log three failures almost at once, so the time they take
    // proves the pause.
    EXPECT_GT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(150)) << "It tries without a pause.";
    // Restores the limit. The connection is still waiting in the queue and must now be accepted
    // without the peer trying again.
    none.reset();
    EXPECT_TRUE(Pair::Accept(server, *listener));
}
