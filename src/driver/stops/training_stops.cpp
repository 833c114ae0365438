#include "app/module_manager.h"
#include "driver/stops.h"
#include "engine/graphics/screen.h"

namespace {

void WaitForFirstWords(Driver& game)
{
    game.WaitFor("Board/Bubble", 60);
    game.Wait(0.5);
}

} // namespace

// The first words that a new player reads.
REGISTER_STOP("training", [](Driver& game) {
    game.PlayTutorial();
    game.Launch();
    WaitForFirstWords(game);
});

// The lobby between the first two battles, once its chest was opened.
REGISTER_STOP("training-lobby", [](Driver& game) {
    game.PlayTutorial(true);
    game.Reach("lobby");
    WLModuleManager::Instance->LoadTraining({.ModuleName = "TRAINING_LOBBY"}, false);
    for (game.WaitFor("OPEN_CHEST_WINDOW"); game.IsShown("OPEN_CHEST_WINDOW"); game.Wait(0.3))
        game.TapAt(Screen::Size() / 2.0f);
    WaitForFirstWords(game);
});

REGISTER_STOP("field-training", [](Driver& game) {
    game.Reach("pvp");
    game.Tap("PVPPage/Practice");
    game.Tap("EXERCISE_WINDOW/Training");
    WaitForFirstWords(game);
});
