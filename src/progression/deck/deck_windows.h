// The entry to a battle that this device simulates: the window that shows the opponent's cards and lets the player pick
// a deck (battle_deck_window.h), and practice battles. This file has their openers, which run in the lobby's slot.
#pragma once

#include "coreobjects/global_enum.h"
#include "geo/place.h"

#include <memory>

// These three wait for the lobby's slot.
void ShowPVEDeckUI(CoreID mission, std::shared_ptr<CPlace> place);
void ShowCampaignDeckUI(CoreID mission);
// Asks the server for the opponent's deck first; without one, nothing opens.
void ShowPVPDeckUI(std::int64_t opponentAccID, std::string opponentName);

void ShowExerciseWindow();
void Simulate(KSGlobalEnum::RACE_TYPE opponentRace);      // A practice battle, or a hint when the deck isn't complete.
void SimulateField(KSGlobalEnum::RACE_TYPE opponentRace); // One with the sample decks of real-time cards.

bool CheckDeckComplete(); // Shows a hint when the deck in use isn't.

// In KSGameData: "pve", "campaign" or "pvp", for the lobby that loads after the battle.
constexpr std::string_view LastBattleTypeKey = "LastBattleType";
