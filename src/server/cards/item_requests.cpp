// Crafting materials and cards from items, and selling spare fragments.
#include "datacenters/cards/held_card.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "net/protocol/messages/cards.h"
#include "net/protocol/messages/shop.h"
#include "server/economy/goods.h"
#include "server/requests.h"

using CoreObjects::Item;
using WLClient::ErrorCode;

namespace {

// With these bounds no total can overflow.
constexpr std::size_t MaxSynthesisSteps = 64;
// At most 64 steps of 1,000,000 make 64,000,000 pieces. Even multiplied by the largest 32-bit
// cost, that is about 1.4e17, well within 64 bits.
constexpr int MaxSynthesisTargets = 1'000'000;

const Item* HeldItemOf(ServerPlayer& player, const CoreID& entity)
{
    const auto* const stack =
        player.Server.Records.FindIn<CoreObjects::ItemEntity>(player.Account.ItemBackpack(), entity.ID);
    // The lookup uses only the number of the id, so the whole id is compared as well: an id of
    // another category with the same number gives null.
    return stack && stack->ID() == entity ? Item::Resolve(stack->Template()) : nullptr;
}

// The combined form includes the category, so the target may be a card as well as an item.
CoreID TargetOf(const Item& item) { return CoreID::FromCombined(item.SynthesisTarget()); }

// The row behind each id of the request. What the player doesn't hold arrives as the empty id, and is inferred from the
// step that crafts it.
std::vector<CoreID> RowsOfSynthesis(ServerPlayer& player, const SynthEvent& event)
{
    // Each step names a source and a target, so 64 steps need no more than 128 ids.
    RefuseUnless(event.EntityIDs.size() <= 2 * MaxSynthesisSteps, ErrorCode::ERROR_SYNTHESIS_MORE_REQUEST);
    std::vector<CoreID> rows;
    for (const CoreID& entity : event.EntityIDs) {
        const Item* const item = HeldItemOf(player, entity);
        rows.push_back(item ? item->ID() : CoreID());
    }
    // Steps come in any order; each pass resolves one more tier.
    for (std::size_t pass = 0; pass < event.Operators.size(); ++pass) {
        // Suppose B to C is listed before A to B, and only A is held. The first pass skips B to C,
        // then infers B; the second infers C. A chain can't be longer than the number of steps, so
        // that many passes are enough.
        for (const auto& step : event.Operators) {
            const Item* const source = ResolveID<Item>(rows[step.IndexOfSource]);
            // Only empty rows are filled in. A row that the player holds keeps its real id, which
            // ServeSynthesis compares with the step's target.
            if (source && rows[step.IndexOfTarget] == CoreID())
                rows[step.IndexOfTarget] = TargetOf(*source);
        }
    }
    return rows;
}

std::int64_t CountOwned(const CoreObjects::Account& account, const CoreID& row)
{
    // Anything that isn't an item is counted as a card.
    return row.Category == Item::Category ? KSItemDataCenter::CountHeld(account, row.ID)
                                          : HeldCard(account, row.ID).obtained();
}

WLClient::NetSynthesisAck ServeSynthesis(ServerPlayer& player, const WLClient::NetSynthesis& request)
{
    const SynthEvent& event = request.synthEvent;
    RefuseUnless(!event.Operators.empty() && event.Operators.size() <= MaxSynthesisSteps,
                 ErrorCode::ERROR_SYNTHESIS_MORE_REQUEST);
    const auto isIndex = [&](int index) { return index >= 0 && index < std::ssize(event.EntityIDs); };
    // This loop must finish before RowsOfSynthesis runs, which uses the indexes without testing
    // them.
    for (const auto& step : event.Operators) {
        RefuseUnless(isIndex(step.IndexOfSource) && isIndex(step.IndexOfTarget), ErrorCode::ERROR_INVALID_PARAM);
        RefuseUnless(step.NumTarget > 0 && step.NumTarget <= MaxSynthesisTargets,
                     ErrorCode::ERROR_SYNTHESIS_MORE_NUMBER);
    }

    // A merged step can come before the one that supplies it, so only the totals count.
    const std::vector<CoreID> rows = RowsOfSynthesis(player, event);
    // Holds the change per row over all steps. If 6 A make 2 B and those 2 B make 1 C, the result
    // is A -6, B 0 and C +1, so the player needs no B beforehand.
    std::map<CoreID, std::int64_t> net;
    Goods gold, used, made;
    for (const auto& step : event.Operators) {
        const Item* const source = ResolveID<Item>(rows[step.IndexOfSource]);
        RefuseUnless(source, ErrorCode::ERROR_SYNTHESIS_ITEM_NOT_FOUND);
        const CoreID target = TargetOf(*source);
        // A source count of 0 would craft the target for nothing.
        RefuseUnless(source->SynthesisCount() > 0 && ResolveID(target), ErrorCode::ERROR_SYNTHESIS_TARGET_NOT_FOUND);
        RefuseUnless(rows[step.IndexOfTarget] == target, ErrorCode::ERROR_SYNTHESIS_ITEM_DIFFERENCE);
        // One factor is widened first, so the product is computed in 64 bits.
        net[source->ID()] -= std::int64_t{step.NumTarget} * source->SynthesisCount();
        net[target] += step.NumTarget;
        gold.Gold += std::int64_t{step.NumTarget} * source->SynthesisCost();
    }
    for (const auto& [row, change] : net) {
        (change < 0 ? used : made).Things[row] = std::abs(change);
        // A limited good may be owned once: with 1 held, making another gives 2 and is refused.
        // One that is made and used up within the same request has a change of 0 and passes.
        if (change > 0 && KSLimitDataCenter::IsLimit(row))
            RefuseUnless(CountOwned(player.Account, row) + change <= 1, ErrorCode::ERROR_LIMIT_IN_BACKPACK);
    }
    // Nothing is granted until both the items and the gold have been paid.
    Pay(player, used, ErrorCode::ERROR_SYNTHESIS_ITEM_NOT_ENOUGH);
    Pay(player, gold, ErrorCode::ERROR_SYNTHESIS_COST_NOT_ENOUGH);
    Grant(player, made);
    return {};
}
SERVE(ServeSynthesis);

WLClient::NetSaleAck ServeSale(ServerPlayer& player, const WLClient::NetSale& request)
{
    RefuseUnless(!request.cid2Num.empty(), ErrorCode::ERROR_SALE_NOT_FOUND);
    // Each entry is tested, paid and credited before the next one is looked at, so later tests see
    // what earlier sales left in the backpack.
    for (const auto& [entity, count] : request.cid2Num) {
        const Item* const item = HeldItemOf(player, entity);
        RefuseUnless(item, ErrorCode::ERROR_SALE_NOT_FOUND);
        RefuseUnless(IsSpareFragment(player.Account, *item), ErrorCode::ERROR_SALE_LIMIT);
        RefuseUnless(item->Sale() > 0, ErrorCode::ERROR_SALE_CANT);
        // The client chooses the count, so 0 and negative numbers are stopped before they reach
        // Pay and Grant.
        RefuseUnless(count > 0, ErrorCode::ERROR_SALE_NUMBER);
        Pay(player, {.Things = {{item->ID(), count}}}, ErrorCode::ERROR_SALE_NUMBER);
        Grant(player, {.Gold = std::int64_t{count} * item->Sale()});
    }
    return {};
}
SERVE(ServeSale);

} // namespace
