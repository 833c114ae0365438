// A lower rendering resolution, for devices whose screens are too fine for their graphics.
#pragma once

#include "engine/graphics/quality.h"

namespace ScreenResModifier {

// At most 720 pixels wide, in the same proportions. The picture still fills the window.
inline void AutoAdjust() { Quality::MaxScreenWidth = 720; }

} // namespace ScreenResModifier
