/*
 * Registers UIAnimatedPanel as a component under the name AnimatedPanel.
 */
#include "ui/windows/ui_animated_panel.h"

REGISTER_COMPONENT(UIAnimatedPanel, "AnimatedPanel");
