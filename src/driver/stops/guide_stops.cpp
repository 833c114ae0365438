#include "driver/stops.h"
#include "engine/services/stored_settings.h"
#include "kit/guide_flags.h"

// The guide character greets a player in the lobby for the first time.
REGISTER_STOP("guide", [](Driver& game) {
    game.Launch();
    StoredSettings::SetText(GuideFlags::SettingOf("FirstSteps"), "open");
    game.Reach("lobby");
    game.WaitFor("Chat/Panel");
    game.Wait(3);
});
