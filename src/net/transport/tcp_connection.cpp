#include "net/transport/tcp_connection.h"

#include "base/format.h"
#include "base/log.h"
#include "net/transport/shared_queue.h"

#include <array>
#include <atomic>

using asio::ip::tcp;
using namespace std::chrono_literals;

namespace {

// Backpressure: reading pauses while this much is queued for the owner.
constexpr std::size_t MaxQueuedBytes = 4 * 1024 * 1024;

std::size_t SizeInMemory(const std::string& frame) { return sizeof(std::string) + frame.size(); }

class TcpConnection final : public FrameConnection, public Closable, public std::enable_shared_from_this<TcpConnection>
{
public:
    TcpConnection(std::shared_ptr<IoThread> io, tcp::socket socket)
        : m_Io(std::move(io)), m_Socket(std::move(socket)), m_Pause(*m_Io), m_Stalled(*m_Io)
    {
    }

    // On the I/O thread

    void Connect(const IPEndPoint& peer)
    {
        m_Io->Add(shared_from_this());
        std::error_code error;
        const tcp::endpoint address(asio::ip::make_address(peer.Address, error), peer.Port);
        if (error) {
            Log::Error(Format("[CTechnologyBase] failed to connect={0}", error.message()));
            return End();
        }
        m_Socket.async_connect(address, [self = shared_from_this(), peer](std::error_code error) {
            if (error) {
                if (error != asio::error::operation_aborted) // Closed meanwhile.
                    Log::Error(Format("client connect fail: {0}", error.message()));
                return self->End();
            }
            Log::Info(Format("client connected to server {0}(Port: {1})", peer.Address, peer.Port));
            self->Begin();
        });
    }
    void Accepted()
    {
        m_Io->Add(shared_from_this());
        Begin();
    }
    void End() override
    {
        std::error_code ignored;
        m_Socket.close(ignored);
        m_Stalled.Stop();
        m_Pause.Stop();
        m_Connected = false;
        if (m_State.exchange(State::Closed) != State::Closed)
            m_Io->WakeOwner();
    }

    // On the owner's thread

    State Current() const override { return m_State; }
    void Send(std::string frame) override
    {
        if (m_State == State::Closed)
            return;
        m_Unsent += frame.size();
        m_Io->Post([self = shared_from_this(), frame = std::move(frame)] {
            self->m_Next += frame;
            if (self->m_Connected && self->m_Writing.empty())
                self->Write();
        });
    }
    std::size_t UnsentBytes() const override { return m_Unsent; }
    std::optional<std::string> Take() override
    {
        std::optional<std::string> frame = m_Frames.Pop();
        if (frame)
            m_Waiting -= SizeInMemory(*frame);
        return frame;
    }
    bool HasFrames() const override { return !m_Frames.Empty(); }
    void Close() override
    {
        m_State = State::Closed;
        m_Io->Post([self = shared_from_this()] {
            self->m_Closing = true;
            if (self->m_Writing.empty() && self->m_Next.empty())
                self->LingerAndClose();
        });
    }
    IPEndPoint Local() const override { return m_State == State::Open ? m_Local : IPEndPoint(); }

private:
    // I/O thread only

    void Begin()
    {
        std::error_code ignored;
        m_Socket.set_option(tcp::no_delay(true), ignored);
        if (const tcp::endpoint local = m_Socket.local_endpoint(ignored); !ignored)
            m_Local = ToEndPoint(local);
        m_Connected = true;
        State before = State::Connecting; // The owner may have closed it meanwhile.
        m_State.compare_exchange_strong(before, State::Open);
        m_Io->WakeOwner();
        Read();
        Write();
    }

    void Read()
    {
        if (m_Waiting > MaxQueuedBytes && m_State == State::Open)
            return m_Pause.Start(10ms, [self = shared_from_this()] { self->Read(); });
        m_Socket.async_read_some(asio::buffer(m_Chunk), [self = shared_from_this()](std::error_code error, auto count) {
            if (error)
                return self->End();
            self->m_ReceiveBuffer.append(self->m_Chunk.data(), count);
            self->ExtractFrames();
            self->Read();
        });
    }
    void ExtractFrames()
    {
        const auto byte = [this](std::size_t at) { return static_cast<std::uint8_t>(m_ReceiveBuffer[at]); };
        std::size_t begin = 0;
        while (m_ReceiveBuffer.size() - begin >= 2) {
            const std::size_t length = byte(begin) | byte(begin + 1) << 8;
            if (m_ReceiveBuffer.size() - begin - 2 < length)
                break;
            if (length > 0 && m_State == State::Open) {
                std::string frame = m_ReceiveBuffer.substr(begin + 2, length);
                m_Waiting += SizeInMemory(frame);
                m_Frames.Push(std::move(frame));
            }
            begin += 2 + length;
        }
        if (begin == 0)
            return;
        m_ReceiveBuffer.erase(0, begin);
        m_Io->WakeOwner();
    }

    void Write()
    {
        if (m_Writing.empty())
            m_Writing.swap(m_Next);
        if (m_Writing.empty()) {
            if (m_Closing)
                LingerAndClose();
            return;
        }
        m_Stalled.Start(m_Io->IdleTimeout, [self = shared_from_this()] {
            Log::Warning("a peer takes nothing any more and is cut off");
            self->End();
        });
        m_HasWritten = true;
        const auto rest = asio::buffer(m_Writing) + m_Written;
        m_Socket.async_write_some(rest, [self = shared_from_this()](std::error_code error, std::size_t count) {
            if (error)
                return self->End();
            self->m_Stalled.Stop();
            self->m_Unsent -= count;
            self->m_Written += count;
            if (self->m_Written == self->m_Writing.size()) {
                self->m_Writing.clear();
                self->m_Written = 0;
            }
            self->Write();
        });
    }

    // Lingering close: closing a socket while the peer still sends resets it and drops unsent data. So we shut down our
    // side, and drain and discard until the peer closes.
    void LingerAndClose()
    {
        if (!m_Connected || !m_HasWritten)
            return End();
        std::error_code ignored;
        m_Socket.shutdown(tcp::socket::shutdown_send, ignored);
        m_Stalled.Start(m_Io->IdleTimeout, [self = shared_from_this()] { self->End(); });
    }

    const std::shared_ptr<IoThread> m_Io;
    tcp::socket m_Socket;
    std::atomic<State> m_State = State::Connecting; // The state visible to the owner.
    IPEndPoint m_Local;                             // Set before the connection is open.
    bool m_Connected = false;
    bool m_Closing = false; // The owner has closed it; queued data is still flushed.

    std::array<char, 16 * 1024> m_Chunk;
    std::string m_ReceiveBuffer;
    SharedQueue<std::string> m_Frames;
    std::atomic<std::size_t> m_Waiting = 0; // Memory used by the queued frames, in bytes.
    Delay m_Pause;

    bool m_HasWritten = false;
    std::string m_Writing;
    std::size_t m_Written = 0;
    std::string m_Next; // Frames queued behind the write in progress.
    std::atomic<std::size_t> m_Unsent = 0;
    Delay m_Stalled;
};

} // namespace

FrameConnectionPtr ConnectTcp(std::shared_ptr<IoThread> io, const IPEndPoint& peer)
{
    const auto connection = std::make_shared<TcpConnection>(io, tcp::socket(io->Context));
    io->Post([connection, peer] { connection->Connect(peer); });
    return Owned(connection);
}

FrameConnectionPtr AdoptTcp(std::shared_ptr<IoThread> io, tcp::socket socket)
{
    const auto connection = std::make_shared<TcpConnection>(std::move(io), std::move(socket));
    connection->Accepted();
    return Owned(connection);
}

IPEndPoint ToEndPoint(const tcp::endpoint& from) { return {from.address().to_string(), from.port()}; }
