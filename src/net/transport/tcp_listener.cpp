#include "net/transport/tcp_listener.h"

#include "base/format.h"
#include "base/log.h"
#include "net/transport/shared_queue.h"
#include "net/transport/tcp_connection.h"

using asio::ip::tcp;
using namespace std::chrono_literals;

namespace {

class TcpListener final : public FrameListener, public Closable, public std::enable_shared_from_this<TcpListener>
{
public:
    TcpListener(std::shared_ptr<IoThread> io, const tcp::endpoint& at)
        : m_Io(std::move(io)), m_Acceptor(m_Io->Context, at), m_Port(m_Acceptor.local_endpoint().port()), m_Pause(*m_Io)
    {
    }

    std::uint16_t Port() const override { return m_Port; }
    FrameConnectionPtr Accept() override { return m_Accepted.Pop().value_or(nullptr); }
    void Close()
    {
        m_Io->Post([self = shared_from_this()] { self->End(); });
    }

    // On the I/O thread

    void Begin()
    {
        m_Io->Add(shared_from_this());
        AcceptNext();
    }
    void End() override
    {
        std::error_code ignored;
        m_Acceptor.close(ignored);
        m_Pause.Stop();
    }

private:
    void AcceptNext()
    {
        m_Acceptor.async_accept([self = shared_from_this()](std::error_code error, tcp::socket socket) {
            if (!self->m_Acceptor.is_open())
                return;
            if (error) { // Backs off: out of file descriptors, say, accept would fail in a busy loop.
                Log::Warning(Format("can't take a connection: {0}", error.message()));
                return self->m_Pause.Start(100ms, [self] { self->AcceptNext(); });
            }
            self->m_Accepted.Push(AdoptTcp(self->m_Io, std::move(socket)));
            self->m_Io->WakeOwner();
            self->AcceptNext();
        });
    }

    const std::shared_ptr<IoThread> m_Io;
    tcp::acceptor m_Acceptor;
    const std::uint16_t m_Port;
    SharedQueue<FrameConnectionPtr> m_Accepted;
    Delay m_Pause;
};

} // namespace

std::shared_ptr<FrameListener> ListenTcp(std::shared_ptr<IoThread> io, const IPEndPoint& address)
{
    const tcp::endpoint at(asio::ip::make_address(address.Address), address.Port);
    try {
        const auto listener = std::make_shared<TcpListener>(io, at);
        io->Post([listener] { listener->Begin(); });
        return Owned(listener);
    } catch (const std::system_error& error) {
        throw std::runtime_error(Format("port {0} can't be used: {1}", address.Port, error.code().message()));
    }
}
