#include "server/login/new_player.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/game_config.h"
#include "coreobjects/records/player/player_entities.h"
#include "server/economy/action_points.h"
#include "server/game_server.h"

using namespace CoreObjects;

namespace {

constexpr std::int64_t Weapon = 205020;
constexpr std::int64_t StarterDeck[] = {Weapon, 202320, 201020, 202220}; // The first slot is the weapon's.

CoreIDs MakeCards(ServerRecords& records)
{
    std::vector<CoreID> cards;
    for (const std::int64_t card : StarterDeck) {
        CardEntity& owned = records.Make<CardEntity>();
        owned.Template(card);
        owned.Lv(1);
        cards.push_back(owned.ID());
    }
    return cards;
}

CoreID MakeItem(ServerRecords& records, std::int64_t item, int count)
{
    ItemEntity& owned = records.Make<ItemEntity>();
    owned.Template(item);
    owned.Count(count);
    return owned.ID();
}

const CoreID Bodies[] = {{"OutfitItem", 130001}, {"OutfitItem", 130010}};
const CoreID Apparel{"OutfitItem", 550001};
const CoreID HairStyle{"OutfitItem", 550101};

CoreID MakeSuit(ServerRecords& records)
{
    OutfitSuitEntity& suit = records.Make<OutfitSuitEntity>();
    suit.Body({Bodies[0]});
    suit.Apparel({Apparel});
    suit.HairStyle({HairStyle});
    return suit.ID();
}

// The first chest waits in its slot; the others are empty.
CoreIDs MakeChests(ServerRecords& records, int slots)
{
    std::vector<CoreID> chests(std::max(slots, 1), {std::string(ChestEntity::Category), 0});
    ChestEntity& first = records.Make<ChestEntity>();
    first.Template(520001001);
    chests[0] = first.ID();
    return chests;
}

} // namespace

void Equip(ServerPlayer& player)
{
    ServerRecords& records = player.Server.Records;
    const GameConfig& rules = GameConfig::InForce(0, records);
    Account& account = player.Account;
    account.Level(1);
    account.CreateDate(player.Server.UtcSeconds());
    account.Gold(rules.DefaultCoin());
    account.Diamond(rules.DefaultDiamond());
    RefillActionPoints(player);

    account.CardBackpack(MakeCards(records));
    CardDeck& deck = records.Make<CardDeck>();
    deck.CardList(account.CardBackpack());
    account.DeckList({deck.ID()});

    account.ChestList(MakeChests(records, rules.MaxChestCount()));
    account.ItemBackpack({MakeItem(records, 141000010, 10), MakeItem(records, 141000110, 10)});
    account.OutfitBackpack({Bodies[0], Bodies[1], Apparel, HairStyle});
    account.OutfitSuits({MakeSuit(records)});
    account.CurrentOutfitSuit(account.OutfitSuits());
}
