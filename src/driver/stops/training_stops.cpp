#include "app/module_manager.h"
#include "driver/stops.h"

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
