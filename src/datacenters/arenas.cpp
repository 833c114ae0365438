#include "datacenters/arenas.h"

#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"

#include <algorithm>

namespace KSArenaConfigDataCenter {

using CoreObjects::ArenaConfig;

static SheetIndex s_Cards([] {
    std::vector<SArenaCard> cards;
    for (ArenaConfig* const arena : Arenas()) {
        int rarity = 0;
        for (const CoreIDs& unlocked : {arena->Normal(), arena->Rare(), arena->Epic(), arena->Legendary()}) {
            ++rarity;
            for (const CoreID& card : unlocked)
                cards.push_back({arena, card, rarity});
        }
    }
    return cards;
});

// A field of the arena reached, or the fallback below the first arena.
template <class T> static T FieldOfReachedArena(int trophies, T (ArenaConfig::*field)() const, T otherwise = {})
{
    const ArenaConfig* reached = nullptr;
    for (const ArenaConfig* const arena : Arenas()) {
        if (trophies < arena->Trophy())
            break;
        reached = arena;
    }
    return reached ? (reached->*field)() : otherwise;
}

KESTOVA::CoreObjects::Rows<ArenaConfig> Arenas() { return SheetRows<ArenaConfig>(); }

int GetArena(int trophies) { return FieldOfReachedArena(trophies, &ArenaConfig::Arena); }

int GetHighestArena()
{
    int highest = -1;
    for (const ArenaConfig* const arena : Arenas()) {
        if (arena->ResetTrophy() != -1)
            break;
        highest = arena->Arena();
    }
    return highest;
}

CoreID GetNameID(int arena)
{
    const ArenaConfig* const config = ArenaConfig::OfArena(arena);
    return config ? config->NameID().First() : CoreID::Empty;
}

std::string GetIcon(int trophies) { return FieldOfReachedArena(trophies, &ArenaConfig::Icon); }

int GetResetTrophy(int trophies) { return FieldOfReachedArena(trophies, &ArenaConfig::ResetTrophy, -1); }

std::vector<int> GetDonate(int trophies)
{
    return NumberLists::Values(FieldOfReachedArena(trophies, &ArenaConfig::Donate));
}

std::vector<int> GetDonateRequest(int trophies)
{
    return NumberLists::Values(FieldOfReachedArena(trophies, &ArenaConfig::DonateRequest));
}

int GetDonateMax(int trophies) { return FieldOfReachedArena(trophies, &ArenaConfig::DonateMax); }

int GetResource(int trophies, const CoreObjects::Account& account, std::int64_t now)
{
    const int maxRewarded = KSGameConfigDataCenter::DefaultConfig().BattleRewardValidTimesMax();
    if (now < account.BattleRewardValidTimesRefresh() && account.BattleRewardValidTimes() >= maxRewarded)
        return 0;
    return FieldOfReachedArena(trophies, &ArenaConfig::Resource);
}

int GetResourceByArena(int arena)
{
    const ArenaConfig* const config = ArenaConfig::OfArena(arena);
    return config ? config->Resource() : 0;
}

std::vector<CoreID> GetAllCards(bool includeNotPublished, std::int64_t now)
{
    std::vector<CoreID> cards;
    for (const SArenaCard& unlocked : *s_Cards) {
        const auto* const card = CoreObjects::Card::Resolve(unlocked.Card.ID);
        if (includeNotPublished || (card && card->IsReleased(now)))
            cards.push_back(unlocked.Card);
    }
    return cards;
}

const std::vector<SArenaCard>& GetAllCardsFull() { return *s_Cards; }

ArenaConfig* ResolveArenaWithCard(const CoreObjects::Card* card)
{
    if (!card)
        return nullptr;
    const auto found = std::ranges::find_if(*s_Cards, [card](const SArenaCard& unlocked) {
        return unlocked.Card == card->ID() && unlocked.Rarity == card->Rarity();
    });
    return found == s_Cards->end() ? nullptr : found->Arena;
}

} // namespace KSArenaConfigDataCenter
