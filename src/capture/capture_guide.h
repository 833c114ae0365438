// What the tutorial changes about an encounter: values that it leaves in KSGameData under SAVEKEY_CAPTURE_GUIDE_….
#pragma once

#include "kit/saved_keys.h"
#include "kit/user_data.h"

#include <optional>

namespace CaptureGuide {

constexpr std::string_view CrosshairKey = "CaptureGuideCrosshair"; // The aliens' sway, if it isn't the usual one.

inline bool Flag(std::string_view key) { return KSGameData.GetData<bool>(key); }
inline bool IsOn() { return Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_MODE); }

// Nullopt outside the tutorial's encounter.
template <class T> std::optional<T> Value(std::string_view key)
{
    return IsOn() ? std::optional(KSGameData.GetData<T>(key)) : std::nullopt;
}

// The next encounter is an ordinary one.
inline void Clear()
{
    using namespace KSGlobalDefine;
    for (const std::string_view key :
         {SAVEKEY_CAPTURE_GUIDE_MODE, SAVEKEY_CAPTURE_GUIDE_ALIEN_EXTRA_DAMAGE, SAVEKEY_CAPTURE_GUIDE_ALIEN_HP,
          SAVEKEY_CAPTURE_GUIDE_AGENT_MAX_AMMO, SAVEKEY_CAPTURE_GUIDE_AGENT_DAMAGE,
          SAVEKEY_CAPTURE_GUIDE_ALIEN_ACTION_SPEED, SAVEKEY_CAPTURE_GUIDE_ALIEN_TOUGH,
          SAVEKEY_CAPTURE_GUIDE_DISABLE_CAPTURE_HP_COEFFICIENT, SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_AMMO,
          SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_HEALTH, SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_WEAPON,
          SAVEKEY_CAPTURE_GUIDE_INFINITY_AGENT_AMMO, SAVEKEY_CAPTURE_GUIDE_FAKE_AMMO_COST,
          SAVEKEY_CAPTURE_GUIDE_NO_FAILURE_IF_OUT_OF_AMMO, SAVEKEY_CAPTURE_GUIDE_ALIEN_UNDEAD,
          SAVEKEY_CAPTURE_GUIDE_AGENT_UNDEAD, SAVEKEY_CAPTURE_GUIDE_IS_USE_BLACKMASK,
          SAVEKEY_CAPTURE_GUIDE_SHOULD_WAIT_READY, CrosshairKey})
        KSGameData.RemoveData(key);
}

} // namespace CaptureGuide
