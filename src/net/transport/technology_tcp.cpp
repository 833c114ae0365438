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
using namespace std::chrono_literals;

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
class Loop
{
public:
    explicit Loop(std::chrono::milliseconds mostSilence) : MostSilence(mostSilence) {}

    void Run() { Context.run(); }

    // Has the I/O thread do something. Once that has ended, nothing is done.
    template <class Action> void Post(Action action)
    {
        const std::lock_guard lock(m_Mutex);
        if (!m_Ending)
            asio::post(Context, std::move(action));
    }

    // Ends everything, and with it the thread.
    void End()
    {
        const std::lock_guard lock(m_Mutex);
        m_Ending = true;
        asio::post(Context, [this] {
            for (const auto& living : m_Living)
                if (const auto ending = living.lock())
                    ending->End();
            m_Work.reset();
        });
    }

    // On the I/O thread.
    void Add(const std::shared_ptr<Endable>& living)
    {
        std::erase_if(m_Living, [](const auto& other) { return other.expired(); });
        m_Living.push_back(living);
    }

    const std::chrono::milliseconds MostSilence;
    asio::io_context Context;
    Bell Rings;

private:
    asio::executor_work_guard<asio::io_context::executor_type> m_Work{Context.get_executor()};
    std::vector<std::weak_ptr<Endable>> m_Living;
    std::mutex m_Mutex;
    bool m_Ending = false;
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

// Private members belong to the I/O thread, but for the state as the owner sees it.
class TcpConnection final : public Endable, public std::enable_shared_from_this<TcpConnection>
{
public:
    using State = FrameConnection::State;

    TcpConnection(std::shared_ptr<Loop> loop, tcp::socket socket)
        : m_Loop(std::move(loop)), m_Socket(std::move(socket)), m_Stalled(m_Loop->Context)
    {
    }

    // On the I/O thread

    void Connect(const IPEndPoint& peer)
    {
        std::error_code error;
        const tcp::endpoint address(asio::ip::make_address(peer.Address, error), peer.Port);
        if (error) {
            Log::Error(Format("[CTechnologyBase] failed to connect={0}", error.message()));
            return End();
        }
        m_Loop->Add(shared_from_this());
        m_Socket.async_connect(address, [self = shared_from_this(), peer](std::error_code error) {
            if (!self->m_Socket.is_open())
                return;
            if (error) {
                Log::Error(Format("client connect fail: {0}", error.message()));
                return self->End();
            }
            Log::Info(Format("client connected to server {0}(Port: {1})", peer.Address, peer.Port));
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
        std::error_code ignored;
        m_Socket.shutdown(tcp::socket::shutdown_both, ignored);
        m_Socket.close(ignored);
        m_Stalled.cancel();
        m_Connected = false;
        if (m_State.exchange(State::Closed) != State::Closed)
            m_Loop->Rings.Ring();
    }

    // On the owner's thread

    void Send(std::string frame)
    {
        if (m_State == State::Closed)
            return;
        m_Loop->Post([self = shared_from_this(), frame = std::move(frame)] {
            self->m_Waiting += frame;
            if (self->m_Connected && self->m_Writing.empty())
                self->Write();
        });
    }
    void Close()
    {
        m_State = State::Closed;
        m_Loop->Post([self = shared_from_this()] {
            self->m_Leaving = true;
            if (self->m_Writing.empty())
                self->End();
        });
    }

    State Current() const { return m_State; }
    IPEndPoint Local() const { return m_State == State::Open ? m_Local : IPEndPoint(); }

    SharedQueue<std::string> Frames;

private:
    void Begin()
    {
        std::error_code ignored;
        m_Socket.set_option(tcp::no_delay(true), ignored);
        if (const tcp::endpoint local = m_Socket.local_endpoint(ignored); !ignored)
            m_Local = ToEndPoint(local);
        m_Connected = true;
        State before = State::Connecting; // The owner may have closed it meanwhile.
        m_State.compare_exchange_strong(before, State::Open);
        m_Loop->Rings.Ring();
        Read();
        Write();
    }

    void Read()
    {
        m_Socket.async_read_some(asio::buffer(m_Chunk), [self = shared_from_this()](std::error_code error, auto count) {
            if (error)
                return self->End();
            self->m_Arrived.append(self->m_Chunk.data(), count);
            self->CutFrames();
            self->Read();
        });
    }
    void CutFrames()
    {
        const auto byte = [this](std::size_t at) { return static_cast<std::uint8_t>(m_Arrived[at]); };
        std::size_t begin = 0;
        while (m_Arrived.size() - begin >= 2) {
            const std::size_t length = byte(begin) | byte(begin + 1) << 8;
            if (m_Arrived.size() - begin - 2 < length)
                break;
            if (length > 0 && m_State == State::Open)
                Frames.Push(m_Arrived.substr(begin + 2, length));
            begin += 2 + length;
        }
        if (begin == 0)
            return;
        m_Arrived.erase(0, begin);
        m_Loop->Rings.Ring();
    }

    void Write()
    {
        if (m_Written == m_Writing.size()) {
            m_Writing.clear();
            m_Written = 0;
            m_Writing.swap(m_Waiting);
        }
        if (m_Writing.empty()) {
            if (m_Leaving)
                End();
            return;
        }
        m_Stalled.expires_after(m_Loop->MostSilence);
        m_Stalled.async_wait([self = shared_from_this()](std::error_code error) {
            if (error || self->m_Stalled.expiry() > std::chrono::steady_clock::now())
                return;
            Log::Warning("a peer takes nothing any more and is cut off");
            self->End();
        });
        const auto rest = asio::buffer(m_Writing) + m_Written;
        m_Socket.async_write_some(rest, [self = shared_from_this()](std::error_code error, std::size_t count) {
            if (error)
                return self->End();
            self->m_Stalled.expires_at(std::chrono::steady_clock::time_point::max());
            self->m_Written += count;
            self->Write();
        });
    }

    const std::shared_ptr<Loop> m_Loop;
    tcp::socket m_Socket;
    std::atomic<State> m_State = State::Connecting;
    bool m_Connected = false;
    bool m_Leaving = false; // The owner has closed it; what it sent before still goes out.
    IPEndPoint m_Local;     // Set before the connection is open.

    std::array<char, 16 * 1024> m_Chunk;
    std::string m_Arrived; // Since the last whole frame.

    std::string m_Waiting; // Frames behind those that are being written.
    std::string m_Writing;
    std::size_t m_Written = 0;
    asio::steady_timer m_Stalled;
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
        : m_Loop(std::move(loop)), m_Acceptor(m_Loop->Context, at), m_Port(m_Acceptor.local_endpoint().port()),
          m_Pause(m_Loop->Context)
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
        m_Pause.cancel();
    }
    void Close()
    {
        m_Loop->Post([self = shared_from_this()] { self->End(); });
    }

    std::uint16_t Port() const { return m_Port; }

    SharedQueue<FrameConnectionPtr> Accepted;

private:
    void Accept()
    {
        m_Acceptor.async_accept([self = shared_from_this()](std::error_code error, tcp::socket socket) {
            if (!self->m_Acceptor.is_open())
                return;
            if (error)
                return self->AcceptLater(error);
            const auto connection = std::make_shared<TcpConnection>(self->m_Loop, std::move(socket));
            connection->Accepted();
            self->Accepted.Push(std::make_shared<OwnedConnection>(connection));
            self->m_Loop->Rings.Ring();
            self->Accept();
        });
    }
    // Without files left, say, it would fail again and again at once.
    void AcceptLater(std::error_code error)
    {
        Log::Warning(Format("can't take a connection: {0}", error.message()));
        m_Pause.expires_after(100ms);
        m_Pause.async_wait([self = shared_from_this()](std::error_code stopped) {
            if (!stopped)
                self->Accept();
        });
    }

    const std::shared_ptr<Loop> m_Loop;
    tcp::acceptor m_Acceptor;
    const std::uint16_t m_Port;
    asio::steady_timer m_Pause;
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

std::optional<IPEndPoint> LookUpNow(const std::string& host, std::uint16_t port)
{
    asio::io_context context;
    std::error_code ignored;
    constexpr auto reachable = tcp::resolver::address_configured; // No IPv6 address where there is no IPv6 network.
    const auto addresses = tcp::resolver(context).resolve(host, std::to_string(port), reachable, ignored);
    auto found = std::ranges::find_if(addresses, [](const auto& at) { return at.endpoint().address().is_v6(); });
    if (found == addresses.end())
        found = addresses.begin();
    return found == addresses.end() ? std::nullopt : std::optional(ToEndPoint(found->endpoint()));
}

} // namespace

namespace KESTOVA::Network::Technology {

class CTechnologyTCP::Io
{
public:
    explicit Io(std::chrono::milliseconds mostSilence)
        : Shared(std::make_shared<Loop>(mostSilence)), m_Thread([loop = Shared] { loop->Run(); })
    {
    }
    ~Io()
    {
        Shared->End();
        m_Thread.join();
    }

    const std::shared_ptr<Loop> Shared;

private:
    std::thread m_Thread;
};

CTechnologyTCP::CTechnologyTCP(std::chrono::milliseconds mostSilence) : m_Io(std::make_unique<Io>(mostSilence)) {}
CTechnologyTCP::~CTechnologyTCP() = default;

std::future<std::optional<IPEndPoint>> CTechnologyTCP::LookUp(const std::string& host, std::uint16_t port)
{
    std::promise<std::optional<IPEndPoint>> result;
    auto answer = result.get_future();
    std::error_code isName;
    asio::ip::make_address(host, isName);
    if (!isName)
        result.set_value(IPEndPoint{host, port});
    else // The system's look-up can take long and can't be broken off, so nobody waits for its thread.
        std::thread([=, result = std::move(result)]() mutable { result.set_value(LookUpNow(host, port)); }).detach();
    return answer;
}

FrameConnectionPtr CTechnologyTCP::Connect(const IPEndPoint& peer)
{
    const std::shared_ptr<Loop>& loop = m_Io->Shared;
    const auto connection = std::make_shared<TcpConnection>(loop, tcp::socket(loop->Context));
    loop->Post([connection, peer] { connection->Connect(peer); });
    return std::make_shared<OwnedConnection>(connection);
}

std::shared_ptr<FrameListener> CTechnologyTCP::Listen(const IPEndPoint& address)
{
    const std::shared_ptr<Loop>& loop = m_Io->Shared;
    const auto listener =
        std::make_shared<TcpListener>(loop, tcp::endpoint(asio::ip::make_address(address.Address), address.Port));
    loop->Post([listener] { listener->Begin(); });
    return std::make_shared<OwnedListener>(listener);
}

void CTechnologyTCP::Wait(double seconds) { m_Io->Shared->Rings.Wait(seconds); }

} // namespace KESTOVA::Network::Technology
