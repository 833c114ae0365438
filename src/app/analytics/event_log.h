// A stand-in for the external analytics services: each event is a line of JSON in a file of the data folder, and is
// posted to the service if the settings name one. Nothing happens before the player has accepted the policies.
#pragma once

#include "app/build_settings.h"
#include "base/files.h"

#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace EventLog {

using Value = std::variant<int, std::string, bool, double>;
using Parameters = std::vector<std::pair<std::string, Value>>;

// Log rotation: a full file replaces the previous one, whose name ends with ".1".
constexpr std::uintmax_t MaxFileSize = 256 * 1024;
Files::Path File();

// The policies are accepted, and the settings have been read.
bool IsAllowed();

void Append(std::string_view serviceName, const WLSettings::EventService& service, std::string_view event,
            const Parameters& parameters);

} // namespace EventLog
