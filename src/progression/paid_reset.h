// What the player works towards: the campaign, branches and bounties, missions, achievements, and other players' decks.
// This layer joins map, cards, shop and battle. This file has the confirmation shown before anything is reset or
// replaced for stones:
//
//   if (co_await AskPaidReset(question, cost))
//       UILobby::Instance->PostWork(Do_MissionReset(place, mission));
#pragma once

#include "engine/core/routine.h"

#include <cstdint>
#include <string>

// True when the player agrees and has the stones. The question is a text id with the cost as {0}. A player who agrees
// but is short of stones gets OfferStones(). As in the lobby's slot, a tap is ignored while another request runs.
RoutineOf<bool> AskPaidReset(int questionID, std::int64_t stones);

// Shows how many stones are missing, and offers to close all windows and go to the shop's stone stall.
Routine OfferStones(std::int64_t price);

void ShowResetDoneHint();
