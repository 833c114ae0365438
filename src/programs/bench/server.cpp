#include "programs/bench/compare.h"

#include "coreobjects/records/cards.h"
#include "engine/core/assets/package.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/login.h"
#include "net/transport/memory_network.h"
#include "server/content_service.h"
#include "server/economy/goods.h"
#include "server/requests.h"

#include <unistd.h>

namespace {

WLClient::NetTutorialChestAck GrantOneGold(ServerPlayer& player, const WLClient::NetTutorialChest&)
{
    Grant(player, {.Gold = 1});
    return {};
}

// From the request's frame to the answer's. Without fsync, which would dominate.
void ChangeAndCommit(benchmark::State& state, const Files::Path& folder, std::size_t records)
{
    const ReplacedRequest<GrantOneGold, WLClient::NetTutorialChest> replaced;
    MemoryNetwork network;
    const ManualClock clock;
    GameServer server({.DataSheet = ReadDataSheet(Content::ShippedFolder()),
                       .Data = folder,
                       .SyncToDisk = false,
                       .RequestsPerSecond = 1e9},
                      clock);
    const FrameConnectionPtr link = network.Connect(server.LobbyAddress());
    const auto ask = [&](const auto& request) {
        link->Send(PackFrame(request));
        server.Step();
        while (link->Take()) {
        }
    };

    CoreObjects::Account& account = server.Accounts.Create("code").Account;
    const int version = server.Records.getDefaultValue("GameConfig", "ABVersion").ToInt32();
    ask(WLClient::NetLogin{.dataVersion = version, .loginData = R"({"RCode": "code"})"});
    std::vector<CoreID> cards;
    while (cards.size() < records)
        cards.push_back(server.Records.Make<CoreObjects::CardEntity>().ID());
    account.CardBackpack(cards);
    account.Achievements({});
    ask(WLClient::NetGetPlayerInfo{});

    const int gold = account.Gold();
    for (auto _ : state)
        ask(WLClient::NetTutorialChest{});
    if (account.Gold() != gold + state.iterations())
        state.SkipWithError("the requests were not served");
}

Side AccountWith(std::string name, std::size_t records)
{
    return {std::move(name), [records](benchmark::State& state) {
                const Files::Path folder =
                    std::filesystem::temp_directory_path() / Format("bench-server-{0}", getpid());
                ChangeAndCommit(state, folder, records);
                std::filesystem::remove_all(folder);
            }};
}

const Compare committing("A request that changes and commits a record", AccountWith("1,000 records", 1000),
                         AccountWith("10 records", 10));

} // namespace
