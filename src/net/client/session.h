// What the client knows of its connection, its requests and its player. Every world has its own, so that two clients
// fit into one test. Each family of requests keeps its part in a struct of its own, which nobody has to declare here:
//
//   MatchInviteInfo& info = WLClient::Session::Current().Get<MatchInviteInfo>();
#pragma once

#include "engine/core/tasks.h"

#include <memory>
#include <typeindex>
#include <unordered_map>

namespace WLClient {

class Session
{
public:
    static Session& Current();

    // Made from its defaults at the first look.
    template <class Part> Part& Get()
    {
        std::shared_ptr<void>& part = m_Parts[typeid(Part)];
        if (!part)
            part = std::make_shared<Part>();
        return *static_cast<Part*>(part.get());
    }

    // Work that lasts until it is done, or not to be gone on with, whatever happens to windows and modules.
    static std::shared_ptr<RoutineTask> Start(Routine routine, RoutineTask::KeepWorking keepWorking = nullptr);

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> m_Parts;
};

} // namespace WLClient
