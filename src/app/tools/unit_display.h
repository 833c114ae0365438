// How a unit's model is shown in different places: the JSON in its record's column DeathAudio.
//
// Scales: "map", "capture", "ar_capture", "card", "you_win". Numbers: "ar_capture_dis", "capture_weapon_rotation".
// Vectors: "capture_weapon", "card_position", "face_camera".
#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <string_view>

namespace KSGameTools {

// Without the unit or the key: a scale of 1, 0, the zero vector.
Vec3 UnitScale(std::int64_t unit, std::string_view key);
float UnitDeathAudioToFloat(std::int64_t unit, std::string_view key);
Vec3 UnitDeathAudioToVector3(std::int64_t unit, std::string_view key);

// "0,1.5,2"; zero for any other number of parts.
Vec3 ToVector3(std::string_view text);

} // namespace KSGameTools
