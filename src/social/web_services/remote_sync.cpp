#include "social/web_services/remote_sync.h"

#include "app/global_scope.h"
#include "base/format.h"
#include "engine/core/guard.h"
#include "engine/services/http.h"
#include "net/client/session.h"

REGISTER_GLOBAL_RESET([] { Kestova::Utility::ApplicationData = {}; });

namespace Kestova::SocialManagement {

REGISTER_COMPONENT(RemoteSyncManager, "RemoteSyncManager");

namespace {

using Json = SyncMessageData::Json;

constexpr double TimeOut = 30;

// A list repeats its name for every element: "a[]=1&a[]=2". A map adds its keys: "m[key]=1".
void AddFields(const std::string& name, const Json& value, HttpFields& fields)
{
    if (value.is_null())
        return;
    if (!value.is_structured())
        fields.emplace_back(name, value.is_string() ? value.get<std::string>() : value.dump());
    else if (value.empty())
        fields.emplace_back(name + "[]", "");
    else
        for (const auto& [key, element] : value.items())
            AddFields(Format("{0}[{1}]", name, value.is_array() ? "" : key), element, fields);
}

HttpFields FieldsOf(const SyncMessageData& message)
{
    HttpFields fields;
    if (const auto* const arguments = std::get_if<SyncMessageData::Arguments>(&message.Parameters))
        for (const auto& [name, value] : *arguments)
            AddFields(name, value, fields);
    return fields;
}

HttpRequest ToRequest(const SyncMessageData& message, const std::string& address)
{
    const HttpFields fields = FieldsOf(message);
    if (message.Method == "GET")
        return {.Url = address + (fields.empty() ? "" : "?") + Http::Encode(fields)};
    if (const auto* const json = std::get_if<Json>(&message.Parameters); json && message.Method == "POST")
        return HttpRequest::PostJson(address, json->dump(-1, ' ', false, Json::error_handler_t::replace));
    HttpRequest form = HttpRequest::PostForm(address, fields);
    form.Method = message.Method;
    return form;
}

void StoreCookie(std::string_view header) // "name=value; Path=/"
{
    const std::size_t start = header.find('=') + 1;
    if (start != 0)
        Utility::ApplicationData.SetData("Cookie", header.substr(start, header.find_first_of("=;", start) - start));
}

} // namespace

const Json* SyncMessageData::Get(const std::string& key) const
{
    const auto* const json = std::get_if<Json>(&Parameters);
    const auto* const members = json ? json->get_ptr<const Arguments*>() : std::get_if<Arguments>(&Parameters);
    if (!members)
        return nullptr;
    const auto found = members->find(key);
    return found == members->end() ? nullptr : &found->second;
}

SyncMessage RemoteSyncManager::Send(SyncMessageData message)
{
    m_MessageQueue.push_back(std::make_shared<SyncMessageData>(std::move(message)));
    const SyncMessage queued = m_MessageQueue.back();
    if (!m_Sending || !m_Sending->Running())
        m_Sending = WLClient::Session::Start(CoSendQueue());
    return queued;
}

SyncMessage RemoteSyncManager::SendImmediately(SyncMessageData message)
{
    const auto sent = std::make_shared<SyncMessageData>(std::move(message));
    WLClient::Session::Start(CoSend(sent));
    return sent;
}

Routine RemoteSyncManager::CoSendQueue()
{
    while (!m_MessageQueue.empty()) {
        const SyncMessage message = m_MessageQueue.front();
        m_MessageQueue.pop_front();
        co_await CoSend(message);
        if (SyncTime > 0)
            co_await Seconds(SyncTime);
    }
}

Routine RemoteSyncManager::CoSend(SyncMessage message)
{
    co_await NextFrame(); // The sender may still change the message.
    RemoteSyncResult result;
    result.Request = message;
    if (message->Method != "GET" && message->Method != "POST" && message->Method != "PUT") {
        result.Error = "There is no method " + message->Method;
    } else {
        HttpRequest request = ToRequest(*message, m_Settings->serverUrl + message->API);
        request.TimeOut = TimeOut;
        HttpExchange answer = Http::Send(std::move(request));
        co_await answer;
        StoreCookie(answer.Header("Set-Cookie"));
        result.Success = !answer.Failed() && answer.Status() == 200;
        result.Error = answer.Error();
        result.RawResult = answer.Text();
        result.Response = ReadResponse(answer.Text());
    }
    if (message->OnComplete)
        Guard("What was called after " + message->API + " failed", [&] { message->OnComplete(result); });
}

} // namespace Kestova::SocialManagement
