// What greets the player each time the lobby has loaded, one after the other. A feature adds its step in its own file:
//
//   static Routine ShowLevelUp()
//   {
//       if (LevelHasRisen())
//           co_await ShowWindowUntilClosed<KSUIAccountUpgrade>("ACCOUNT_UPGRADE_UI");
//   }
//   ADD_LOBBY_POPUP(LevelUp, ShowLevelUp);
//
// A step ends when its window has closed. The steps run beside the lobby's slot, so their windows can make requests.
#pragma once

#include "base/unique_name.h"
#include "engine/core/routine.h"

// In the order in which they come.
enum class LobbyPopup
{
    LoginReward,
    SeasonReward,
    StreakChest,
    StreakCountdown,
    LevelUp,        // Also after every chest reveal, there inside the slot.
    GotoPage,       // The page that another module has asked for.
    CampaignReturn, // Calls SkipPromotions() when it shows its window.
    Guide,
    MapPlaces,
    Promotions,
    RateGame
};

namespace LobbyPopups {

using Step = Routine (*)();
bool Add(LobbyPopup place, Step step);

Routine ShowAll();
Routine Show(LobbyPopup place);
bool IsRunning(); // ShowAll() hasn't ended.

void SkipPromotions(); // Ends this run of ShowAll() before them.

} // namespace LobbyPopups

#define ADD_LOBBY_POPUP(PLACE, STEP) static const bool UNIQUE_NAME(s_Popup) = LobbyPopups::Add(LobbyPopup::PLACE, STEP)
