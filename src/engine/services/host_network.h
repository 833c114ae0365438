// This machine's own network addresses. The shipped game doesn't use them.
#pragma once

#include <string>

namespace HostNetwork {

// The MAC address of the first interface that has one, as twelve hexadecimal digits; empty when none has.
std::string GetMACAddress();

// The first address of that family that other machines can reach; empty when there is none.
enum class IPAddressProtocol
{
    IPv4,
    IPv6
};
std::string GetIPAddress(IPAddressProtocol protocol);

// Whether the host is this machine. False when it can't be resolved. Blocks during a DNS lookup.
bool IsLocalIpAddress(const std::string& host);

} // namespace HostNetwork
