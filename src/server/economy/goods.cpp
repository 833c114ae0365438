/*
 * Changes what a player owns, each time within a transaction. Pay and Grant first pass their goods
 * through Normalized, which rejects negative amounts and turns currency entries into plain
 * amounts, so the code after it relies on clean, non-negative counts. Currencies are account
 * fields, while cards, items and lures are stacks: entities with a Count, listed by ID in a
 * backpack. Additions stop at the largest int, and deductions refuse when too little is held.
 * Experience can raise the level, which refills the action points.
 */
#include "server/economy/goods.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/outfits.h"
#include "coreobjects/records/player/player_entities.h"
#include "coreobjects/records/small_tables.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/chests.h"
#include "server/economy/action_points.h"
#include "server/economy/progress.h"
#include "server/hooks.h"
#include "server/requests.h"

#include <limits>

using CoreObjects::Card;
using CoreObjects::CardEntity;
using CoreObjects::ItemEntity;
using CoreObjects::LureEntity;
using KSGameConfigDataCenter::GConfig;
using WLClient::ErrorCode;

namespace {

// The amount is capped before the addition, so the 64-bit sum can't overflow either. 2,000,000,000
// held plus 5,000,000,000 gives 2,147,483,647. The amount mustn't be negative, as there is no
// lower bound.
int SaturatedSum(int held, std::int64_t amount)
{
    constexpr std::int64_t Max = std::numeric_limits<int>::max();
    return static_cast<int>(std::min(held + std::min(amount, Max), Max));
}

// Expects an amount that isn't negative. The result then lies between 0 and what was held, so the
// cast loses nothing.
int Remainder(int held, std::int64_t amount, ErrorCode ifShort)
{
    RefuseUnless(amount <= held, ifShort);
    return static_cast<int>(held - amount);
}

// Throws a plain exception and not a Refusal, so an unknown row counts as a server failure rather
// than as something the player did wrong.
template <class Row> const Row& RowOf(const CoreID& id)
{
    const Row* const row = id.ID < 0 ? nullptr : Row::Resolve(id.ID);
    if (!row)
        throw std::invalid_argument("the tables have no " + id.CombinedID());
    return *row;
}

// Returns a reference into the given goods, so that the caller can add to the matching field.
std::int64_t& CurrencyOf(Goods& goods, const CoreID& resource)
{
    switch (RowOf<CoreObjects::Resources>(resource).Type()) {
    case CoreObjects::EResourcesType::Resource:
        return goods.Gold;
    case CoreObjects::EResourcesType::Stone:
        return goods.Stones;
    case CoreObjects::EResourcesType::Ticket:
        return goods.Tickets;
    case CoreObjects::EResourcesType::ActionPoint:
        return goods.ActionPoints;
    }
    throw std::invalid_argument(resource.CombinedID() + " is of an unknown type");
}

// Drops zero entries and folds in currency entries. A negative amount can only come from a client's count.
Goods Normalized(Goods goods)
{
    RefuseUnless(std::min({goods.Gold, goods.Stones, goods.Tickets, goods.ActionPoints, goods.Experience}) >= 0,
                 ErrorCode::ERROR_INVALID_PARAM);
    // The exchange empties the map while the loop walks the old entries, so that those that stay
    // can be put back. Gold 50 with a Gold resource entry of 20 becomes Gold 70 and no entry.
    for (const auto& [id, count] : std::exchange(goods.Things, {})) {
        RefuseUnless(count >= 0, ErrorCode::ERROR_INVALID_PARAM);
        if (id.Category == CoreObjects::Resources::Category)
            CurrencyOf(goods, id) += count;
        else if (count > 0)
            goods.Things[id] = count;
    }
    return goods;
}

// These two return the backpack after the change.
template <class Entity>
CoreIDs AddToStack(ServerRecords& records, CoreIDs backpack, const CoreObject& row, std::int64_t count)
{
    // The player has one stack per table row. A new entity is made only when none is found, and
    // only then does the backpack change.
    Entity* stack = records.FindByTemplate<Entity>(backpack, row.SerialNumber());
    if (!stack) {
        stack = &records.Make<Entity>();
        stack->Template(row.SerialNumber());
        backpack = WithID(backpack, stack->ID());
    }
    stack->Count(SaturatedSum(stack->Count(), count));
    return backpack;
}

// A missing stack is refused just like one that is too small. Zero counts don't get here, as
// Normalized has dropped them.
template <class Entity>
CoreIDs TakeFromStack(ServerRecords& records, CoreIDs backpack, std::int64_t row, std::int64_t count, ErrorCode ifShort)
{
    Entity* const stack = records.FindByTemplate<Entity>(backpack, row);
    RefuseUnless(stack, ifShort);
    stack->Count(Remainder(stack->Count(), count, ifShort));
    if (stack->Count() > 0 || std::is_same_v<Entity, CardEntity>) // A card is kept even with zero spare copies.
        return backpack;
    records.Remove(*stack);
    return WithoutID(backpack, stack->ID());
}

// Adds copies, and sets up the card if the player didn't have it yet.
void GrantCard(ServerPlayer& player, const Card& card, std::int64_t count)
{
    ServerRecords& records = player.Server.Records;
    const std::size_t before = player.Account.CardBackpack().size();
    player.Account.CardBackpack(AddToStack<CardEntity>(records, player.Account.CardBackpack(), card, count));
    // An unchanged size means that the copies went onto a card already owned, whose level must
    // stay as it is.
    if (player.Account.CardBackpack().size() == before)
        return;
    // The old size is the index of the ID just added. Without a first evolution step the card
    // starts at level 1.
    const auto* const firstStep = records.getCoreObject<CoreObjects::CardEvolution>(card.MinEvolutionID().First());
    records.getCoreObject<CardEntity>(player.Account.CardBackpack()[before])->Lv(firstStep ? firstStep->Level() : 1);
    CountOwnedAliens(player);
}

void GrantChests(ServerPlayer& player, const CoreObjects::ChestConfig& chest, std::int64_t count)
{
    using CoreObjects::ChestEntity;
    const CoreIDs list = player.Account.ChestList();
    std::vector<CoreID> slots(list.begin(), list.end());
    // Pads the list with empty slots, marked by ID 0, up to the configured number. A list that is
    // already longer isn't cut, so no chest is lost.
    slots.resize(std::max<std::size_t>(slots.size(), GConfig().MaxChestCount()),
                 {std::string(ChestEntity::Category), 0});
    for (CoreID& slot : slots) {
        // The count goes down only at a free slot, because an occupied one ends the condition
        // early. With three chests and two free slots, two are placed and the third is dropped.
        if (slot.ID != 0 || count-- <= 0)
            continue;
        ChestEntity& locked = player.Server.Records.Make<ChestEntity>();
        locked.Template(chest.SerialNumber());
        slot = locked.ID();
    }
    player.Account.ChestList(slots);
}

// Picks the backpack by the ID's category. RowOf is called before anything is stored for cards,
// stacks and chests, so an unknown row leaves no entity behind.
void GrantThing(ServerPlayer& player, const CoreID& id, std::int64_t count)
{
    using namespace CoreObjects;
    ServerRecords& records = player.Server.Records;
    CoreObjects::Account& account = player.Account;
    if (id.Category == Card::Category) {
        GrantCard(player, RowOf<Card>(id), count);
    } else if (id.Category == Item::Category) {
        account.ItemBackpack(AddToStack<ItemEntity>(records, account.ItemBackpack(), RowOf<Item>(id), count));
    } else if (id.Category == Lure::Category) {
        account.LureBackpack(AddToStack<LureEntity>(records, account.LureBackpack(), RowOf<Lure>(id), count));
    } else if (id.Category == ChestConfig::Category) {
        GrantChests(player, RowOf<ChestConfig>(id), count);
    } else if (id.Category == OutfitItem::Category) {
        // Outfits have no count: one that is already owned is skipped, and several at once add a
        // single one.
        if (!records.FindIn<OutfitItem>(account.OutfitBackpack(), id.ID))
            account.OutfitBackpack(WithID(account.OutfitBackpack(), RowOf<OutfitItem>(id).ID()));
    } else {
        throw std::invalid_argument(id.CombinedID() + " can't be granted");
    }
}

// The account's Exp counts from the start of its level.
void GrantExperience(ServerPlayer& player, std::int64_t experience)
{
    CoreObjects::Account& account = player.Account;
    // Exp is a remainder within the level, so each step subtracts its cost. If the first two
    // levels cost 100 and 150, a level 1 player with 300 ends at level 3 with 50.
    account.Exp(SaturatedSum(account.Exp(), experience));
    for (;;) {
        // Level 1 uses the first evolution row. A missing row or a cost of zero or less marks the
        // end; the loop then stops and further experience just accumulates.
        const auto* const step = CoreObjects::CardEvolution::Resolve(GConfig().MinEvolutionID() + account.Level() - 1);
        if (!step || step->Number() <= 0 || account.Exp() < step->Number())
            return;
        account.Exp(account.Exp() - step->Number());
        account.Level(account.Level() + 1);
        RefillActionPoints(player);
    }
}

// An update may have made the levels cheaper.
void CountLevels(ServerPlayer& player) { GrantExperience(player, 0); }
ON_LOGIN(CountLevels);

} // namespace

// Counts of the same row add up. If either side allows exceeding the maximum, this holds for the
// action points of the whole sum.
Goods& Goods::operator+=(const Goods& other)
{
    Gold += other.Gold;
    Stones += other.Stones;
    Tickets += other.Tickets;
    ActionPoints += other.ActionPoints;
    Experience += other.Experience;
    for (const auto& [id, count] : other.Things)
        Things[id] += count;
    ActionPointsOverLimit |= other.ActionPointsOverLimit;
    return *this;
}

void Pay(ServerPlayer& player, const Goods& price, ErrorCode ifShort)
{
    // Amounts are deducted one after another, so a later shortage throws when earlier ones are
    // already gone; the transaction takes those back.
    player.Server.Transactions.Run([&] {
        const Goods due = Normalized(price);
        ServerRecords& records = player.Server.Records;
        CoreObjects::Account& account = player.Account;
        account.Gold(Remainder(account.Gold(), due.Gold, ifShort));
        account.Diamond(Remainder(account.Diamond(), due.Stones, ifShort));
        account.Tickets(Remainder(account.Tickets(), due.Tickets, ifShort));
        // Regenerated points are added first, so that the player can spend them. A price without
        // action points leaves the account's points and date alone.
        if (due.ActionPoints > 0)
            account.ActionPoint(Remainder(RecoverActionPoints(player), due.ActionPoints, ifShort));
        if (due.Experience > 0)
            throw std::invalid_argument("experience can't be paid with");
        // The returned backpack is ignored for cards, as their stacks stay even when empty and the
        // list can't change.
        for (const auto& [id, count] : due.Things) {
            if (id.Category == Card::Category)
                TakeFromStack<CardEntity>(records, account.CardBackpack(), id.ID, count, ifShort);
            else if (id.Category == CoreObjects::Item::Category)
                account.ItemBackpack(TakeFromStack<ItemEntity>(records, account.ItemBackpack(), id.ID, count, ifShort));
            else if (id.Category == CoreObjects::Lure::Category)
                account.LureBackpack(TakeFromStack<LureEntity>(records, account.LureBackpack(), id.ID, count, ifShort));
            else
                throw std::invalid_argument(id.CombinedID() + " can't be paid with");
        }
    });
}

void Grant(ServerPlayer& player, const Goods& goods)
{
    player.Server.Transactions.Run([&] {
        const Goods gain = Normalized(goods);
        CoreObjects::Account& account = player.Account;
        account.Gold(SaturatedSum(account.Gold(), gain.Gold));
        account.Diamond(SaturatedSum(account.Diamond(), gain.Stones));
        account.Tickets(SaturatedSum(account.Tickets(), gain.Tickets));
        if (gain.ActionPoints > 0) {
            // With a maximum of 100, 95 held and 10 granted give 100, or 105 when the limit may be
            // exceeded. Someone who already holds 120 keeps them but gains nothing without that
            // flag, since the limit is then 120.
            const int held = RecoverActionPoints(player), sum = SaturatedSum(held, gain.ActionPoints);
            const int limit = std::max(held, account.MaximumActionPoint());
            account.ActionPoint(gain.ActionPointsOverLimit ? sum : std::min(sum, limit));
        }
        for (const auto& [id, count] : gain.Things)
            GrantThing(player, id, count);
        // Comes after the action points: the refill of a new level raises them to its maximum at
        // least, and leaves a higher number alone.
        if (gain.Experience > 0)
            GrantExperience(player, gain.Experience);
    });
}

// What makes an item a chip is that its synthesis target is a card. Throws if the item isn't in
// the tables.
bool IsChip(const CoreID& item)
{
    return CoreID::FromCombined(RowOf<CoreObjects::Item>(item).SynthesisTarget()).Category == Card::Category;
}

void GrantAndShow(ServerPlayer& player, const Goods& goods, std::int64_t chestID)
{
    player.Server.Transactions.Run([&] {
        // Normalized here as well, so that currencies given as Things appear in the message's own
        // fields. Grant repeats it without effect.
        const Goods gain = Normalized(goods);
        Grant(player, gain);
        WLClient::NetOpenChestAck message{};
        message.chestID = chestID;
        // Adding to zero just narrows the 64-bit amount to an int. The message tells the amounts
        // given, even where the account took less, such as action points cut at the maximum.
        message.resource = SaturatedSum(0, gain.Gold);
        message.stone = SaturatedSum(0, gain.Stones);
        message.AP = SaturatedSum(0, gain.ActionPoints);
        for (const auto& [id, count] : gain.Things) {
            if (id.Category == Card::Category) {
                message.cardInfo.push_back({{count, id.ID}});
            } else if (id.Category == CoreObjects::Item::Category) {
                (IsChip(id) ? message.chipInfo : message.materialInfo).push_back({{count, id.ID}});
            }
        }
        player.Send(std::move(message));
    });
}
