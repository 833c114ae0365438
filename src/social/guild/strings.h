// Texts of the guild's windows that code shows: rows of String/guild_windows.csv.
#pragma once

namespace GuildStrings {

constexpr int Closed = 1600070001;     // To newcomers.
constexpr int NameLength = 1600070002; // The lowest and the highest number of characters.
constexpr int NobodyJoined = 1600070003;
constexpr int Or = 1600070004; // Between amounts.
constexpr int OtherRaces = 1600070005;
constexpr int Replay = 1600070039;
constexpr int Watch = 1600070041;

} // namespace GuildStrings
