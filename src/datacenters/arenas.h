// Arena lookup by trophies, and each arena's rewards.
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/arenas.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/account.h"

#include <string>
#include <vector>

namespace KSArenaConfigDataCenter {

// All of them, the lowest first.
KESTOVA::CoreObjects::Rows<CoreObjects::ArenaConfig> Arenas();

// The number of the arena reached; 0: none.
int GetArena(int trophies);

// The last permanent arena (those above are seasonal); -1: there are no arenas.
int GetHighestArena();

CoreID GetNameID(int arena);

// Fields of the arena reached with these trophies. Lists are per rarity, common first.
std::string GetIcon(int trophies);
int GetResetTrophy(int trophies); // -1: it has no seasons
std::vector<int> GetDonate(int trophies);
std::vector<int> GetDonateRequest(int trophies);
int GetDonateMax(int trophies);

// The gold for a victory, which is 0 once the player has won the rewarded battles of the day.
int GetResource(int trophies, const CoreObjects::Account& account, std::int64_t now);
int GetResourceByArena(int arena);

struct SArenaCard
{
    CoreObjects::ArenaConfig* Arena;
    CoreID Card;
    int Rarity; // that the arena lists it under
};

// The cards that the arenas unlock, by arena and rarity, including unreleased ones.
const std::vector<SArenaCard>& GetAllCardsFull();
std::vector<CoreID> GetAllCards(bool includeNotPublished, std::int64_t now);

// The arena that unlocks the card; null for cards obtained in other ways.
CoreObjects::ArenaConfig* ResolveArenaWithCard(const CoreObjects::Card* card);

} // namespace KSArenaConfigDataCenter
