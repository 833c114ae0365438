#include "driver/stops.h"

REGISTER_STOP("settings", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Strip/Settings");
    game.PointOf("SETTING_WINDOW/Close");
});
