/*
 * Draws a chest's random contents and grants them. DrawChest finds the chest's row and the
 * player's arena and builds a ChestLottery, whose constructor collects the pools of cards,
 * materials and chips that can come up. Draw then only rolls against these pools and changes
 * nothing in the lottery. Guaranteed contents take part in the card and chip draws, and are topped
 * up to their minimum at the end. OpenChest adds the caller's extras and hands everything to
 * GrantAndShow.
 */
#include "server/economy/open_chest.h"

#include "coreobjects/records/calendar.h"
#include "coreobjects/records/cards.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_pools.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "server/game_server.h"

namespace {

// Rarities count from 1, so the arrays by rarity are indexed with the rarity minus one.
constexpr int LegendaryRarity = 4;

// Max distinct cards per rarity: seven in all, the most that the reveal can show.
constexpr std::array MaxCardKinds{3, 2, 1, 1};
constexpr int CopiesPerKind = 3; // On average, at least: a small chest isn't split into single cards.

// Both ends of Between can come up, hence the minus one: a total of 100 rolls 0 to 99.
int Roll(ServerRandom& random, const Odds& odds) { return odds.Pick(random.Between(0, odds.Total() - 1)); }
int Roll(ServerRandom& random, ChestOdds::Range range) { return random.Between(range.Min, range.Max); }

// If the chest's arena unlocks nothing of a guaranteed kind, falls back to the first higher arena that does.
template <class PoolOfArena> std::vector<CoreID> FirstPool(int arena, PoolOfArena poolOf)
{
    std::vector<CoreID> pool = poolOf(arena);
    // Once a pool is found, the test for an empty one keeps later arenas from replacing it. This
    // takes the nearest arena only if the rows come in ascending order.
    for (const CoreObjects::ArenaConfig* const config : KSArenaConfigDataCenter::Arenas())
        if (pool.empty() && config->Arena() > arena)
            pool = poolOf(config->Arena());
    return pool;
}

std::vector<CoreID> CardPool(int arena, int rarity, std::optional<int> race, std::int64_t now)
{
    std::vector<CoreID> pool =
        FirstPool(arena, [&](int upTo) { return ChestPools::ObtainableCards(upTo, rarity, now, race); });
    // If no arena has a card of that race, the race is given up. The second call has none, so the
    // recursion ends there.
    return pool.empty() && race ? CardPool(arena, rarity, {}, now) : pool;
}

std::vector<CoreID> MaterialPool(int arena, int rarity, std::optional<int> type)
{
    return FirstPool(arena, [&](int upTo) { return ChestPools::Materials(upTo, rarity, type); });
}

// Spreads the copies over that many distinct cards, each of which gets at least one.
void SplitCopies(ServerRandom& random, std::vector<CoreID> pool, int copies, int maxKinds, Goods& goods)
{
    // One to three copies make one kind, four to six make two, and seven make three, if the rarity
    // and the pool allow it. An empty pool gives zero kinds, and its copies are dropped.
    const int kinds = std::min({1 + (copies - 1) / CopiesPerKind, maxKinds, static_cast<int>(pool.size())});
    // The pool is a copy, so shuffling doesn't disturb the lottery's own. The first cards after
    // the shuffle are the chosen kinds: each gets one copy, and the rest fall on them at random.
    std::shuffle(pool.begin(), pool.end(), random);
    for (int copy = 0; copy < copies && kinds > 0; ++copy)
        ++goods.Things[pool[static_cast<std::size_t>(copy < kinds ? copy : random.Between(0, kinds - 1))]];
}

} // namespace

// The chest's own arena takes precedence; the player's is used only for a chest without one.
ChestLottery::ChestLottery(const CoreObjects::ChestConfig& chest, int playerArena, std::int64_t now)
    : m_Chest(chest), m_Arena(chest.Arena() > 0 ? chest.Arena() : playerArena), m_Odds(ChestOdds::Of(chest))
{
    if (!m_Odds.IsValid)
        throw std::invalid_argument(chest.ID().CombinedID() + " can't be read");
    if (const auto extends = KSChestConfigDataCenter::GetChestExtends(chest.SerialNumber(), now))
        m_Extends = *extends;

    const auto race = m_Extends.RaceContent ? std::optional(m_Extends.RaceContent->Num) : std::nullopt;
    for (std::size_t i = 0; i < m_Cards.size(); ++i)
        m_Cards[i] = CardPool(m_Arena, static_cast<int>(i) + 1, race, now);
    // Empty pools are added too, because DrawMaterials uses the same index for the pools and the
    // odds.
    for (const ChestOdds::Material& material : m_Odds.Materials)
        m_Materials.push_back(MaterialPool(m_Arena, material.Rarity, material.Type));
    m_Chips = FirstPool(m_Arena, [](int upTo) { return ChestPools::Chips(upTo, LegendaryRarity); });

    // The activity item is skipped while no activity is running.
    if (m_Extends.ZodiacContent && m_Extends.ZodiacContent->ID != CoreID::Empty)
        m_ZodiacItems = {m_Extends.ZodiacContent->ID};
    else if (JsonText(chest.Extends())["ZodiacRandom"].Exists())
        for (const auto* const activity : SheetRows<CoreObjects::ZodiacActivity>())
            if (!activity->Item().empty() && std::ranges::count(m_ZodiacItems, activity->Item().First()) == 0)
                m_ZodiacItems.push_back(activity->Item().First());
}

Goods ChestLottery::Draw(ServerRandom& random) const
{
    Goods goods{.Gold = Roll(random, m_Odds.Gold)};
    if (random.Chance(m_Odds.StoneChance))
        goods.Stones = Roll(random, m_Odds.Stones);
    if (const auto& points = m_Extends.APContent) {
        goods.ActionPoints = random.Between(points->Min, points->Max);
        goods.ActionPointsOverLimit = points->IsOverLimit;
    }
    // Guaranteed cards are added in here already. The minimum further down therefore takes the
    // larger number instead of adding, or they would count twice.
    DrawCards(random, goods);
    DrawMaterials(random, goods);
    DrawChips(random, goods);

    // A guaranteed count is the minimum that the chest holds of that item.
    for (const auto& promised : {m_Extends.MustContent, m_Extends.MultipleContent, m_Extends.ChipContent})
        if (promised)
            goods.Things[promised->ID] = std::max<std::int64_t>(goods.Things[promised->ID], promised->Num);
    // Draws may add a zero, such as chips that didn't come up, and looking up an ID creates an
    // entry. Those are removed here.
    std::erase_if(goods.Things, [](const auto& thing) { return thing.second <= 0; });
    return goods;
}

void ChestLottery::DrawCards(ServerRandom& random, Goods& goods) const
{
    std::array copies{0, Roll(random, m_Odds.Rare), Roll(random, m_Odds.Epic), Roll(random, m_Odds.Legendary)};
    // The lowest rarity gets what is left of the total: of 20 cards with 4, 1 and 0 of the higher
    // ones, 15 remain. If the higher ones exceed the total, it is zero and they all stay.
    copies[0] = std::max(0, m_Odds.Total - copies[1] - copies[2] - copies[3]);
    std::array maxKinds = MaxCardKinds;

    // Guaranteed cards count toward the copies of their rarity; a forced one, which has no count, takes them all.
    for (const auto& promised : {m_Extends.MustContent, m_Extends.MultipleContent, m_Extends.ForcedContent}) {
        const bool isCard = promised && promised->ID.Category == CoreObjects::Card::Category;
        const auto* const card = isCard ? ResolveID<CoreObjects::Card>(promised->ID) : nullptr;
        if (!card)
            continue;
        // With 5 copies of that rarity and 2 guaranteed, 3 are left for random cards. A forced
        // card takes all 5, and gets one copy even if the rarity had none.
        int& ofRarity = copies[static_cast<std::size_t>(std::clamp(card->Rarity(), 1, LegendaryRarity) - 1)];
        const int count = promised->Num > 0 ? promised->Num : std::max(ofRarity, 1);
        goods.Things[promised->ID] += count;
        ofRarity = std::max(0, ofRarity - count);
        // The guaranteed card needs a place in the reveal too, so the lowest rarity gives up a
        // kind, down to one.
        maxKinds[0] = std::max(1, maxKinds[0] - 1);
    }
    for (std::size_t i = 0; i < copies.size(); ++i)
        if (copies[i] > 0)
            SplitCopies(random, m_Cards[i], copies[i], maxKinds[i], goods);
}

// All chips are of one kind: the guaranteed one, or else that of a legendary card.
void ChestLottery::DrawChips(ServerRandom& random, Goods& goods) const
{
    // Without luck the count is zero, but the branches below still run, since a guaranteed item
    // may have its own minimum.
    const int chips = random.Chance(m_Odds.ChipChance) ? Roll(random, m_Odds.Chips) : 0;
    const auto& must = m_Extends.MustContent;
    // A chest with a chip range uses its guaranteed item as the chip, so the rolled chips go to
    // that one.
    if (must && KSChestConfigDataCenter::GetChestChipNumRange(m_Chest.SerialNumber()))
        goods.Things[must->ID] += chips;
    else if (m_Extends.ChipContent)
        goods.Things[m_Extends.ChipContent->ID] += chips;
    else if (!m_ZodiacItems.empty())
        goods.Things[random.Pick(m_ZodiacItems)] += std::max(chips, m_Extends.ZodiacContent->Num);
    else if (chips > 0 && !m_Extends.ZodiacContent && !m_Chips.empty())
        goods.Things[random.Pick(m_Chips)] += chips;
}

void ChestLottery::DrawMaterials(ServerRandom& random, Goods& goods) const
{
    // First the materials that the chest names by rarity and type, each with its own amount. One
    // with an empty pool is left out.
    for (std::size_t i = 0; i < m_Materials.size(); ++i)
        if (!m_Materials[i].empty())
            goods.Things[random.Pick(m_Materials[i])] += Roll(random, m_Odds.Materials[i].Amount);

    // Materials of any type go by size: {"S": 80, "M": 20} are the weights, {"S": [5, 10]} the amounts.
    constexpr std::array sizes{"S", "M", "L"};
    // The number of kinds is rolled once, before the first round. Rounds are independent, so the
    // same material can come up twice, and its amounts add up.
    for (int kinds = Roll(random, m_Odds.MaterialKinds); kinds > 0; --kinds) {
        const JsonText weights(m_Chest.MaterialRarityProb());
        const std::array bySize{weights[sizes[0]].Int(), weights[sizes[1]].Int(), weights[sizes[2]].Int()};
        // With weights of 80 for S and 20 for M, S comes up in four rounds of five.
        const std::size_t size = random.Weighted(bySize);
        const JsonText amount = JsonText(m_Chest.MaterialNum())[sizes[size]];
        // The size stands for the rarity: S is 1, M is 2 and L is 3. A round whose pool is empty
        // gives nothing and isn't repeated.
        if (const Pool pool = MaterialPool(m_Arena, static_cast<int>(size) + 1, {}); !pool.empty())
            goods.Things[random.Pick(pool)] += random.Between(amount[0].Int(), amount[1].Int());
    }
}

// Only draws: the player's possessions stay unchanged until the caller grants the result. An
// unknown chest throws.
Goods DrawChest(ServerPlayer& player, std::int64_t chestConfig)
{
    const RecordScope scope(player.Server.Records);
    const auto* const chest = CoreObjects::ChestConfig::Resolve(chestConfig);
    if (!chest)
        throw std::invalid_argument("the tables have no chest " + std::to_string(chestConfig));
    const int arena = KSArenaConfigDataCenter::GetArena(player.Account.Trophy());
    return ChestLottery(*chest, arena, player.Server.UtcSeconds()).Draw(player.Server.Random);
}

// The extras are merged before granting, so that they appear in the same reveal as the chest's
// contents. The chest's table number serves as the message's chest ID.
Goods OpenChest(ServerPlayer& player, std::int64_t chestConfig, const Goods& extra)
{
    Goods goods = DrawChest(player, chestConfig);
    goods += extra;
    GrantAndShow(player, goods, chestConfig);
    return goods;
}
