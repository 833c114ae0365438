/*
 * Runs HTTP requests through one libcurl multi handle without blocking the main thread. Http::Send
 * reaches the current world's HttpClient, which creates an HttpTransfer and shares it between its
 * own entry and the returned HttpExchange. Once a frame the client lets libcurl move data, marks
 * the transfers that have ended, delivers what arrived and then calls the callbacks. HttpExchange
 * merely reads the shared transfer, so it stays usable after the client has dropped its entry.
 */
#include "engine/services/http.h"

#include "base/strings.h"
#include "engine/core/background_work.h"
#include "engine/core/guard.h"
#include "engine/core/world.h"
#include "engine/services/http_transfer.h"

namespace {

// Pumps a world's HTTP transfers on the main thread, once a frame.
class HttpClient final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input; // So that components and tasks see the responses in the same frame.

    ~HttpClient() override
    {
        // Handles elsewhere can outlive the client, so their transfers are failed here, while the
        // multi handle they were created with still exists.
        for (const Entry& entry : m_Entries)
            entry.Transfer->Fail("the program ends");
        curl_multi_cleanup(m_Multi);
    }

    HttpExchange Send(HttpRequest request, Ref<EngineObject> owner, std::function<void(const HttpExchange&)> done)
    {
        // Created with the first request. Entries are added only after this, so Perform, which
        // needs one, can rely on the handle.
        if (!m_Multi) {
            m_Multi = curl_multi_init();
            curl_multi_setopt(m_Multi, CURLMOPT_MAX_HOST_CONNECTIONS, MaxConnections);
        }
        auto transfer = std::make_shared<HttpTransfer>(m_Multi, std::move(request));
        m_Entries.push_back({transfer, owner, std::move(done)});
        return HttpExchange(std::move(transfer));
    }

    void Frame() override
    {
        // Entries are removed only here. An exchange that ended in the last frame goes now, and so
        // does one that nobody wants any more. The indexes in the loop below therefore stay valid
        // whatever a callback does.
        std::erase_if(m_Entries, [](const Entry& entry) { return entry.Transfer->Done() || !entry.IsWanted(); });
        if (m_Entries.empty())
            return;
        Perform();
        // With three entries and a callback that sends a fourth, the loop still ends after three;
        // the new one has its turn in the next frame.
        const std::size_t count = m_Entries.size(); // A callback may send more requests.
        for (std::size_t i = 0; i < count; ++i) {
            const std::shared_ptr<HttpTransfer> transfer = m_Entries[i].Transfer;
            if (transfer->Done()) // Aborted by an earlier callback.
                continue;
            Deliver(*transfer);
            if (transfer->Done() && !transfer->Aborted())
                NotifyCompletion(Entry(m_Entries[i]));
        }
    }

private:
    struct Entry
    {
        std::shared_ptr<HttpTransfer> Transfer;
        Ref<EngineObject> Owner;
        std::function<void(const HttpExchange&)> Done;
        BackgroundWork Busy = {};

        // The entry itself holds one reference, so a count above 1 means that a handle exists
        // outside. Without one, a callback whose owner is alive keeps the request going.
        bool IsWanted() const { return Transfer.use_count() > 1 || (Done && Owner); }
    };

    void Perform()
    {
        // Reads while data is available, but capped so that a fast download doesn't stall the frame.
        constexpr int MaxRounds = 32;
        // Starts at 1 so that the first round runs. The poll has a timeout of 0 and merely reports
        // how many sockets are ready; at none, or after 32 rounds, the rest waits for the next
        // frame.
        int ready = 1;
        for (int round = 0; round < MaxRounds && ready > 0; ++round) {
            int running = 0;
            curl_multi_perform(m_Multi, &running);
            curl_multi_poll(m_Multi, nullptr, 0, 0, &ready);
        }
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &left)) {
            HttpTransfer* transfer = nullptr;
            // libcurl reports the end by its own handle, whose private pointer leads back to the
            // transfer. This happens before the delivery, so the callback can follow in the same
            // frame.
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            transfer->Ended(message->data.result);
        }
    }

    static void Deliver(HttpTransfer& transfer)
    {
        try {
            transfer.Deliver();
        } catch (const std::exception& error) {
            // An exception ends just this exchange, with its text as the error, and the loop goes
            // on to the others.
            transfer.Fail(error.what());
        }
    }

    static void NotifyCompletion(const Entry& ended)
    {
        // The owner is checked again, as an earlier callback in this frame may have destroyed it.
        if (ended.Done && ended.Owner)
            Guard("What was called after an HTTP exchange failed", [&] { ended.Done(HttpExchange(ended.Transfer)); });
    }

    static constexpr long MaxConnections = 6; // Per server; further requests are queued.

    CURLM* m_Multi = nullptr;
    std::vector<Entry> m_Entries;
};
REGISTER_SYSTEM(HttpClient);

} // namespace

HttpRequest HttpRequest::PostForm(std::string url, const HttpFields& fields)
{
    return {.Url = std::move(url),
            .Method = "POST",
            .Headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
            .Body = Http::Encode(fields)};
}

HttpRequest HttpRequest::PostJson(std::string url, std::string json)
{
    return {.Url = std::move(url),
            .Method = "POST",
            .Headers = {{"Content-Type", "application/json"}},
            .Body = std::move(json)};
}

bool HttpExchange::Done() const { return m_Transfer->Done(); }
void HttpExchange::Abort() { m_Transfer->Abort(); }
bool HttpExchange::Succeeded() const { return m_Transfer->Succeeded(); }
const std::string& HttpExchange::Error() const { return m_Transfer->Error; }
int HttpExchange::Status() const { return m_Transfer->Status; }
const std::string& HttpExchange::Text() const { return m_Transfer->Text; }
std::int64_t HttpExchange::Received() const { return m_Transfer->Received; }

std::string_view HttpExchange::Header(std::string_view name) const
{
    // If a header occurs more than once, the first one is returned. The view points into the
    // transfer, so it must not outlive it.
    for (const auto& [known, value] : m_Transfer->Headers)
        if (Strings::ToLower(known) == Strings::ToLower(name))
            return value;
    return {};
}

float HttpExchange::Progress() const
{
    const auto length = static_cast<float>(m_Transfer->Length);
    // 256 of 1024 bytes give 0.25. The test also avoids a division by zero.
    return length > 0 ? static_cast<float>(Received()) / length : 0;
}

namespace Http {

// Without a callback the returned handle is all that keeps the request wanted.
HttpExchange Send(HttpRequest request) { return Send(std::move(request), nullptr, nullptr); }

HttpExchange Send(HttpRequest request, Ref<EngineObject> owner, std::function<void(const HttpExchange&)> done)
{
    return World::Current().Get<HttpClient>().Send(std::move(request), owner, std::move(done));
}

std::string Escape(const std::string& text)
{
    // libcurl allocates the result, so curl_free must release it. "a b&c" becomes "a%20b%26c".
    const std::unique_ptr<char, decltype(&curl_free)> encoded(
        curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), curl_free);
    return encoded.get();
}

std::string Encode(const HttpFields& fields)
{
    std::string text;
    // The separator precedes each pair but the first: q = "a b" and n = "1" give "q=a%20b&n=1".
    // Names and values are escaped one by one, so an & or = inside them can't be taken for a
    // separator.
    for (const auto& [name, value] : fields)
        text += (text.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
    return text;
}

} // namespace Http
