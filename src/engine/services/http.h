// Asynchronous HTTP requests, any number at once; their results are delivered at the start of a frame. A routine awaits
// one:
//
//   HttpExchange news = Http::Send({.Url = address, .TimeOut = 10});
//   co_await news;
//   if (news.Succeeded())
//       Show(news.Text());
//
// Other code passes a callback: `Http::Send({.Url = address}, this, [this](const HttpExchange& news) { ... });`
#pragma once

#include "base/files.h"
#include "engine/core/ref.h"
#include "engine/core/routine.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

using HttpFields = std::vector<std::pair<std::string, std::string>>; // An ordered list of name-value pairs.

struct HttpRequest
{
    std::string Url; // http or https.
    std::string Method = "GET";
    HttpFields Headers = {};
    std::string Body = {};
    bool FollowRedirects = true;
    double TimeOut = 0; // In real seconds for the whole exchange. 0: only a stalled connection times out.

    // Without either of these the body is kept for Text(), as is that of an error response. Streams the body in chunks;
    // returns false to abort.
    std::function<bool(std::string_view piece)> Receive = nullptr;
    // Resumes a partial download in the file by a range request; a server without ranges sends all of it again.
    Files::Path SaveTo = {};

    static HttpRequest PostForm(std::string url, const HttpFields& fields);
    static HttpRequest PostJson(std::string url, std::string json);
};

// A handle to a request and its response. Copies share it; dropping the last one aborts it, unless it has a callback.
class HttpExchange final : public Waitable
{
public:
    explicit HttpExchange(std::shared_ptr<class HttpTransfer> transfer) : m_Transfer(std::move(transfer)) {}

    bool KeepWaiting() override { return !Done(); }
    bool Done() const;
    void Abort(); // No callback follows.

    bool Succeeded() const; // A complete response with a status from 200 to 299.

    // There is no complete response: a network error, a timeout, a full disk, the receiver, or Abort(). An HTTP error
    // response isn't a failure in this sense; it has its status.
    bool Failed() const { return !Error().empty(); }
    const std::string& Error() const;

    int Status() const;                                   // 0 until the response headers arrive.
    std::string_view Header(std::string_view name) const; // Case-insensitive; empty when it is missing.
    const std::string& Text() const;

    std::int64_t Received() const; // Bytes of the body so far.
    float Progress() const;        // Download progress, 0 to 1; 0 while the length isn't known.

private:
    std::shared_ptr<HttpTransfer> m_Transfer;
};

namespace Http {

[[nodiscard]] HttpExchange Send(HttpRequest request);

// Calls `done` when the exchange has ended, if its owner is still alive.
HttpExchange Send(HttpRequest request, Ref<EngineObject> owner, std::function<void(const HttpExchange&)> done);

// URL-encoded "name=value&...", for forms and query strings.
std::string Encode(const HttpFields& fields);
std::string Escape(const std::string& text); // Percent-encoded, including spaces.

} // namespace Http
