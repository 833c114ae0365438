// Leagues that players make. This file has what their windows share: queries, why the server refuses something, and how
// a league's data reads.
#pragma once

#include "engine/core/routine.h"
#include "net/client/request.h"
#include "net/protocol/messages/leagues.h"

#include <string>
#include <vector>

namespace LeagueUI {

enum class Action
{
    Look,
    Create,
    Edit,
    Join,
    Collect
};

Routine ShowNotice(int text); // For two seconds; `text` is a String record.
Routine ShowRefusal(WLClient::ErrorCode error, Action action);
// The same, and ends the task; after a success it does nothing.
Routine EndIfRefused(WLClient::NetAsyncOperation answer, Action action);

// With all of its fields. The task ends if the league is gone.
RoutineOf<WLClient::KSLeagueView> Query(std::int64_t league);

std::string ClosedText();                                     // For players with too few trophies.
std::string ScaleName(int scale);                             // Empty for an unknown one.
std::string GoldText(int amount, std::string_view sign = {}); // With the currency's picture.

struct Group
{
    int Index = 0;
    std::string Name = {};
    int Players = 0;
    int Score = 0;
};
// By their index; the best first. What the view lacks is 0.
std::vector<Group> GroupsOf(const CoreObjects::LeagueView& league);
std::vector<Group> RankedGroups(const CoreObjects::LeagueView& league);

// The server doesn't tell which preparing time a host has chosen, so his device remembers its index.
int PreparingTimeOf(std::int64_t league);
void StorePreparingTime(std::int64_t league, int index);
void ForgetPreparingTime(std::int64_t league);

} // namespace LeagueUI
