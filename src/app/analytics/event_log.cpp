/*
 * Turns each analytics event into one JSON object, appends it to a local log and, when the service
 * has both a key and a URL, posts the same text over HTTP. Append stops at once unless IsAllowed()
 * holds, so the player's consent governs the file as well as the network. Both outputs are best
 * effort: a failed write or post is not reported to the caller.
 */
#include "app/analytics/event_log.h"

#include "app/module_manager.h"
#include "base/dates.h"
#include "engine/core/clock.h"
#include "engine/services/device.h"
#include "engine/services/http.h"
#include "engine/services/stored_settings.h"

#include <fstream>

namespace EventLog {

static DataNode ToNode(const Value& value)
{
    if (const auto* const text = std::get_if<std::string>(&value))
        return DataNode::MakeText(*text);
    if (const auto* const flag = std::get_if<bool>(&value))
        return DataNode::MakePlain(*flag ? "true" : "false");
    // With text, flag and int ruled out, only double is left of the variant's alternatives, so
    // std::get finds it.
    const auto* const whole = std::get_if<int>(&value);
    return DataNode::MakePlain(whole ? std::to_string(*whole) : Numbers::ToText(std::get<double>(value)));
}

// Events are not worth an error: one that can't be written is lost.
static void WriteLine(const std::string& line)
{
    if (StoredSettings::Folder().empty())
        return;
    std::error_code error;
    // The new line counts towards the limit of 262144 bytes: a file of 262000 bytes is rotated
    // before a line of 144 is added. If there is no file yet, file_size sets the error and the
    // rotation is skipped.
    if (const auto size = std::filesystem::file_size(File(), error); !error && size + line.size() >= MaxFileSize)
        std::filesystem::rename(File(), File() += ".1", error);
    std::ofstream(File(), std::ios::app) << line << '\n';
}

Files::Path File() { return StoredSettings::Folder() / "events.jsonl"; }

bool IsAllowed()
{
    // The order matters: each pointer is tested before the next operand goes through it.
    return WLModuleManager::Instance && WLModuleManager::Loading() && WLModuleManager::Loading()->PoliciesAccepted();
}

void Append(std::string_view serviceName, const WLSettings::EventService& service, std::string_view event,
            const Parameters& parameters)
{
    if (!IsAllowed())
        return;
    DataNode values = DataNode::MakeMap();
    for (const auto& [name, value] : parameters)
        values.Add(name, ToNode(value));
    DataNode line = DataNode::MakeMap();
    line.Add("service", DataNode::MakeText(std::string(serviceName)));
    line.Add("eventName", DataNode::MakeText(std::string(event)));
    line.Add("userID", DataNode::MakeText(Device::ID()));
    line.Add("clientVersion", DataNode::MakeText(Device::ApplicationVersion()));
    line.Add("eventTimestamp", DataNode::MakeText(Dates::ToText(Time::UtcSeconds())));
    line.Add("eventParams", std::move(values));
    const std::string json = line.ToJson();
    WriteLine(json);

    if (!service.Key.empty() && !service.URL.empty()) {
        // IsAllowed() has already established that Instance isn't null. The empty callback ignores
        // the answer.
        HttpRequest request = HttpRequest::PostJson(service.URL, json);
        request.Headers.emplace_back("Authorization", "Bearer " + service.Key);
        Http::Send(std::move(request), WLModuleManager::Instance, [](const HttpExchange&) {});
    }
}

} // namespace EventLog
