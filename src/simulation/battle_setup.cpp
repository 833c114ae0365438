/*
 * Fills in a BattleSetup from network data, a training record or fixed cards. StartWithCore()
 * changes a set-up whose players are already there.
 */
#include "simulation/battle_setup.h"

#include "coreobjects/global_define.h"
#include "coreobjects/number_lists.h"
#include "net/protocol/messages/player_data.h"

BattleSetup BattleSetup::ForMatch(int seed, std::span<const WLNetPlayerData> players)
{
    BattleSetup setup;
    setup.Seed = seed;
    setup.CommandTimeout = 10;
    setup.TimeLimit = 30 * 60;
    for (const WLNetPlayerData& data : players) {
        Player& player = setup.Players.emplace_back();
        player.Race = static_cast<KSGlobalEnum::RACE_TYPE>(data.Race);
        player.IsAI = data.AccID == 0;
        for (const WLNetCardData& card : data.Deck)
            player.Deck.push_back({card.ID, card.Level, card.SP});
    }
    return setup;
}

BattleSetup::Player BattleSetup::ScriptedPlayer(const CoreObjects::TrainingAI& record)
{
    return {static_cast<KSGlobalEnum::RACE_TYPE>(record.Race()), record.Cards(), true};
}

BattleSetup::Player BattleSetup::DummyOpponent(KSGlobalEnum::RACE_TYPE race)
{
    return {race, {{201020, 1}, {201120, 1}, {201220, 1}, {201320, 1}}, true};
}

void BattleSetup::StartWithCore(int player, std::string_view guards, int level)
{
    using namespace KSGlobalDefine;
    using enum KSGlobalEnum::RACE_TYPE;
    // The player must exist and have his race by now, as the race picks the core. Any race but
    // DEVIL and FUSION gets the human one.
    const KSGlobalEnum::RACE_TYPE race = Players[player].Race;
    const int core = race == DEVIL ? DEVIL_TOWER_CARD_ID : race == FUSION ? FUSION_TOWER_CARD_ID : HUMAN_TOWER_CARD_ID;
    StageCenterID = 4;
    // Replaces earlier starters. The core goes first because slots on the field are given out in
    // this order; the guards follow in the order of the text.
    Players[player].Starters = {{core, level, true}};
    for (const std::int32_t guard : NumberLists::Serials(guards))
        Players[player].Starters.push_back({guard, level});
}
