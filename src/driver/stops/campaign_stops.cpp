#include "driver/stops/campaign_stops.h"

#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "driver/stops.h"
#include "driver/stops/battle_stops.h"
#include "ui/windows/window_manager.h"

void CampaignStops::OpenStage(Driver& game, int stage)
{
    const std::string button = Format("CAMPAIGN_UI/Stages/#{0}/Fight", stage - 1);
    game.WaitFor(button);
    game.WaitUntilGone("CAMPAIGN_UI/Unlock");
    game.ScrollTo(button);
    game.Tap(button);
    game.WaitFor("PVEDECK_UI");
}

bool CampaignStops::FightOnAuto(Driver& game)
{
    game.Tap("PVEDECK_UI/Fight");
    BattleStops::PlayToEnd(game);
    const bool hasWon = WLBattle::Instance->HasWon();
    game.Tap("BATTLE_RESULT/Continue");
    const auto isInLobby = [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); };
    for (int taps = 0; taps < 200 && !isInLobby(); ++taps) {
        game.Wait(0.5);
        if (game.IsShown("OPEN_CHEST_WINDOW/Next"))
            game.TapAt(game.PointOf("OPEN_CHEST_WINDOW/Next"));
    }
    game.WaitUntil("the lobby", isInLobby);
    return hasWon;
}

void CampaignStops::WaitForReturn(Driver& game)
{
    for (int tries = 0; tries < 20; ++tries) {
        game.Wait(1);
        if (game.IsShown("CAMPAIGN_UI"))
            return;
        if (UIWindowManager::Instance->Count() > 0)
            game.Back();
    }
    game.Fail("The campaign window didn't come back");
}

REGISTER_STOP("campaign", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/Campaign");
    game.WaitFor("CAMPAIGN_UI/Stages/#0/Fight"); // It may be above the screen.
    game.Wait(1);
    game.WaitUntilGone("CAMPAIGN_UI/Unlock");
});
