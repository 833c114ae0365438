#include "guide/machine/guide_statement.h"

#include "net/client/login.h"
#include "net/client/request.h"
#include "net/protocol/messages/reports.h"

#include <algorithm>

namespace Guides {

static void SendGuideLog(int stage, const std::string& name)
{
    WLClient::Send(WLClient::NetRedisLog{
        .category = "Guide", .accID = WLClient::AccountSerial(), .stage = stage, .texts = {name}});
}

Routine GuideStatement::ExecuteWithLog() const
{
    if (Routine steps = Execute()) {
        SendGuideLog(0, m_Name);
        co_await std::move(steps);
    }
    SendGuideLog(1, m_Name);
}

Routine RunStatement(GuidePart<GuideStatement> statement)
{
    if (!statement)
        co_return;
    if (Routine steps = statement->GetExecution())
        co_await std::move(steps);
    else
        co_await NextFrame();
}

std::shared_ptr<Guide> Guide::Decode(const std::string& yaml, const std::string& name)
{
    static std::vector<std::string> loading; // A guide loads those that it runs.
    const DataNode content = DataNode::FromYaml(yaml, std::string(Folder) + "/" + name + std::string(Ending));
    if (std::ranges::count(loading, name))
        throw DataError(content, "this guide runs itself");
    loading.push_back(name);
    const auto guide = std::make_shared<Guide>();
    DataFaults faults;
    faults.Try([&] { ReadValue(guide->Entry, content); });
    loading.pop_back();
    faults.Throw();
    return guide;
}

} // namespace Guides
