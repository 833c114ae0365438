// Every analytics event with its parameters, and how one is recorded. Features call the functions of analytics.h.
#pragma once

#include "app/analytics/event_log.h"

#include <array>

namespace KSDeltaDNAHelper {

// A parameter whose name ends with "_" expands to four, numbered from 1.
using FourValues = std::array<EventLog::Value, 4>;
using Argument = std::variant<EventLog::Value, FourValues>;

// The arguments are the catalogue's parameters in their order, without those that come from the account. Throws
// std::logic_error when they don't fit it.
void Record(std::string_view event, const std::vector<Argument>& arguments);

void LogEvent(std::string_view event, const EventLog::Parameters& parameters);

} // namespace KSDeltaDNAHelper
