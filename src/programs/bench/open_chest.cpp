#include "programs/bench/compare.h"

#include "coreobjects/core_object_manager.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/cards.h"
#include "net/client/goods/open_chest.h"

namespace {

using WLClient::Reward;

// A chest with cards from all over the player's backpack.

constexpr int Owned = 1'000;

CoreIDs Backpack()
{
    CoreObjectManager& store = CoreObjectManager::Instance();
    DataSheet sheet;
    sheet.Sections.push_back({RecordClass::Of("CardEntity").Declared, {}});
    store.loadBinary(sheet.Write());
    std::vector<CoreID> ids;
    for (int card = 1; card <= Owned; ++card) {
        ids.push_back({"CardEntity", -card});
        CoreObjects::CardEntity::Resolve(-card)->Template(card);
    }
    return ids;
}

std::vector<Reward> Cards()
{
    std::vector<Reward> cards;
    for (int card = Owned / 10; card <= Owned; card += Owned / 10)
        cards.push_back({1, card});
    return cards;
}

std::vector<Reward> SearchForEach(const CoreIDs& backpack, std::vector<Reward> rewards)
{
    for (Reward& reward : rewards) {
        const auto found = std::ranges::find_if(backpack, [&](const CoreID& id) {
            return CoreObjects::CardEntity::Resolve(id.ID)->Template() == reward.ID;
        });
        reward.ID = found->ID;
    }
    return rewards;
}

template <auto Convert> void Open(benchmark::State& state)
{
    const CoreIDs backpack = Backpack();
    const std::vector<Reward> cards = Cards();
    for (auto _ : state)
        benchmark::DoNotOptimize(Convert(backpack, cards));
}

const Compare opening("Finding a chest's 10 cards among 1,000", {"in one walk", Open<WLClient::ConvertInfo>},
                      {"each by itself", Open<SearchForEach>});

} // namespace
