#include "driver/stops.h"
#include "engine/core/package.h"
#include "engine/core/templates.h"
#include "ui/create_ui.h"

// The gallery stands in place of the game, so this stop doesn't launch it.
REGISTER_STOP("gallery", [](Driver& game) {
    Content::MountShipped();
    CreateUI();
    Instantiate(*NeedAsset<Template>("gallery"));
    game.Wait(1);
});
