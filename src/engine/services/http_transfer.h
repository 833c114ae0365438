// The state of one libcurl transfer.
#pragma once

#include "engine/services/http.h"

#include <curl/curl.h>
#include <fstream>
#include <optional>

class HttpTransfer
{
public:
    HttpTransfer(CURLM* multi, HttpRequest request);
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;

    // libcurl has finished with it.
    void Ended(CURLcode code) { m_Ended = code; }

    // Delivers what has arrived since the last frame. The receiver may do anything here, since libcurl isn't running.
    void Deliver();

    void Fail(std::string error);
    void Abort();
    bool Aborted() const { return m_Aborted; }

    bool Done() const { return !m_Easy; }
    bool Succeeded() const { return Done() && Error.empty() && IsSuccess(); }

    std::string Error;
    int Status = 0;
    HttpFields Headers;
    std::string Text;
    std::int64_t Received = 0;
    std::int64_t Length = 0;

private:
    static std::size_t TakeHeader(const char* bytes, std::size_t, std::size_t count, HttpTransfer* self);
    static std::size_t TakeBody(const char* bytes, std::size_t, std::size_t count, HttpTransfer* self);

    bool IsSuccess() const { return Status >= 200 && Status < 300; }
    void Begin(std::int64_t resumeFrom);
    void Detach();
    void Take(const std::string& piece);
    void Save(const std::string& piece);
    void Finish(CURLcode code);

    HttpRequest m_Request;
    CURLM* m_Multi;
    CURL* m_Easy;
    curl_slist* m_Headers = nullptr;
    char m_CurlError[CURL_ERROR_SIZE] = "";
    std::string m_ReceiveBuffer;
    std::optional<CURLcode> m_Ended;
    std::int64_t m_ResumedFrom = 0;
    std::ofstream m_File;
    bool m_Aborted = false;
};
