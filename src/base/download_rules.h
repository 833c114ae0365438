// What libcurl may do in every download, of the game and of its server.
#pragma once

#include "base/format.h"
#include "base/strings.h"

#include <curl/curl.h>

#include <cstdlib>

// The hosts that are reached without the proxy that http_proxy names: what no_proxy lists, and always this machine.
inline std::string HostsWithoutProxy()
{
    constexpr const char* localHosts = "localhost,127.0.0.0/8,::1";
    for (const char* name : {"no_proxy", "NO_PROXY"})
        if (const char* hosts = std::getenv(name))
            return std::string_view(hosts) == "*" ? hosts : Format("{0},{1}", localHosts, hosts);
    return localHosts;
}

// The patience counts until it is connected, which includes looking up the name and trying each address, and then for
// each silence, or what comes close to it. A slow download may take longer.
inline void SetDownloadRules(CURL* request, std::string_view url, long patienceSeconds)
{
    const auto set = [request](CURLoption option, auto value) { curl_easy_setopt(request, option, value); };
    // Redirects may lead only to HTTP or HTTPS, and never from HTTPS to HTTP.
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, Strings::ToLower(url).starts_with("https") ? "https" : "http,https");
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_NOPROXY, HostsWithoutProxy().c_str());

    set(CURLOPT_CONNECTTIMEOUT, patienceSeconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 100L);
    set(CURLOPT_LOW_SPEED_TIME, patienceSeconds);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // Otherwise it waits for a name that is still being looked up.
}
