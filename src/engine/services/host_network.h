// This machine's own network addresses. The shipped game doesn't use them.
#pragma once

#include <string>

namespace HostNetwork {

// The MAC address of the first interface that has one, as twelve hexadecimal digits; empty when none has.
std::string GetMACAddress();

// Whether the host is this machine. False when it can't be resolved. Blocks during a DNS lookup.
bool IsLocalIpAddress(const std::string& host);

} // namespace HostNetwork
