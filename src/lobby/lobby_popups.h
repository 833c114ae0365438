// The popups shown in sequence after each lobby load. A feature adds its step in its own file:
//
//   static Routine ShowLevelUp()
//   {
//       if (LevelHasRisen())
//           co_await ShowWindowUntilClosed<KSUIAccountUpgrade>("ACCOUNT_UPGRADE_UI");
//   }
//   ADD_LOBBY_POPUP(LevelUp, ShowLevelUp);
//
// A step ends when its window has closed. The steps run outside the lobby's slot, so their windows can make requests.
#pragma once

#include "base/unique_name.h"
#include "engine/core/routine.h"

// In display order.
enum class LobbyPopup
{
    LoginReward,
    SeasonReward,
    StreakChest,
    StreakCountdown,
    LevelUp,
    GotoPage,       // The page that another module has asked for.
    CampaignReturn, // Calls SkipPromotions() when it shows its window.
    Guide,
    Promotions,
    RateGame
};

namespace LobbyPopups {

using Step = Routine (*)();
bool Add(LobbyPopup place, Step step);

Routine ShowAll();
Routine Show(LobbyPopup place);
bool IsRunning(LobbyPopup last = LobbyPopup::RateGame); // Whether ShowAll() is in progress, and not past that place.

// Whether the player is in the tutorial or in a later lesson. What opens by itself waits for the end.
bool IsBeingTaught();

void SkipPromotions(); // Ends this run of ShowAll() before the promotions.

} // namespace LobbyPopups

#define ADD_LOBBY_POPUP(PLACE, STEP) static const bool UNIQUE_NAME(s_Popup) = LobbyPopups::Add(LobbyPopup::PLACE, STEP)
