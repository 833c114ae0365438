// The guide's slow motion. It ends with the guide.
#pragma once

namespace Guides {

void SetGuideTimeScale(float scale); // 0 stops the game's time.

} // namespace Guides
