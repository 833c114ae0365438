#include "ui/windows/animated_panel.h"

REGISTER_COMPONENT(UIAnimatedPanel, "AnimatedPanel");
