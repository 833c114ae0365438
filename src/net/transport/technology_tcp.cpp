#include "net/transport/technology_tcp.h"

#include "base/format.h"
#include "base/log.h"

#define ASIO_STANDALONE
#include <array>
#include <asio.hpp>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

using asio::ip::tcp;

namespace {

// Wakes an owner that sleeps until there is something to do.
class Bell
{
public:
    void Ring()
    {
        {
            const std::lock_guard lock(m_Mutex);
            m_Rung = true;
        }
        m_Condition.notify_all();
    }
    void Wait(double seconds)
    {
        std::unique_lock lock(m_Mutex);
        m_Condition.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_Rung; });
        m_Rung = false;
    }

private:
    std::mutex m_Mutex;
    std::condition_variable m_Condition;
    bool m_Rung = false;
};

// Something that lives on the I/O thread and has to end before that does.
class Endable
{
public:
    virtual ~Endable() = default;
    virtual void End() = 0;
};

// What the I/O thread works on. It stays while anybody holds a connection, so that one can be closed at any time.
struct Loop
{
    asio::io_context Context;
    Bell Rings;
    std::vector<std::weak_ptr<Endable>> Living; // I/O thread only.

    void Add(const std::shared_ptr<Endable>& living)
    {
        std::erase_if(Living, [](const auto& other) { return other.expired(); });
        Living.push_back(living);
    }
};

IPEndPoint ToEndPoint(const tcp::endpoint& from) { return {from.address().to_string(), from.port()}; }

template <class T> class SharedQueue
{
public:
    void Push(T value)
    {
        const std::lock_guard lock(m_Mutex);
        m_Values.push_back(std::move(value));
    }
    std::optional<T> Pop()
    {
        const std::lock_guard lock(m_Mutex);
        if (m_Values.empty())
            return std::nullopt;
        std::optional<T> first = std::move(m_Values.front());
        m_Values.pop_front();
        return first;
    }
    bool Empty() const
    {
        const std::lock_guard lock(m_Mutex);
        return m_Values.empty();
    }

private:
    mutable std::mutex m_Mutex;
    std::deque<T> m_Values;
};

// Private members belong to the I/O thread, but for the state and the queue of frames.
class TcpConnection final : public Endable, public std::enable_shared_from_this<TcpConnection>
{
public:
    using State = FrameConnection::State;
    static constexpr auto MostSilence = std::chrono::seconds(10);

    TcpConnection(std::shared_ptr<Loop> loop, tcp::socket socket)
        : m_Loop(std::move(loop)), m_Socket(std::move(socket)), m_Stalled(m_Loop->Context)
    {
    }

    // On the I/O thread

    void Connect(const tcp::endpoint& peer)
    {
        m_Loop->Add(shared_from_this());
        m_Socket.async_connect(peer, [self = shared_from_this(), peer](std::error_code error) {
            if (self->m_State == State::Closed)
                return;
            if (error) {
                Log::Error(Format("client connect fail: {0}", error.message()));
                return self->End();
            }
            Log::Info(Format("client connected to server {0}(Port: {1})", peer.address().to_string(), peer.port()));
            self->Begin();
        });
    }
    void Accepted()
    {
        m_Loop->Add(shared_from_this());
        Begin();
    }
    void End() override
    {
        if (m_State.exchange(State::Closed) == State::Closed)
            return;
        std::error_code ignored;
        m_Socket.shutdown(tcp::socket::shutdown_both, ignored);
        m_Socket.close(ignored);
        m_Stalled.cancel();
        m_Loop->Rings.Ring();
    }

    // On any thread

    void Send(std::string frame)
    {
        Post([this, frame = std::move(frame)]() mutable {
            m_Outgoing.push_back(std::move(frame));
            if (m_Outgoing.size() == 1 && m_State == State::Open)
                Write();
        });
    }
    void Close()
    {
        Post([this] { End(); });
    }

    State Current() const { return m_State; }
    IPEndPoint Local() const { return m_State == State::Open ? m_Local : IPEndPoint(); }

    SharedQueue<std::string> Frames;

private:
    template <class Action> void Post(Action action)
    {
        if (m_State != State::Closed) // Afterwards there may be nobody to do it.
            asio::post(m_Loop->Context,
                       [self = shared_from_this(), action = std::move(action)]() mutable { action(); });
    }

    void Begin()
    {
        std::error_code ignored;
        m_Socket.set_option(tcp::no_delay(true), ignored);
        if (const tcp::endpoint local = m_Socket.local_endpoint(ignored); !ignored)
            m_Local = ToEndPoint(local);
        m_State = State::Open;
        m_Loop->Rings.Ring();
        ReadLength();
        Write();
    }

    void ReadLength()
    {
        asio::async_read(m_Socket, asio::buffer(m_Length), [self = shared_from_this()](std::error_code error, auto) {
            if (error)
                return self->End();
            self->m_Content.resize(self->m_Length[0] | self->m_Length[1] << 8);
            self->m_Content.empty() ? self->ReadLength() : self->ReadContent();
        });
    }
    void ReadContent()
    {
        asio::async_read(m_Socket, asio::buffer(m_Content), [self = shared_from_this()](std::error_code error, auto) {
            if (error)
                return self->End();
            self->Frames.Push(std::exchange(self->m_Content, {}));
            self->m_Loop->Rings.Ring();
            self->ReadLength();
        });
    }

    void Write()
    {
        if (m_Outgoing.empty())
            return;
        m_Stalled.expires_after(MostSilence);
        m_Stalled.async_wait([self = shared_from_this()](std::error_code error) {
            if (error || self->m_State == State::Closed)
                return;
            Log::Warning("a peer has taken nothing for 10 s and is cut off");
            self->End();
        });
        const auto rest = asio::buffer(m_Outgoing.front()) + m_Written;
        m_Socket.async_write_some(rest, [self = shared_from_this()](std::error_code error, std::size_t count) {
            self->m_Stalled.cancel();
            if (error)
                return self->End();
            self->m_Written += count;
            if (self->m_Written == self->m_Outgoing.front().size()) {
                self->m_Outgoing.pop_front();
                self->m_Written = 0;
            }
            self->Write();
        });
    }

    const std::shared_ptr<Loop> m_Loop;
    tcp::socket m_Socket;
    asio::steady_timer m_Stalled;
    std::atomic<State> m_State = State::Connecting;
    IPEndPoint m_Local; // Set before the connection is open.
    std::array<std::uint8_t, 2> m_Length;
    std::string m_Content;
    std::deque<std::string> m_Outgoing;
    std::size_t m_Written = 0; // Of the frame in front.
};

// What the owner holds. The connection itself lives until the I/O thread is through with it.
class OwnedConnection final : public FrameConnection
{
public:
    explicit OwnedConnection(std::shared_ptr<TcpConnection> connection) : m_Connection(std::move(connection)) {}
    ~OwnedConnection() override { m_Connection->Close(); }

    State Current() const override { return m_Connection->Current(); }
    void Send(std::string frame) override { m_Connection->Send(std::move(frame)); }
    std::optional<std::string> Take() override { return m_Connection->Frames.Pop(); }
    bool HasFrames() const override { return !m_Connection->Frames.Empty(); }
    void Close() override { m_Connection->Close(); }
    IPEndPoint Local() const override { return m_Connection->Local(); }

private:
    const std::shared_ptr<TcpConnection> m_Connection;
};

class TcpListener final : public Endable, public std::enable_shared_from_this<TcpListener>
{
public:
    TcpListener(std::shared_ptr<Loop> loop, const tcp::endpoint& at)
        : m_Loop(std::move(loop)), m_Acceptor(m_Loop->Context, at), m_Port(m_Acceptor.local_endpoint().port())
    {
    }

    void Begin()
    {
        m_Loop->Add(shared_from_this());
        Accept();
    }
    void End() override
    {
        std::error_code ignored;
        m_Acceptor.close(ignored);
    }
    void Close()
    {
        asio::post(m_Loop->Context, [self = shared_from_this()] { self->End(); });
    }

    std::uint16_t Port() const { return m_Port; }

    SharedQueue<FrameConnectionPtr> Accepted;

private:
    void Accept()
    {
        m_Acceptor.async_accept([self = shared_from_this()](std::error_code error, tcp::socket socket) {
            if (!self->m_Acceptor.is_open())
                return;
            if (!error) {
                const auto connection = std::make_shared<TcpConnection>(self->m_Loop, std::move(socket));
                connection->Accepted();
                self->Accepted.Push(std::make_shared<OwnedConnection>(connection));
                self->m_Loop->Rings.Ring();
            }
            self->Accept();
        });
    }

    const std::shared_ptr<Loop> m_Loop;
    tcp::acceptor m_Acceptor;
    const std::uint16_t m_Port;
};

class OwnedListener final : public FrameListener
{
public:
    explicit OwnedListener(std::shared_ptr<TcpListener> listener) : m_Listener(std::move(listener)) {}
    ~OwnedListener() override { m_Listener->Close(); }

    std::uint16_t Port() const override { return m_Listener->Port(); }
    FrameConnectionPtr Accept() override { return m_Listener->Accepted.Pop().value_or(nullptr); }

private:
    const std::shared_ptr<TcpListener> m_Listener;
};

} // namespace

namespace KESTOVA::Network::Technology {

class CTechnologyTCP::Io
{
public:
    Io() : m_Work(Shared->Context.get_executor()), m_Thread([loop = Shared] { loop->Context.run(); }) {}
    ~Io()
    {
        asio::post(Shared->Context, [this] {
            for (const auto& living : Shared->Living)
                if (const auto ending = living.lock())
                    ending->End();
            m_Work.reset(); // The thread ends once it is through with what has ended.
        });
        m_Thread.join();
    }

    const std::shared_ptr<Loop> Shared = std::make_shared<Loop>();

private:
    asio::executor_work_guard<asio::io_context::executor_type> m_Work;
    std::thread m_Thread;
};

CTechnologyTCP::CTechnologyTCP() : m_Io(std::make_unique<Io>()) {}
CTechnologyTCP::~CTechnologyTCP() = default;

std::future<std::optional<IPEndPoint>> CTechnologyTCP::LookUp(const std::string& host, std::uint16_t port)
{
    const auto result = std::make_shared<std::promise<std::optional<IPEndPoint>>>();
    const auto resolver = std::make_shared<tcp::resolver>(m_Io->Shared->Context);
    resolver->async_resolve(host, std::to_string(port), [=](std::error_code, const auto& addresses) {
        auto found = std::ranges::find_if(addresses, [](const auto& at) { return at.endpoint().address().is_v6(); });
        if (found == addresses.end())
            found = addresses.begin();
        result->set_value(found == addresses.end() ? std::nullopt : std::optional(ToEndPoint(found->endpoint())));
        (void)resolver; // It has to last until here.
    });
    return result->get_future();
}

FrameConnectionPtr CTechnologyTCP::Connect(const IPEndPoint& peer)
{
    const std::shared_ptr<Loop>& loop = m_Io->Shared;
    const auto connection = std::make_shared<TcpConnection>(loop, tcp::socket(loop->Context));
    asio::post(loop->Context, [connection, peer] {
        std::error_code error;
        const asio::ip::address address = asio::ip::make_address(peer.Address, error);
        if (!error)
            return connection->Connect(tcp::endpoint(address, peer.Port));
        Log::Error(Format("[CTechnologyBase] failed to connect={0}", error.message()));
        connection->End();
    });
    return std::make_shared<OwnedConnection>(connection);
}

std::shared_ptr<FrameListener> CTechnologyTCP::Listen(const IPEndPoint& address)
{
    const std::shared_ptr<Loop>& loop = m_Io->Shared;
    const auto listener =
        std::make_shared<TcpListener>(loop, tcp::endpoint(asio::ip::make_address(address.Address), address.Port));
    asio::post(loop->Context, [listener] { listener->Begin(); });
    return std::make_shared<OwnedListener>(listener);
}

void CTechnologyTCP::Wait(double seconds) { m_Io->Shared->Rings.Wait(seconds); }

} // namespace KESTOVA::Network::Technology
