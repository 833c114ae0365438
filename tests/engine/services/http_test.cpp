#include "engine/services/http.h"

#include "base/strings.h"
#include "engine/core/world.h"
#include "tests/base/temporary_folder.h"

#include <condition_variable>
#include <gtest/gtest.h>
#include <httplib.h>
#include <thread>

namespace {

const std::string s_File = [] {
    std::string bytes;
    for (int i = 0; i < 300'000; ++i)
        bytes += static_cast<char>(i * 7 + i / 251);
    return bytes;
}();

// A web service on a free port of this machine.
class Service
{
public:
    Service()
    {
        m_Server.Get("/text", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Said", request.get_header_value("X-Say"));
            response.set_content("hello " + request.get_param_value("name"), "text/plain");
        });
        m_Server.Post("/echo", Echo);
        m_Server.Put("/echo", Echo);
        m_Server.Get("/missing", [](const httplib::Request&, httplib::Response& response) {
            response.status = 404;
            response.set_content("not here", "text/plain");
        });
        m_Server.Get("/moved", [](const httplib::Request& request, httplib::Response& response) {
            response.set_redirect(request.get_param_value("to"));
        });
        m_Server.Get("/file", [this](const httplib::Request& request, httplib::Response& response) {
            m_Ranges += request.get_header_value("Range") + ";";
            response.set_content(s_File, "application/octet-stream");
        });
        m_Server.Get("/file-without-ranges", [](const httplib::Request&, httplib::Response& response) {
            response.status = 200;
            response.set_chunked_content_provider("application/octet-stream", [](std::size_t, httplib::DataSink& sink) {
                sink.write(s_File.data(), s_File.size());
                sink.done();
                return true;
            });
        });
        m_Server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
            response.set_content_provider(s_File.size(), "application/octet-stream",
                                          [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              sink.write(s_File.data(), 100'000);
                                              return false;
                                          });
        });
        m_Server.Get("/boast", [](const httplib::Request&, httplib::Response& response) {
            response.set_content_provider(std::size_t{1} << 50, "text/plain",
                                          [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              sink.write("x", 1);
                                              return false;
                                          });
        });
        m_Server.Get("/never", [this](const httplib::Request&, httplib::Response&) {
            std::unique_lock lock(m_Mutex);
            m_Ends.wait(lock, [this] { return m_Ending; });
        });
        m_Port = m_Server.bind_to_any_port("127.0.0.1");
        m_Thread = std::thread([this] { m_Server.listen_after_bind(); });
    }

    ~Service()
    {
        {
            const std::lock_guard lock(m_Mutex);
            m_Ending = true;
        }
        m_Ends.notify_all();
        while (!m_Server.is_running())
            std::this_thread::yield();
        m_Server.stop();
        m_Thread.join();
    }

    std::string Url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(m_Port) + path; }
    const std::string& Ranges() const { return m_Ranges; } // The ranges requested so far.

private:
    static void Echo(const httplib::Request& request, httplib::Response& response)
    {
        response.set_content(request.method + " " + request.get_header_value("Content-Type") + " " + request.body,
                             "text/plain");
    }

    httplib::Server m_Server;
    std::thread m_Thread;
    std::mutex m_Mutex;
    std::condition_variable m_Ends;
    bool m_Ending = false;
    int m_Port = 0;
    std::string m_Ranges;
};

class HttpTest : public testing::Test
{
protected:
    void FramesUntil(const std::function<bool()>& done)
    {
        while (!done()) {
            m_World.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    HttpExchange Await(HttpExchange exchange)
    {
        FramesUntil([&] { return exchange.Done(); });
        return exchange;
    }

    Service m_Service;
    TemporaryFolder m_Folder;
    const Files::Path m_File = m_Folder.Path() / "file";
    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(HttpTest, MethodsHeadersAndStatuses)
{
    const HttpExchange text = Await(Http::Send(
        {.Url = m_Service.Url("/text?" + Http::Encode({{"name", "a&b ü"}})), .Headers = {{"X-Say", "hey"}}}));
    EXPECT_TRUE(text.Succeeded());
    EXPECT_EQ(text.Status(), 200);
    EXPECT_EQ(text.Text(), "hello a&b ü");
    EXPECT_EQ(text.Header("x-SAID"), "hey");
    EXPECT_EQ(text.Header("X-Other"), "");

    const HttpExchange head = Await(Http::Send({.Url = m_Service.Url("/file"), .Method = "HEAD"}));
    EXPECT_EQ(head.Header("Content-Length"), std::to_string(s_File.size()));
    EXPECT_EQ(head.Text(), "");

    const HttpExchange missing = Await(Http::Send({.Url = m_Service.Url("/missing")}));
    EXPECT_FALSE(missing.Succeeded());
    EXPECT_FALSE(missing.Failed());
    EXPECT_EQ(missing.Status(), 404);
    EXPECT_EQ(missing.Text(), "not here");

    const std::string echo = m_Service.Url("/echo");
    EXPECT_EQ(Await(Http::Send(HttpRequest::PostForm(echo, {{"a[]", "1"}, {"a[]", "2"}}))).Text(),
              "POST application/x-www-form-urlencoded a%5B%5D=1&a%5B%5D=2");
    EXPECT_EQ(Await(Http::Send(HttpRequest::PostJson(echo, "{}"))).Text(), "POST application/json {}");
    EXPECT_EQ(
        Await(Http::Send({.Url = echo, .Method = "PUT", .Headers = {{"Content-Type", "x/y"}}, .Body = "raw"})).Text(),
        "PUT x/y raw");
}

TEST_F(HttpTest, AProxyIsOnlyForOtherMachines)
{
    const std::string proxy = m_Service.Url("");
    for (const char* others : {"", "intranet.example"}) {
        setenv("no_proxy", others, 1);
        setenv("http_proxy", "http://127.0.0.1:1", 1);
        for (const std::string& url :
             {m_Service.Url("/text"), Strings::Replace(m_Service.Url("/text"), "127.0.0.1", "localhost")})
            EXPECT_EQ(Await(Http::Send({.Url = url})).Status(), 200) << url;
        setenv("http_proxy", proxy.c_str(), 1);
        EXPECT_NE(Await(Http::Send({.Url = "http://elsewhere.invalid/text"})).Status(), 0);
    }
    unsetenv("http_proxy");
    unsetenv("no_proxy");
}

TEST_F(HttpTest, FailuresWithoutAResponse)
{
    const std::vector<HttpRequest> requests = {
        {.Url = "http://127.0.0.1:1"},
        {.Url = m_Service.Url("/never"), .TimeOut = 0.05},
        {.Url = m_Service.Url("/cut")},
        {.Url = m_Service.Url("/boast")},
        {.Url = "file:///etc/passwd"},
        {.Url = m_Service.Url("/moved?to=file:///etc/passwd")},
        {.Url = m_Service.Url("/moved?to=ftp://127.0.0.1/")},
        {.Url = m_Service.Url("/text"), .Receive = [](std::string_view) { return false; }},
        {.Url = m_Service.Url("/text"), .Receive = [](std::string_view) -> bool { throw std::runtime_error("no"); }},
        {.Url = m_Service.Url("/text"), .SaveTo = m_Folder.Path() / "missing" / "file"},
    };
    for (const HttpRequest& request : requests) {
        const HttpExchange exchange = Await(Http::Send(request));
        EXPECT_TRUE(exchange.Failed()) << request.Url;
        EXPECT_FALSE(exchange.Succeeded()) << request.Url;
    }
    EXPECT_EQ(Await(Http::Send({.Url = m_Service.Url("/moved?to=/text")})).Text(), "hello ");
}

TEST_F(HttpTest, AnInterruptedDownloadResumes)
{
    EXPECT_TRUE(Await(Http::Send({.Url = m_Service.Url("/cut"), .SaveTo = m_File})).Failed());
    EXPECT_EQ(std::filesystem::file_size(m_File), 100'000);
    EXPECT_EQ(Await(Http::Send({.Url = m_Service.Url("/missing"), .SaveTo = m_File})).Status(), 404);

    const HttpExchange rest = Await(Http::Send({.Url = m_Service.Url("/file"), .SaveTo = m_File}));
    EXPECT_TRUE(rest.Succeeded());
    EXPECT_EQ(rest.Received(), static_cast<std::int64_t>(s_File.size()) - 100'000);
    EXPECT_EQ(rest.Progress(), 1);
    EXPECT_EQ(m_Service.Ranges(), "bytes=100000-;");
    EXPECT_TRUE(Files::Read(m_File) == s_File);
}

TEST_F(HttpTest, ADownloadThatCannotResumeRestarts)
{
    const std::string tooLong(s_File.size() + 5, 'x');
    for (const auto& [path, begun] : {std::pair{"/file-without-ranges", std::string("old")}, {"/file", tooLong}}) {
        Files::Write(m_File, begun);
        const HttpExchange whole = Await(Http::Send({.Url = m_Service.Url(path), .SaveTo = m_File}));
        EXPECT_TRUE(whole.Succeeded()) << path;
        EXPECT_EQ(whole.Received(), static_cast<std::int64_t>(s_File.size())) << path;
        EXPECT_TRUE(Files::Read(m_File) == s_File) << path;
    }
}

TEST_F(HttpTest, ADroppedOrAbortedExchangeStops)
{
    int called = 0;
    SceneObject& owner = m_World.Create("Owner");
    HttpExchange aborted = Http::Send({.Url = m_Service.Url("/never")}, owner, [&](const HttpExchange&) { ++called; });
    m_World.Frame();
    aborted.Abort();
    EXPECT_TRUE(aborted.Done());
    EXPECT_TRUE(aborted.Failed());

    // Aborted by its own callback.
    std::optional<HttpExchange> own;
    own = Http::Send({.Url = m_Service.Url("/file"),
                      .Receive =
                          [&](std::string_view) {
                              own->Abort();
                              return true;
                          }},
                     owner, [&](const HttpExchange&) { ++called; });
    Await(*own);

    std::string received;
    std::ignore = Http::Send({.Url = m_Service.Url("/text"), .Receive = [&](std::string_view piece) {
                                  received += piece;
                                  return true;
                              }});
    const auto askAndLeave = [](std::string url, int& called) -> Routine {
        co_await NextFrame(); // An object destroyed between frames still sees the start of the next.
        SceneObject& leaving = World::Current().Create("Leaving");
        Http::Send({.Url = url}, leaving, [&called](const HttpExchange&) { ++called; });
        Destroy(&leaving);
    };
    m_World.Tasks().Start(std::make_shared<RoutineTask>(askAndLeave(m_Service.Url("/text"), called)));
    m_World.Frame();
    Await(Http::Send({.Url = m_Service.Url("/file")}));
    EXPECT_EQ(called, 0);
    EXPECT_EQ(received, "");
}

TEST_F(HttpTest, ManyAtOnceAndSomeStartedByOthers)
{
    int answers = 0;
    SceneObject& owner = m_World.Create("Owner");
    for (int i = 0; i < 50; ++i) {
        const std::string url = m_Service.Url("/text?name=" + std::to_string(i));
        Http::Send({.Url = url}, owner, [&, url, i](const HttpExchange& first) {
            EXPECT_EQ(first.Text(), "hello " + std::to_string(i));
            Http::Send({.Url = url}, owner, [&](const HttpExchange& second) { answers += second.Succeeded(); });
        });
    }
    FramesUntil([&] { return answers == 50; });
}

TEST_F(HttpTest, ARoutineWaits)
{
    const auto read = [](std::string url, std::string& received) -> Routine {
        HttpExchange exchange = Http::Send({.Url = url});
        co_await exchange;
        received = exchange.Text();
    };
    std::string received;
    const auto task = std::make_shared<RoutineTask>(read(m_Service.Url("/text"), received));
    m_World.Tasks().Start(task);
    FramesUntil([&] { return !task->Running(); });
    EXPECT_EQ(received, "hello ");
}

TEST_F(HttpTest, AnExchangeOutlivesItsWorld)
{
    std::optional<HttpExchange> exchange;
    {
        World other{m_Clock};
        exchange = Http::Send({.Url = m_Service.Url("/never")});
        other.Frame();
    }
    EXPECT_TRUE(exchange->Failed());
}
