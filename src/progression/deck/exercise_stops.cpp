#include "battle/view/battle_stops.h"
#include "battle/view/wl_battle.h"
#include "driver/stops.h"

// A practice battle with dealt hands: one card is played, and another is being dragged.
REGISTER_STOP("field", [](Driver& game) {
    game.Reach("pvp");
    game.Tap("PVPPage/Practice");
    game.Tap("EXERCISE_WINDOW/Field");
    const BattleScene& scene = BattleStops::WaitUntilRunning(game).Scene();
    game.Wait(2);
    game.Drag(game.PointOf("Hand/Slot1/Card"), scene.ScreenPointOf({-5, 0, -6}));
    game.Wait(7);
    game.Press(game.PointOf("Hand/Slot0/Card"));
    game.MoveTo(scene.ScreenPointOf({4, 0, -9}));
    game.WaitFor("DeployInfo");
    game.Wait(0.3);
});
