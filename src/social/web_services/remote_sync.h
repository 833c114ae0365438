// Requests to the social web service, sent one after the other. The shipped game sends none:
//
//   RemoteSyncManager::Instance().Send({"ksclient", "POST", json, [](const RemoteSyncResult& answer) { ... }});
#pragma once

#include "engine/core/tasks.h"
#include "kit/iks_singleton.h"
#include "kit/user_data.h"
#include "social/web_services/social_result.h"
#include "social/web_services/social_setting.h"

#include <deque>
#include <variant>

namespace Kestova::Utility {

inline KSUserData ApplicationData; // "Cookie": the last one that the service has set.

} // namespace Kestova::Utility

namespace Kestova::SocialManagement {

struct SyncMessageData
{
    // By name, in their order. A value is a text, a number, or a list or map of values.
    using Arguments = nlohmann::ordered_json::object_t;
    using Json = nlohmann::ordered_json;

    std::string API;    // Appended to the service's address.
    std::string Method; // GET, POST or PUT.
    std::variant<std::monostate, Arguments, Json> Parameters;
    std::function<void(const struct RemoteSyncResult&)> OnComplete = nullptr;
    KSUserData ExtraData = {}; // For the sender.

    // An argument, or a member of the JSON body; null when there is none.
    const Json* Get(const std::string& key) const;
};
using SyncMessage = std::shared_ptr<SyncMessageData>;

struct RemoteSyncResult : SocialResult // A success has the status 200.
{
    SyncMessage Request;
};

class RemoteSyncManager final : public Utility::IComponentSingleton<RemoteSyncManager>
{
public:
    SyncMessage Send(SyncMessageData message);            // After all that were sent before it.
    SyncMessage SendImmediately(SyncMessageData message); // Beside the queue.

    float SyncTime = 0; // Seconds between two requests of the queue.

private:
    Routine CoSendQueue();
    Routine CoSend(SyncMessage message);

    const Asset<SocialSetting> m_Settings = SocialSetting::Load();
    std::deque<SyncMessage> m_MessageQueue;
    std::shared_ptr<RoutineTask> m_Sending; // Runs while there is something in the queue.
};

} // namespace Kestova::SocialManagement
