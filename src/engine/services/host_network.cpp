/*
 * Answers questions about this machine's addresses from the system's list of network interfaces.
 * Each call fetches the list afresh through Interfaces and walks it. Addresses are compared and
 * returned as numeric text, which AddressText makes for both IP families.
 */
#include "engine/services/host_network.h"

#include "base/digest.h"

#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <netdb.h>
#include <netpacket/packet.h>

namespace HostNetwork {

namespace {

std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> Interfaces()
{
    ifaddrs* list = nullptr;
    // On failure the pointer is null, so the callers' loops run zero times and nothing is freed.
    return {getifaddrs(&list) == 0 ? list : nullptr, freeifaddrs};
}

// Empty if it isn't an IP address.
std::string AddressText(const sockaddr* address)
{
    char text[NI_MAXHOST];
    const bool isIP = address && (address->sa_family == AF_INET || address->sa_family == AF_INET6);
    // getnameinfo wants the size that belongs to the family. The numeric flag makes it format the
    // address without asking a name server.
    const socklen_t size = isIP && address->sa_family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
    return isIP && getnameinfo(address, size, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0 ? text : "";
}

} // namespace

std::string GetMACAddress()
{
    const auto interfaces = Interfaces();
    for (const ifaddrs* one = interfaces.get(); one; one = one->ifa_next) {
        // An interface may have no address at all, so the pointer is tested before its family is
        // read.
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_PACKET)
            continue;
        const auto& link = *reinterpret_cast<const sockaddr_ll*>(one->ifa_addr);
        const std::string_view bytes(reinterpret_cast<const char*>(link.sll_addr), link.sll_halen);
        // The loopback interface reports six zero bytes, which are skipped, as are hardware
        // addresses of another length.
        if (bytes.size() == 6 && bytes.find_first_not_of('\0') != bytes.npos)
            return Digest::Hex(bytes);
    }
    return {};
}

std::string GetIPAddress(IPAddressProtocol protocol)
{
    const int family = protocol == IPAddressProtocol::IPv4 ? AF_INET : AF_INET6;
    const auto interfaces = Interfaces();
    for (const ifaddrs* one = interfaces.get(); one; one = one->ifa_next) {
        const bool isOwn = one->ifa_addr && one->ifa_addr->sa_family == family && !(one->ifa_flags & IFF_LOOPBACK);
        const std::string text = isOwn ? AddressText(one->ifa_addr) : "";
        // Link-local and site-local addresses end at the next router.
        if (!text.empty() && text.find('%') == text.npos && !text.starts_with("fec0:"))
            return text;
    }
    return {};
}

bool IsLocalIpAddress(const std::string& host)
{
    addrinfo* list = nullptr;
    if (getaddrinfo(host.c_str(), nullptr, nullptr, &list) != 0)
        return false;
    // Takes over the list only after success, and frees it on each way out.
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> resolved(list, freeaddrinfo);
    const auto interfaces = Interfaces();
    for (const addrinfo* address = list; address; address = address->ai_next) {
        const std::string text = AddressText(address->ai_addr);
        // The whole 127 block is loopback, not just 127.0.0.1.
        if (text.starts_with("127.") || text == "::1")
            return true;
        // One match among the resolved addresses is enough. Interfaces without an IP address also
        // give an empty text, so an empty one must not count as equal.
        for (const ifaddrs* one = interfaces.get(); one; one = one->ifa_next)
            if (!text.empty() && text == AddressText(one->ifa_addr))
                return true;
    }
    return false;
}

} // namespace HostNetwork
