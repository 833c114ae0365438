#include "driver/stops.h"
#include "engine/core/assets/package.h"
#include "engine/core/assets/templates.h"
#include "kit/audio/audio_manager.h"
#include "ui/create_ui.h"

// The gallery replaces the game, so this stop doesn't launch it.
REGISTER_STOP("gallery", [](Driver& game) {
    Content::MountShipped();
    World::Current().Create("Audio").Add<AudioManager>();
    CreateUI();
    Instantiate(*NeedAsset<Template>("gallery"));
    game.Wait(1);
});
