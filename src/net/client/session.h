// The client's session state: connection, requests and player. Every world has its own, so that two clients fit into
// one test. Each family of requests keeps its part in a struct of its own, which nobody has to declare here:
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

    // Default-constructed on first access.
    template <class Part> Part& Get() { return *Share<Part>(); }
    template <class Part> std::shared_ptr<Part> Share()
    {
        std::shared_ptr<void>& part = m_Parts[typeid(Part)];
        if (!part)
            part = std::make_shared<Part>();
        return std::static_pointer_cast<Part>(part);
    }

    // Null before the first access.
    template <class Part> Part* Find() const
    {
        const auto part = m_Parts.find(typeid(Part));
        return part == m_Parts.end() ? nullptr : static_cast<Part*>(part->second.get());
    }

    // A task that outlives windows and modules.
    static std::shared_ptr<RoutineTask> Start(Routine routine, RoutineTask::KeepWorking keepWorking = nullptr);

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> m_Parts;
};

} // namespace WLClient
