// The rules of leagues that players make: what a host can choose and write, and when a group is full. The windows show
// them, and the server accepts nothing else. For scores and prizes see league_prizes.h.
#pragma once

#include "coreobjects/records/player/account.h"

#include <string>
#include <string_view>
#include <vector>

namespace LeagueRules {

constexpr int MaxGroups = 6;

// By the player's best trophy count.
bool AreOpenTo(const CoreObjects::Account& account);

// A host's choices. Requests name them by their index, but a preparing time by its seconds. Read the lists with
// NumberLists::ValueAt(), as an index can come from elsewhere.
std::vector<int> ScaleNames(); // By scale, as the next two; serials of String rows.
std::vector<int> JoinFees();   // In gold.
std::vector<int> HostFees();   // In stones.
std::vector<int> Durations();  // In seconds, as the next one.
std::vector<int> PreparingTimes();

// These check the length and the characters; white space alone is no name. A text can still hold a forbidden word
// (word_filters.h), and a title can be taken.
bool IsTitle(std::string_view text);
bool IsDescription(std::string_view text); // Can have several lines.
bool IsPassword(std::string_view text);    // An empty one lets everybody join.
bool IsGroupName(std::string_view text);
bool AreGroupNames(const std::vector<std::string>& names); // Each is one, and no two are the same.

// The lists in a LeagueView or League, which are JSON. Whatever isn't a list reads as an empty one.
std::vector<std::string> GroupNames(std::string_view json);
std::vector<int> Counts(std::string_view json);
std::string ToJson(const std::vector<std::string>& names);
std::string ToJson(const std::vector<int>& numbers);

// A big league keeps its groups about even. `participants` are those of the whole league.
bool IsGroupFull(int group, int groupCount, int participants, int playersInGroup);

} // namespace LeagueRules
