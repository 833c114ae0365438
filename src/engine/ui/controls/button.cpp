#include "engine/ui/controls/button.h"

REGISTER_COMPONENT(Button, "Button");
