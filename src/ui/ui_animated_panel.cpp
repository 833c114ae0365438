#include "ui/ui_animated_panel.h"

static const RegisterComponent<UIAnimatedPanel> registered("AnimatedPanel");
