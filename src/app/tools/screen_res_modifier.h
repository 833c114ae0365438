// A lower rendering resolution, for devices whose GPU is too slow for their screen. The shipped game doesn't use it.
#pragma once

#include "engine/graphics/quality.h"

namespace ScreenResModifier {

// At most 720 pixels wide, with the same aspect ratio. The image still fills the window.
inline void AutoAdjust() { Quality::MaxScreenWidth = 720; }

} // namespace ScreenResModifier
