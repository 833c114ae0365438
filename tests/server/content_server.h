// The local server's HTTP service on a free local port. It can cut a response short.
#pragma once

#include "server/content_service.h"
#include "tests/local_http_server.h"

#include <map>
#include <mutex>
#include <utility>

class ContentServer
{
public:
    explicit ContentServer(const Files::Path& content, const IPEndPoint& login = {"127.0.0.1", 0},
                           const IPEndPoint& lobby = {"127.0.0.1", 0})
    {
        ServeStartUp(m_Server, login, lobby);
        ServeContent(m_Server, content);
        m_Server.set_pre_routing_handler([this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(m_Mutex);
            m_Requests += request.method + " " + request.path + " " + request.get_header_value("Range") + "\n";
            if (const auto said = m_Overrides.find(request.path); said != m_Overrides.end()) {
                response.status = said->second.Status;
                response.set_content(said->second.Text, "text/plain");
                return httplib::Server::HandlerResponse::Handled;
            }
            if (m_Broken.empty() || request.method != "GET" || request.path != m_Path)
                return httplib::Server::HandlerResponse::Unhandled;
            const std::string bytes = std::exchange(m_Broken, {});
            response.set_content_provider(bytes.size() * 2, "application/octet-stream",
                                          [bytes](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              sink.write(bytes.data(), bytes.size());
                                              return false;
                                          });
            return httplib::Server::HandlerResponse::Handled;
        });
        m_Server.Start();
    }

    int Port() const { return m_Server.Port; }
    std::string Url(const std::string& path = "") const { return m_Server.Url() + "/" + path; }

    // The next response to this request is cut after this many bytes.
    void Interrupt(const std::string& path, std::string bytes)
    {
        const std::lock_guard lock(m_Mutex);
        m_Path = path;
        m_Broken = std::move(bytes);
    }

    // Overrides the response from now on, or restores the normal one.
    void Say(const std::string& path, int status, std::string text)
    {
        const std::lock_guard lock(m_Mutex);
        m_Overrides[path] = {status, std::move(text)};
    }
    void ClearOverride(const std::string& path)
    {
        const std::lock_guard lock(m_Mutex);
        m_Overrides.erase(path);
    }

    // The requests since the last call: "GET /Android/default bytes=10-", a line each.
    std::string TakeRequests()
    {
        const std::lock_guard lock(m_Mutex);
        return std::exchange(m_Requests, {});
    }

private:
    std::mutex m_Mutex;
    std::string m_Path;
    std::string m_Broken;
    std::string m_Requests;
    struct Reply
    {
        int Status;
        std::string Text;
    };
    std::map<std::string, Reply> m_Overrides;
    LocalHttpServer m_Server;
};
