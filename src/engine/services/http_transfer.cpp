#include "engine/services/http_transfer.h"

#include "base/download_rules.h"
#include "base/format.h"
#include "base/strings.h"

namespace {

constexpr long StallTimeoutSeconds = 60;              // The timeout of a stalled connection.
constexpr std::size_t MaxTextSize = 64 * 1024 * 1024; // Larger responses need a receiver or a file.

} // namespace

HttpTransfer::HttpTransfer(CURLM* multi, HttpRequest request)
    : m_Request(std::move(request)), m_Multi(multi), m_Easy(curl_easy_init())
{
    if (!m_Easy)
        throw std::bad_alloc();
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(m_Easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, m_Request.Url.c_str());
    set(CURLOPT_FOLLOWLOCATION, m_Request.FollowRedirects ? 1L : 0L);
    SetDownloadRules(m_Easy, m_Request.Url, StallTimeoutSeconds);

    if (m_Request.Method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (m_Request.Method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_Request.Body.size()));
        set(CURLOPT_POSTFIELDS, m_Request.Body.c_str());
        if (m_Request.Method != "POST")
            set(CURLOPT_CUSTOMREQUEST, m_Request.Method.c_str());
    }
    for (const auto& [name, value] : m_Request.Headers)
        m_Headers = curl_slist_append(m_Headers, Format("{0}: {1}", name, value).c_str());
    set(CURLOPT_HTTPHEADER, m_Headers);

    set(CURLOPT_TIMEOUT_MS, static_cast<long>(m_Request.TimeOut * 1000));

    set(CURLOPT_ERRORBUFFER, m_CurlError);
    set(CURLOPT_BUFFERSIZE, 128 * 1024L);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &TakeBody);
    set(CURLOPT_WRITEDATA, this);

    std::error_code notThere;
    const auto size = std::filesystem::file_size(m_Request.SaveTo, notThere);
    Begin(notThere ? 0 : static_cast<std::int64_t>(size));
}

HttpTransfer::~HttpTransfer() { Detach(); }

void HttpTransfer::Begin(std::int64_t resumeFrom)
{
    m_ResumedFrom = resumeFrom;
    m_Ended.reset();
    curl_easy_setopt(m_Easy, CURLOPT_RESUME_FROM_LARGE, static_cast<curl_off_t>(resumeFrom));
    curl_multi_add_handle(m_Multi, m_Easy);
}

void HttpTransfer::Detach()
{
    if (!m_Easy)
        return;
    curl_multi_remove_handle(m_Multi, m_Easy);
    curl_easy_cleanup(std::exchange(m_Easy, nullptr));
    curl_slist_free_all(m_Headers);
    m_File.close();
}

std::size_t HttpTransfer::TakeHeader(const char* bytes, std::size_t, std::size_t count, HttpTransfer* self)
{
    const std::string_view line = Strings::Trim({bytes, count});
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) // The response after a redirect has its own headers.
        self->Headers.clear();
    else if (colon != line.npos)
        self->Headers.emplace_back(Strings::Trim(line.substr(0, colon)), Strings::Trim(line.substr(colon + 1)));
    return count;
}

std::size_t HttpTransfer::TakeBody(const char* bytes, std::size_t, std::size_t count, HttpTransfer* self)
{
    self->m_ReceiveBuffer.append(bytes, count);
    return count;
}

void HttpTransfer::Deliver()
{
    long status = 0;
    curl_off_t length = 0;
    curl_easy_getinfo(m_Easy, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(m_Easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    Status = static_cast<int>(status);
    Length = length;
    if (!m_ReceiveBuffer.empty())
        Take(std::exchange(m_ReceiveBuffer, {}));
    if (m_Ended && !Done())
        Finish(*m_Ended);
}

void HttpTransfer::Take(const std::string& piece)
{
    Received += static_cast<std::int64_t>(piece.size());
    if (IsSuccess() && m_Request.Receive) {
        if (!m_Request.Receive(piece))
            Fail("the receiver ended the exchange");
    } else if (IsSuccess() && !m_Request.SaveTo.empty()) {
        Save(piece);
    } else if (Text.size() + piece.size() <= MaxTextSize) {
        Text += piece;
    } else {
        Fail("the answer is too large");
    }
}

void HttpTransfer::Save(const std::string& piece)
{
    if (!m_File.is_open())
        m_File.open(m_Request.SaveTo, std::ios::binary | (m_ResumedFrom > 0 ? std::ios::app : std::ios::trunc));
    // Flushed immediately, so that a resumed download finds all that has arrived.
    if (!m_File.write(piece.data(), static_cast<std::streamsize>(piece.size())).flush())
        Fail(Format("can't write {0}", m_Request.SaveTo.string()));
}

void HttpTransfer::Finish(CURLcode code)
{
    constexpr int RangeNotSatisfiable = 416;
    if (m_ResumedFrom > 0 && (code == CURLE_RANGE_ERROR || Status == RangeNotSatisfiable)) {
        curl_multi_remove_handle(m_Multi, m_Easy);
        Text.clear();
        Received = 0;
        Begin(0);
        return;
    }
    if (code != CURLE_OK) {
        Fail(*m_CurlError ? m_CurlError : curl_easy_strerror(code));
        return;
    }
    if (IsSuccess() && !m_Request.SaveTo.empty())
        Save(""); // An empty response creates an empty file.
    Detach();
}

void HttpTransfer::Fail(std::string error)
{
    if (Done())
        return;
    Error = std::move(error);
    Detach();
}

void HttpTransfer::Abort()
{
    m_Aborted = !Done();
    Fail("aborted");
}
