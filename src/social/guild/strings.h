// Texts of the guild's windows that code shows: rows of String/guild_windows.csv.
#pragma once

namespace GuildStrings {

constexpr int Closed = 1600070001;     // To newcomers.
constexpr int NameLength = 1600070002; // The lowest and the highest number of characters.
constexpr int NobodyJoined = 1600070003;
constexpr int Or = 1600070004; // Between amounts.
constexpr int OtherRaces = 1600070005;
constexpr int AsksForCards = 1600070037; // After a member's name.
constexpr int Replay = 1600070039;
constexpr int Watch = 1600070041;
constexpr int AskedForCards = 1600070042; // After "You".
constexpr int Online = 1600070043;
constexpr int TooManyAsk = 1600070098; // To join.

} // namespace GuildStrings
