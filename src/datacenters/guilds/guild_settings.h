// What a guild's leader can choose from. The windows offer it, and the server accepts nothing else.
#pragma once

#include <string_view>

namespace GuildSettings {

// In characters.
constexpr std::size_t MinNameLength = 3;
constexpr std::size_t MaxNameLength = 20;
constexpr std::size_t MaxDescriptionLength = 200;
constexpr std::size_t MaxLineLength = 200; // Of the chat.

constexpr int TrophyStep = 500; // The trophies that a guild can demand, from 0.
constexpr int MaxTrophyMin = 4000;

// The emblem's pictures are "GB_1" to "GB_8", behind "GF_1" to "GF_16".
constexpr int BackgroundCount = 8;
constexpr int FrontCount = 16;

// These check the length and refuse characters that break the layout of what stands around them. A name can still be
// taken, or forbidden.
bool IsName(std::string_view name);
bool IsDescription(std::string_view text); // Can have several lines.
bool IsLine(std::string_view text);
bool IsEmblem(std::string_view background, std::string_view front);
constexpr bool IsTrophyMin(int trophies)
{
    return trophies >= 0 && trophies <= MaxTrophyMin && trophies % TrophyStep == 0;
}

} // namespace GuildSettings
