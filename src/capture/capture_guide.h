// What the tutorial changes about an encounter: values that it leaves in KSGameData under SAVEKEY_CAPTURE_GUIDE_….
#pragma once

#include "kit/saved_keys.h"
#include "kit/user_data.h"

#include <optional>

namespace CaptureGuide {

inline bool Flag(std::string_view key) { return KSGameData.GetData<bool>(key); }
inline bool IsOn() { return Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_MODE); }

// Nullopt outside the tutorial's encounter.
template <class T> std::optional<T> Value(std::string_view key)
{
    return IsOn() ? std::optional(KSGameData.GetData<T>(key)) : std::nullopt;
}

} // namespace CaptureGuide
