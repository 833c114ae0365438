#include "app/module_manager.h"
#include "driver/stops.h"
#include "engine/graphics/screen.h"

namespace {

void EnterTraining(Driver& game, std::string module)
{
    game.Reach("lobby");
    WLModuleManager::Instance->LoadTraining({.ModuleName = std::move(module)}, true);
    game.WaitFor("Board/Bubble", 60);
    game.Wait(0.5);
}

} // namespace

// The first words of the first battle.
REGISTER_STOP("training", [](Driver& game) { EnterTraining(game, "TRAINING_BATTLE"); });
REGISTER_STOP("field-training", [](Driver& game) { EnterTraining(game, "FIELD_TRAINING"); });

// The lobby between the first two battles, once its chest was opened.
REGISTER_STOP("training-lobby", [](Driver& game) {
    game.PlayTutorial(true);
    game.Reach("lobby");
    WLModuleManager::Instance->LoadTraining({.ModuleName = "TRAINING_LOBBY"}, false);
    for (game.WaitFor("OPEN_CHEST_WINDOW"); game.IsShown("OPEN_CHEST_WINDOW"); game.Wait(0.3))
        game.TapAt(Screen::Size() / 2.0f);
    game.WaitFor("Board/Bubble");
    game.Wait(0.5);
});
