// The player's collection: the card page with its deck editor (page/), a card's info window with level-up and special
// ability (info/), and materials with their synthesis (items/). This file has its requests and their follow-up windows,
// which run in the lobby's slot. The info windows open through lobby/goods/goods_windows.h.
#pragma once

#include "cards/items/synth_recipe.h"
#include "ui/windows/generic_window.h"

// Waits for the lobby's slot, so that it is never dropped. Afterwards the records hold the decks that the server has.
void UpdateDeck(WLNetUpdateDeck deck);
Routine Do_UpdateDeck(WLNetUpdateDeck deck);

// These spend something. Cards are identified by the serial of their Card record.
void LevelUpCard(std::int64_t card);
void ActivateSpecialAbility(std::int64_t card, std::function<void(bool success)> onFinished);
void Synthesize(SynthRecipe recipe, std::function<void()> onFinished);

void ShowSynthesizeWindow(SynthRecipe recipe);
// Shows immediately, even from inside other lobby work.
void ShowZodiacScrapWindow(const CoreObjects::ItemEntity& scrap);
void ShowAdvantageUI();
