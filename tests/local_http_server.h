// An HTTP server on a free loopback port. It serves until its end, also when a test fails: declare it after what its
// handlers use.
//
//   LocalHttpServer server;
//   server.Get("/", [](const httplib::Request&, httplib::Response& response) { ... });
//   server.Start();
#pragma once

#include <httplib.h>
#include <thread>

class LocalHttpServer final : public httplib::Server
{
public:
    LocalHttpServer() { set_keep_alive_max_count(1); } // Otherwise its end waits for the client.
    ~LocalHttpServer() override
    {
        if (!m_Thread.joinable())
            return;
        while (!is_running()) // Before that, stop() would be ignored.
            std::this_thread::yield();
        stop();
        m_Thread.join();
    }

    void Start() // Once all handlers are set.
    {
        Port = bind_to_any_port("127.0.0.1");
        m_Thread = std::thread([this] { listen_after_bind(); });
    }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(Port); }

    int Port = 0;

private:
    std::thread m_Thread;
};
